/*
 * Runs the screen of the player's collection, where the filter toggles decide which cards the grid
 * shows. ShowMenu puts the saved filters into the toggles from a certain avatar level on, hands
 * the cards of the save to the grid, and then lets ApplyFilters read the toggles and hide what is
 * switched off. A tap on a card opens the upgrade popup, whose events redraw that card and the
 * shelf. The popup also sets isLookingForMaterial_, which decides at the next ShowMenu whether the
 * list is built anew or updated in place.
 */
#include "screens/cards/CardsGameStateController.h"

#include <memory>
#include <vector>

#include "audio/AudioManager.h"
#include "combat/units/BestiaryGameStateData.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Toggle.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/cards/AvatarViewGameStateData.h"
#include "screens/cards/CardGrid.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

using Engine::Toggle;

ENGINE_COMPONENT(CardsGameStateController);

namespace {

constexpr std::int32_t SHOW_FILTERS_WHEN_AVATAR_LEVEL = 20, SAVE_FILTERS_WHEN_AVATAR_LEVEL = 25;

// Each filter is named after the value for which it stands: "RARE", "Moon", "TOWER". Returns null if there is none.
template <Engine::NamedEnum E>
Toggle* FindFilter(const Engine::SceneObject& filters, E value) {
    const Engine::SceneObject* filter = filters.FindPart(Engine::Enum::Name(value));
    return filter ? filter->Get<Toggle>() : nullptr;
}

// Collects the values whose toggle is off. With only RARE switched off, the set of rarities is
// {RARE}. A value without a toggle never gets into the set, so its cards cannot be hidden by
// accident.
template <Engine::NamedEnum E>
Engine::OrderedSet<E> HiddenValues(const Engine::SceneObject& filters) {
    Engine::OrderedSet<E> hidden;
    for (const E value : Engine::Enum::Values<E>()) {
        const Toggle* filter = FindFilter(filters, value);
        if (filter && !filter->IsOn()) hidden.Add(value);
    }
    return hidden;
}

}  // namespace

CardGrid& CardsGameStateController::Grid() const { return Part<CardGrid>("Cards"); }

void CardsGameStateController::OnCreate() {
    MenuGameStateController::OnCreate();
    Grid().Clicked.Add(this, &CardsGameStateController::OpenCard);
    for (Toggle* filter : Part("Filters").GetAllInChildren<Toggle>(Engine::Search::All)) {
        // While LoadFilters sets the toggles, their changes must not lead to ApplyFilters. It
        // would save a half-loaded state into the same data that LoadFilters is still reading, and
        // filter the grid once per toggle.
        filter->Changed.Add(this, [this](bool) {
            if (!isLoadingFilters_) ApplyFilters();
        });
    }
}

void CardsGameStateController::ShowMenu() {
    // A player who comes back from looking for materials finds the card that needs them.
    if (!GameManager::Instance()->GameStateManager()->HasTransitionFlag(TransitionFlag::Back)) ClosePopups();
    MenuGameStateController::ShowMenu();
    Audio().FadePlayMusic("map");
    // This has to come before ApplyFilters, which writes the state of the toggles back to the
    // save.
    if (AvatarLevel() >= SAVE_FILTERS_WHEN_AVATAR_LEVEL) LoadFilters();
    // The grid needs its cards before ApplyFilters, because Filter hides cards that are already in
    // it.
    LoadCards();
    ApplyFilters();
    DrawShelf();
}

void CardsGameStateController::HideMenu() {
    GameManager::Instance()->SpecialOffersManager()->SetShouldGenerateMaterialSpecialOffer();
    MenuGameStateController::HideMenu();
}

void CardsGameStateController::ClosePopups() {
    for (auto* popup : Object().GetAllInChildren<CustomClosablePopup>(Engine::Search::All)) popup->CloseInstantly();
}

void CardsGameStateController::LoadCards() {
    PlayerSaveData& save = PlayerSave();
    std::vector<const FuseEvolveCardSaveLump*> cards;
    for (const auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) cards.push_back(&lump);
    // The flag is still set when the player returns to the open popup. The list then keeps its
    // order and its scroll position. Otherwise it goes back to its start and is sorted anew.
    if (isLookingForMaterial_) {
        Grid().UpdateCards(cards);
    } else {
        Grid().SetPosition({0, 0});
        Grid().SetCards(cards);
    }
    // The marks of new cards are cleared only after the grid has received them, or no card would
    // be uncovered. If the count is zero, the save stays untouched and is not marked as dirty.
    if (save.GetFuseEvolveCardSaveData().CountLumpsReveal() == 0) return;
    for (auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) lump.SetIsNew(false);
    save.SetDirty();
}

// --- The shelf with filters and buttons

void CardsGameStateController::DrawShelf() {
    // The hint and the button for the filters exclude each other. At avatar level 19 the hint
    // appears if a card can be upgraded; at level 20 the button takes its place. OpenCard calls
    // this method again after each upgrade, since that can change the hint and the badge.
    const bool hasFilters = AvatarLevel() >= SHOW_FILTERS_WHEN_AVATAR_LEVEL;
    Part("ShowFilters").SetActive(hasFilters);
    Part("Hint").SetActive(!hasFilters && BadgeUtils::CanUpgradeCard());
    const GameManager& game = *GameManager::Instance();
    Part("Avatar").SetActive(game.CanEnterState(GameStateId::AvatarView));
    Part("Bestiary").SetActive(game.CanEnterState(GameStateId::Bestiary));
    Part<UI::RedBadge>("Avatar/Badge").Draw(BadgeUtils::GetAvatarBadgeCount());
}

// The player and the avatar's screen are one step from each other, and the same step from where the player came.
void CardsGameStateController::OpenAvatar() {
    GameManager& game = *GameManager::Instance();
    game.ChangeGameState(GameStateId::AvatarView, std::make_shared<AvatarViewGameStateData>(true));
    // This is asked after the change of state, when Cards can have become the previous one. With
    // any other previous state the history stays as it is.
    if (game.GameStateManager()->GetPreviousGamestateId() == GameStateId::Cards) {
        game.GameStateManager()->PopStateFromHistory();
    }
}

// The bestiary may still have the power level of a battle.
void CardsGameStateController::OpenBestiary() {
    GameManager::Instance()->ChangeGameState(GameStateId::Bestiary, std::make_shared<BestiaryGameStateData>());
}

void CardsGameStateController::LoadFilters() {
    isLoadingFilters_ = true;
    // The lambda is generic because the three sets of toggles have different enums as keys. Saved
    // values without a toggle are skipped, and a toggle without a saved value keeps its present
    // state.
    const auto load = [&filters = Part("Filters")](const auto& saved) {
        for (const auto& [value, isOn] : saved) {
            if (Toggle* filter = FindFilter(filters, value)) filter->SetOn(isOn);
        }
    };
    CardFilterSaveData& saved = PlayerSave().GetCardFilterSaveData();
    load(saved.GetCardRarityToggles());
    load(saved.GetAffinityDomainToggles());
    load(saved.GetCardGroupToggles());
    isLoadingFilters_ = false;
}

void CardsGameStateController::SaveFilters() const {
    CardFilterSaveData& saved = PlayerSave().GetCardFilterSaveData();
    const auto save = [&]<class E>(const CardFilterSaveData::Toggles<E>& toggles) {
        // The loop goes over the values of the enum and not over the saved toggles, because
        // SetToggle changes those. A value is written if it was never saved, where old is null, or
        // if its toggle now differs.
        for (const E value : Engine::Enum::Values<E>()) {
            const Toggle* filter = FindFilter(Part("Filters"), value);
            const bool* old = toggles.Find(value);
            if (filter && (!old || *old != filter->IsOn())) saved.SetToggle(value, filter->IsOn());
        }
    };
    save(saved.GetCardRarityToggles());
    save(saved.GetAffinityDomainToggles());
    save(saved.GetCardGroupToggles());
}

void CardsGameStateController::ApplyFilters() {
    if (AvatarLevel() >= SHOW_FILTERS_WHEN_AVATAR_LEVEL) SaveFilters();
    const Engine::SceneObject& filters = Part("Filters");
    // The three sets are made once, before the grid asks about each card. A card has to pass all
    // of them: with RARE and Moon switched off, a rare card of another domain is hidden, and so is
    // a common Moon card.
    const auto rarities = HiddenValues<CardRarity>(filters);
    const auto affinities = HiddenValues<AffinityDomain>(filters);
    const auto groups = HiddenValues<CardGroup>(filters);
    const bool hasCards = Grid().Filter([&](const Card& card) {
        const FuseEvolveCardDescriptor& descriptor = card.CardDescriptor();
        return !rarities.Contains(descriptor.rarity) && !affinities.Contains(descriptor.base.domain) &&
               !groups.Contains(descriptor.base.group);
    });
    Part("NoCards").SetActive(!hasCards);
}

// --- Cards

void CardsGameStateController::OpenCard(const FuseEvolveCardIdent& ident) {
    // The grid hands over only the ident, so the card is looked up in the save at the time of the
    // tap. If it is not there, nothing opens.
    const auto* lump = SavedCards().GetLumpByCardId(ident);
    if (!lump) return;
    CardUpgradePopup& popup = OpenCardUpgradePopup(lump->GetCard());
    popup.CardUpgraded.Add(this, [this](const Card& card) {
        Grid().Refresh(card);
        DrawShelf();
    });
    // The flag lasts as long as the popup stays open, also while the player is on another screen.
    // Closing the popup clears it, and the next ShowMenu builds the list anew.
    popup.FindMaterialClicked.Add(this, [this] { isLookingForMaterial_ = true; });
    popup.SetCloseFinished({this, [this] { isLookingForMaterial_ = false; }});
}

void CardsGameStateController::SetScrollingEnabled(bool isEnabled) { Grid().SetHorizontal(isEnabled); }

Engine::SceneObject* CardsGameStateController::FindUpgradableCard() const { return Grid().FindUpgradableCard(); }

void CardsGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f.Operation("OpenAvatar", &CardsGameStateController::OpenAvatar);
    f.Operation("OpenBestiary", &CardsGameStateController::OpenBestiary);
}

}  // namespace Qarn
