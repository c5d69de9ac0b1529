/*
 * Runs the screen on which the player puts together the cards for a battle. Init sets the level
 * and the location and has to come before ShowMenu, which prepares the slots and the choice of
 * decks and fills them from the save. While the screen is up, the slots hold the deck, and
 * HandleDeckUpdated draws its score, chances and towers after a change. SaveDeck writes the slots
 * back when the player switches decks or the screen hides. ToBattle warns, GoToBattle checks the
 * location and the energy, and ToBattleClicked then hands over the cards.
 */
#include "screens/battle/BattleDeckController.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "audio/AudioManager.h"
#include "battle/ClanQuestsBattleLocation.h"
#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/BattleDeckUtils.h"
#include "battle/states/BattleRecord.h"
#include "cards/affinity/LevelAffinityFactorView.h"
#include "cards/affinity/LevelAffinityFactorsView.h"
#include "cards/avatar/AvatarUtils.h"
#include "combat/BattleEvents.h"
#include "combat/towers/TowerType.h"
#include "engine/input/Touches.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/LevelData.h"
#include "levels/locations/BattleLocation.h"
#include "localization/FormatUtils.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/cards/AvatarViewGameStateData.h"
#include "screens/clanquests/board/ClanQuestsBoardPopup.h"
#include "screens/preparation/ScoutReportPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardsAllowedPopup.h"
#include "ui/cards/deck/CardPanner.h"
#include "ui/cards/deck/DeckManipulator.h"
#include "ui/cards/deck/VideoAdCardSlot.h"
#include "ui/cards/details/CardContentView.h"
#include "ui/kit/MeterView.h"
#include "ui/kit/RedBadge.h"
#include "ui/kit/UIUtils.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/scout/ScoutReportItemsView.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(BattleDeckController);

// The decks between which players can choose, and the cards that each is for.
static constexpr std::pair<BattleDeckIndex, AffinityDomain> Decks[] = {
    {BattleDeckIndex::Neutral, AffinityDomain::Neutral},
    {BattleDeckIndex::Sun, AffinityDomain::Sun},
    {BattleDeckIndex::Moon, AffinityDomain::Moon},
    {BattleDeckIndex::Cloud, AffinityDomain::Cloud},
};

// The first level that favours some cards gives the player a deck for each affinity. They begin as copies.
static void EnableMultipleBattleDecks() {
    FuseEvolveCardSaveData& save = SavedCards();
    // Without this return, each later level with favoured cards would overwrite the decks that the
    // player has changed since.
    if (save.IsMultipleBattleDecksEnabled()) return;
    const FuseEvolveCardSaveData::Deck* saved = save.GetAllDecks().Find(BattleDeckIndex::Neutral);
    // Taken by value, since the loop below writes decks into the same save that `saved` comes
    // from. A player without a neutral deck begins with empty ones.
    const FuseEvolveCardSaveData::Deck neutral = saved ? *saved : FuseEvolveCardSaveData::Deck();
    for (const auto& [deck, affinity] : Decks) save.SetBattleDeck(deck, neutral);
    save.SetIsMultipleBattleDecksEnabled(true);
}

static std::int32_t UnlockedSlots() { return AvatarUtils::GetUnlockedBattleCardSlots(AvatarLevel()); }

void BattleDeckController::OnCreate() {
    for (CardSlot* slot : deckManipulator_->Object().GetAllInChildren<CardSlot>(Engine::Search::All)) {
        if (auto* adSlot = dynamic_cast<VideoAdCardSlot*>(slot)) {
            // The ad slot is kept apart because its card is saved apart from the deck. The index
            // of a slot in deckSlots_ is compared with positions in the saved deck, so the ad slot
            // must not take one up.
            adSlot_ = adSlot;
        } else {
            deckSlots_.push_back(&dynamic_cast<LockableCardSlot&>(*slot));
        }
    }
    for (const auto& [deck, affinity] : Decks) {
        Part("Decks").Part<Engine::Toggle>(Engine::Enum::Name(deck)).Changed.Add(this, [this, deck](bool isOn) {
            // Only the toggle that goes on selects a deck. A change to off is ignored, or the deck
            // being left would be selected again.
            if (isOn) SelectBattleDeck(deck);
        });
    }
    deckManipulator_->DeckUpdated.Add(this, &BattleDeckController::HandleDeckUpdated);
    deckManipulator_->CardSelected.Add(this, &BattleDeckController::HandleCardSelected);
    deckManipulator_->DragChanged.Add(this, [this](bool isDragging) {
        // The buttons are off from the start of a drag until its end, as this handler runs for
        // both.
        Part<Engine::CanvasGroup>("DeckButtons").SetInteractable(!isDragging);
        for (LockableCardSlot* slot : deckSlots_) {
            if (!slot->IsFilled()) slot->HideProhibitedRoot();
        }
    });
    deckManipulator_->CardInsertedToDeck.Add(this, [](const Card& card) {
        GlobalNotifier::Instance().TriggerAndReport(BattleDeckCardInsertedEvent(card.CardDescriptor().Ident()));
    });
    deckManipulator_->CardRemovedFromDeck.Add(this, [](const Card& card) {
        GlobalNotifier::Instance().TriggerAndReport(BattleDeckCardRemovedEvent(card.CardDescriptor().Ident()));
    });
}

void BattleDeckController::Init(const LevelData& level, std::shared_ptr<const BattleLocation> location) {
    level_ = &level;
    location_ = std::move(location);
    // This and lentCard_ have to be set before hasRoom is worked out, because HasChoiceOfDecks
    // reads both the saved flag and the lent card.
    if (!level.AffinityFactors().IsNormal()) EnableMultipleBattleDecks();
    lentCard_ = location_->LentCard();
    // A tablet has no room for more buttons and a long title.
    const bool hasRoom = (level.AffinityFactors().IsNormal() && !HasChoiceOfDecks() && !level.HasCardPool()) ||
                         AspectRatioUtils::GetAspectRatio() != AspectRatio::Aspect4by3;
    SetTitle(hasRoom ? Engine::TextKey{level.TitleKey()} : Engine::TextKey{});
}

// --- The screen

void BattleDeckController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    PanelsManager::Instance()->TopPanel().OverrideBackButtonAction({this, [this] { LeaveClicked(); }});
    // HideMenu takes this processor off again, so the two calls have to stay paired.
    GameManager::Instance()->EscManager()->PushProcessor(*this);
    Engine::Touches::SetMultiTouch(false);
    Audio().FadePlayMusic("prepare");
    // Each warning comes at most once per showing of the screen. Coming back to it allows both
    // again.
    isWarnedForNotFilledDeck_ = isWarnedForTooDifficultScore_ = false;
    Part<ScoutReportItemsView>("Facts").Init(*level_);
    Part<Label>("EnergyCost/Number").SetText(fmt::to_string(location_->EnergyCost()));
    if (location_->EntryCurrency() == CurrencyType::BattleTicket) {
        Part<Engine::Image>("EnergyCost/Icon").SetSprite(Engine::Sprite::Find("ui/resource_clan_energy"));
    }
    Part("CardPool").SetActive(level_->HasCardPool());
    for (const char* part : {"Chances", "Rating"}) Part(part).SetActive(!level_->IsEndless());  // nobody wins there
    Part<Label>("Rating/Number").SetText(FormatUtils::FormatNumber(level_->DifficultyRating()));
    PrepareSlots();
    PrepareDecks();
    Part<UI::RedBadge>("AvatarBadge").Draw(BadgeUtils::GetAvatarBadgeCount());
    Part("Collection").SetActive(GameManager::Instance()->CanEnterState(GameStateId::Cards));
    // Lays out the slots now instead of at the next update, so that they have their places before
    // ShowSavedDeck fills them.
    OnUpdate(0);
    ShowSavedDeck();
    HandleDeckUpdated();
    GlobalNotifier::Instance().TriggerAndReport(BattleDeckShownEvent());
}

// Hiding the screen ends a drag, and the card goes back to where it was.
void BattleDeckController::HideMenu() {
    MenuGameStateController::HideMenu();
    GameManager::Instance()->EscManager()->PopProcessor(*this);
    // Comes after the base call, which ends a drag. Read earlier, the slot of a dragged card could
    // be saved as empty.
    SaveDeck();
    GlobalNotifier::Instance().TriggerAndReport(BattleDeckHiddenEvent());
}

void BattleDeckController::ShowAvatar() {
    GameManager::Instance()->ChangeGameState(GameStateId::AvatarView, std::make_shared<AvatarViewGameStateData>(false));
}

void BattleDeckController::ShowCards() { GameManager::Instance()->ChangeGameState(GameStateId::Cards); }

// The cards that the battle allows. The others aren't on the shelf.
void BattleDeckController::ShowCardPool() { OpenCardsAllowedPopup(level_->CardPool()); }

// Gives back the multi-touch that ShowMenu switched off.
void BattleDeckController::OnDisable() { Engine::Touches::SetMultiTouch(true); }

void BattleDeckController::PrepareSlots() {
    const std::int32_t unlocked = UnlockedSlots();
    std::int32_t number = 0;
    for (LockableCardSlot* slot : deckSlots_) {
        // Counts from 1, so that it can be compared with the number of open slots: with 4 open,
        // slots 1 to 4 are free and slot 5 is locked. The same number gives the level shown on the
        // lock. A fixed slot keeps its lock state.
        ++number;
        if (!slot->IsFixed()) slot->SetLockState(number > unlocked);
        slot->SlotLockText().SetKey({"UI_BATTLEDECKLAYER_SLOT_LOCKED"},
                                    {AvatarUtils::GetAvatarLevelRequiredForUnlockCardSlots(number)});
    }
    adSlot_->InitLock();
    // Among the other locked slots, in the order of the levels that open them.
    constexpr std::int32_t AdSlotLevel = AvatarUtils::VIDEO_ADS_BATTLE_DECK_AVATAR_LEVEL_UNLOCK;
    // The index counts from 0, so it equals the number of slots in front. If the ad level opens 4
    // slots, a player with 3 open ones sees the ad slot behind the fourth, still locked slot. With
    // 5 open, max(5, 4) puts it right behind those five.
    adSlot_->Object().SetSiblingIndex(std::max(unlocked, AvatarUtils::GetUnlockedBattleCardSlots(AdSlotLevel)));
    for (CardSlot* slot : deckManipulator_->CardSlots()) slot->SetAffinityFactors(level_->AffinityFactors());
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        if (!level_->IsCardGroupProhibited(group)) continue;
        Part<CardPanner>("Owned").AddProhibitedCardGroup(group);
        for (CardSlot* slot : deckManipulator_->CardSlots()) {
            static_cast<LockableCardSlot*>(slot)->AddProhibitedCardGroup(group);
        }
    }
}

void BattleDeckController::PrepareDecks() {
    const FuseEvolveCardSaveData& save = SavedCards();
    const AffinityFactors& factors = level_->AffinityFactors();
    Engine::SceneObject& toggles = Part("Decks");
    toggles.SetActive(HasChoiceOfDecks());
    for (const auto& [deck, affinity] : Decks) {
        Engine::SceneObject& toggle = toggles.Part(Engine::Enum::Name(deck));
        toggle.Require<LevelAffinityFactorView>().Draw(affinity, factors[affinity]);
        toggle.Part("Factor").SetActive(factors[affinity] != 1);
        // This can call the handler from OnCreate, but SelectBattleDeck returns at once because
        // the deck is already the current one.
        if (deck == save.CurrentBattleDeckIndex()) toggle.Require<Engine::Toggle>().SetOn(true);
    }
    // Without the toggles, which carry a factor each, the factors are drawn together in one view.
    if (!HasChoiceOfDecks()) Part<LevelAffinityFactorsView>("Affinities").Draw(factors, false);
}

// The next slots are shown, too, if there is space for them beside the others. If there isn't even enough for those,
// they stand in two rows.
void BattleDeckController::OnUpdate(float) {
    const float width = deckManipulator_->Object().Parent()->GetRectTransform().Size().x;
    // Before Init, the check stops at level_ and doesn't store the width, so the first update
    // after Init still does the layout. From then on, work is done only when the width changes.
    if (!level_ || std::exchange(fittedWidth_, width) == width) return;
    constexpr float Margin = 28, Spacing = 20, LargestSpacing = 80;
    constexpr Engine::Vec2 Header{1804, 120};  // the texts above the slots
    const Engine::Vec2 slot = adSlot_->Object().GetRectTransform().Size();
    // A row of n slots has n - 1 gaps, so one Spacing is added before the division. With a width
    // of 2000 and slots 220 wide, (2000 - 56 + 20) / 240 gives 8.
    const int fitting = static_cast<int>((width - 2 * Margin + Spacing) / (slot.x + Spacing));
    // The added 1 is the ad slot in both numbers. It isn't part of deckSlots_, and it is shown
    // even when it is locked.
    const int all = static_cast<int>(deckSlots_.size()) + 1, needed = UnlockedSlots() + 1;
    // One slot more than needed is shown if the row has space for it. With 5 open slots, needed is
    // 6; if 8 fit and there are 9 in all, wanted is min(7, 8, 9) = 7. If only 4 fit, wanted stays
    // 6, because the open slots and the ad slot must not be left out.
    const int wanted = std::max(needed, std::min({needed + 1, fitting, all}));
    // Both divisions round up. For 6 wanted and 4 fitting, rows is (6 + 3) / 4 = 2 and columns is
    // (6 + 1) / 2 = 3, which gives two even rows instead of 4 and 2.
    const int rows = (wanted + fitting - 1) / fitting, columns = (wanted + rows - 1) / rows;
    hasSpaceBelowDeck_ = rows == 1;
    // With more than one row, nothing is left below the deck for the details. HandleCardSelected
    // reads the same flag, so they stay hidden on later selections.
    if (!hasSpaceBelowDeck_) Part("Selected").SetActive(false);
    // Several rows are filled up with further locked slots. With 7 wanted in 2 rows of 4 columns,
    // 8 are shown if there are that many.
    const int shown = rows > 1 ? std::min(rows * columns, all) : wanted;
    for (std::size_t i = 0; i < deckSlots_.size(); ++i) {
        // One of the shown slots is the ad slot, so only shown - 1 of these are active.
        deckSlots_[i]->Object().SetActive(std::cmp_less(i, shown - 1));
    }
    const float free = Header.x - static_cast<float>(columns) * slot.x;
    // The slots spread out under the header within limits. For 7 slots of 220, 1804 - 1540 leaves
    // 264, or about 37.7 for each column. For 4 slots it would be 231, which is cut to 80.
    const Engine::Vec2 spacing(std::clamp(free / static_cast<float>(columns), Spacing, LargestSpacing), Spacing);
    // The last column and the last row have no gap behind them, so one spacing is taken off again.
    const Engine::Vec2 size = Engine::Vec2(columns, rows) * (slot + spacing) - spacing;
    Part<Engine::RectTransform>("Slots").SetSize(size);
    Part<Engine::Grid>("Slots").SetSpacing(spacing);
    // The panel is at least as wide as the header, even when the slots need less.
    deckManipulator_->Object().GetRectTransform().SetSize(
        {std::max(size.x, Header.x) + 2 * Margin, size.y + Header.y + Margin});
}

// --- The deck

bool BattleDeckController::IsOffered(const Card& card) const {
    // Equipment is left out even if a card pool names it. Without a pool, all other groups are
    // offered.
    return card.CardDescriptor().base.group != CardGroup::EQUIPMENT &&
           (!level_->HasCardPool() || level_->HasCardInCardPool(card.CardDescriptor().Ident()));
}

bool BattleDeckController::HasChoiceOfDecks() const {
    return SavedCards().IsMultipleBattleDecksEnabled() && !lentCard_;
}

// A lent card has a deck around it.
BattleDeckIndex BattleDeckController::ShownDeck() const {
    return lentCard_ ? BattleDeckIndex::Assault : SavedCards().CurrentBattleDeckIndex();
}

// Cards for which no slot is open stay with the others. A lent card has the first slot.
void BattleDeckController::ShowSavedDeck() {
    FuseEvolveCardSaveData& save = SavedCards();
    // This method also runs when the screen is shown again. The check keeps a slot that is fixed
    // already from getting the lent card once more.
    if (lentCard_ && !deckSlots_.front()->IsFixed()) deckSlots_.front()->InsertShard(*lentCard_);
    std::vector<const Card*> others;
    for (const Card* card : save.GetAllCards()) {
        const bool isLent = lentCard_ && card->CardDescriptor().Ident() == lentCard_->CardDescriptor().Ident();
        if (IsOffered(*card) && !isLent) others.push_back(card);
    }
    // Moves a card from `others` to a slot, so that it isn't on the shelf as well. An ident that
    // the saved deck holds twice is found only the first time. A card that the player no longer
    // has, or that isn't offered here, is passed over, and its slot stays empty.
    const auto insert = [&](const FuseEvolveCardIdent& ident, CardSlot& slot) {
        const auto card =
            std::ranges::find(others, ident, [](const Card* card) { return card->CardDescriptor().Ident(); });
        if (card == others.end() || !slot.IsInsertable(**card)) return;
        slot.InsertCard(**card);
        // Has to come last, since erasing makes the iterator `card` invalid.
        others.erase(card);
    };
    if (const auto* deck = save.GetAllDecks().Find(ShownDeck())) {
        // Stops at the shorter of the two, as the saved deck and the slots can differ in length.
        for (std::size_t i = 0; i < std::min(deck->size(), deckSlots_.size()); ++i) {
            insert((*deck)[i].CardIdent(), *deckSlots_[i]);
        }
    }
    // Comes after the deck, so a card that is saved in both places goes to its deck slot.
    if (save.VideoAdSlotCard()) insert(FuseEvolveCardIdent(save.VideoAdSlotCard()->CardIdent()), *adSlot_);
    Part<CardPanner>("Owned").SetCards(others, level_->AffinityFactors());
}

void BattleDeckController::SelectBattleDeck(BattleDeckIndex deck) {
    if (deck == SavedCards().CurrentBattleDeckIndex()) return;
    // Has to come before the index changes. ShownDeck reads the current index, so saving later
    // would write these cards over the deck that was just chosen.
    SaveDeck();
    SavedCards().SetCurrentBattleDeckIndex(deck);
    // The slots have to be empty before ShowSavedDeck, which takes all offered cards from the save
    // and would otherwise put cards on the shelf that are still in a slot.
    deckManipulator_->TakeOutAllCardsFromDeck();
    ShowSavedDeck();
    HandleDeckUpdated();
    UI::TooltipManager::Instance()->OpenTooltipLayout(
        UI::TextMessageConfig{{"UI_BATTLEDECKLAYER_DECKS_TITLE"}, {"UI_BATTLEDECKLAYER_DECKS_TEXT"}},
        Part("Decks").Part(Engine::Enum::Name(deck)).GetRectTransform());
}

// An empty slot keeps the saved card that can't be played here.
void BattleDeckController::SaveDeck() const {
    FuseEvolveCardSaveData& save = SavedCards();
    const BattleDeckIndex index = ShownDeck();
    const FuseEvolveCardSaveData::Deck* saved = save.GetAllDecks().Find(index);
    // Built without gaps: a slot that adds nothing leaves no hole, and the cards behind it move
    // forward when the deck is shown again.
    FuseEvolveCardSaveData::Deck deck;
    for (std::size_t i = 0; i < deckSlots_.size(); ++i) {
        if (deckSlots_[i]->IsFilled()) {
            deck.emplace_back(deckSlots_[i]->GetDraggableCardView()->GetCardView().GetCard().CardDescriptor().Ident());
        } else if (saved && i < saved->size()) {
            const FuseEvolveCardSaveLump* card = save.GetLumpByCardId((*saved)[i].CardIdent());
            // A saved card that is offered here but missing from its slot was taken out by the
            // player, so it is dropped. If A, B and C are saved, B isn't in the card pool and the
            // player removes A, then B is kept and C is read from its slot, which gives B, C.
            if (!card || !IsOffered(card->GetCard())) deck.push_back((*saved)[i]);
        }
    }
    if (!adSlot_->IsFilled() && save.VideoAdSlotCard()) save.SetVideoAdSlotCard({});
    // An unchanged deck causes no forced save. If nothing was saved under this index yet, the deck
    // is written even when it is empty.
    if (saved && BattleDeckUtils::BattleDeckEquals(deck, *saved)) return;
    save.SetBattleDeck(index, std::move(deck));
    PlayerSave().SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
}

std::vector<Card> BattleDeckController::UsableDeck() const {
    // Cards of a prohibited group can lie in a slot without fighting. They are removed from this
    // copy only, so code that counts filled slots has to ask deckManipulator_ instead.
    std::vector<Card> deck = deckManipulator_->GetCurrentDeck();
    std::erase_if(deck,
                  [&](const Card& card) { return level_->IsCardGroupProhibited(card.CardDescriptor().base.group); });
    return deck;
}

static std::int32_t ScoreOf(const std::vector<Card>& deck) {
    return std::accumulate(deck.begin(), deck.end(), 0,
                           [](std::int32_t sum, const Card& card) { return sum + card.Score(); });
}

static std::int32_t CountTowers(const std::vector<Card>& deck) {
    return std::accumulate(deck.begin(), deck.end(), 0, [](std::int32_t sum, const Card& card) {
        // A card without a tower type adds 0. Two tower cards with casting counts of 1 and 2 and a
        // spell give 3.
        return sum + (card.GetTowerType() ? card.GetTowerType()->CastingCount() : 0);
    });
}

void BattleDeckController::HandleDeckUpdated() {
    constexpr float PointerDuration = 0.3f;
    const std::int32_t score = ScoreOf(UsableDeck());
    Part<Label>("DeckScore/Number").SetText(FormatUtils::FormatNumber(score));
    // A deck as good as the level is difficult is in the middle.
    Part<UI::MeterView>("Chances").Draw(static_cast<float>(score), 2 * static_cast<float>(level_->DifficultyRating()),
                                        PointerDuration);
    Part<ScoutReportItemsView>("Facts").UpdateCardTowerCount(CountTowers(UsableDeck()));
}

void BattleDeckController::HandleCardSelected(const Card* card) {
    // Null means that no card is selected. The title then goes back to that of the screen, and the
    // details are hidden.
    Part<Label>("DeckTitle").SetKey({card ? card->CardDescriptor().base.title : "UI_BATTLEDECKLAYER_TITLE"});
    const bool showsDetails = card && hasSpaceBelowDeck_;
    Part("Selected").SetActive(showsDetails);
    if (showsDetails) Part<CardContentView>("Selected").Draw(*card, false);
}

// --- For the tutorial

bool BattleDeckController::HasCardInDeck(const FuseEvolveCardIdent& ident) const {
    return std::ranges::any_of(deckManipulator_->GetCurrentDeck(),
                               [&](const Card& card) { return card.CardDescriptor().Ident() == ident; });
}

Engine::SceneObject* BattleDeckController::FindOwnedCard(const FuseEvolveCardIdent& ident) const {
    DraggableCardView* view = Part<CardPanner>("Owned").FindView(ident);
    // Null if the card isn't on the shelf, for example because it is in the deck.
    return view ? &view->Object() : nullptr;
}

// If there is no free slot, the last card can be replaced.
Engine::SceneObject* BattleDeckController::FindSlotForNextCard() const {
    // Stays null only if all of deckSlots_ are locked. The ad slot isn't considered.
    Engine::SceneObject* found = nullptr;
    for (const LockableCardSlot* slot : deckSlots_) {
        if (slot->IsLocked()) continue;
        found = &slot->Object();
        if (!slot->IsFilled()) break;
    }
    return found;
}

void BattleDeckController::SkipWith(BattleDeckIndex deck) {
    std::vector<Card> cards;
    // The cards are copied before HideMenu, because SaveDeck in it can write to the saved decks.
    // This way to the battle passes neither the warnings of ToBattle nor the checks of GoToBattle.
    for (const Card* card : SavedCards().GetBattleDeckCards(deck)) cards.push_back(*card);
    HideMenu();
    ToBattleClicked(cards);
}

// --- Buttons

// Whether a deck has a higher score than the one that was picked for the level, and lacks nothing that this one has.
static bool IsBetter(const std::vector<Card>& deck, const std::vector<Card>& picked, std::int32_t towerSlots) {
    // Towers beyond the slots of the level don't count against a deck. If the picked one has 4
    // towers and the level has 3 slots, 3 are enough. With equal scores, the picked deck stays.
    return deck.size() >= picked.size() && CountTowers(deck) >= std::min(CountTowers(picked), towerSlots) &&
           ScoreOf(deck) > ScoreOf(picked);
}

// Fills the free places of a deck with cards that were picked for the level.
static std::vector<Card> Completed(std::vector<Card> deck, const std::vector<Card>& picked) {
    for (const Card& card : picked) {
        const bool isThere = std::ranges::any_of(
            deck, [&](const Card& other) { return other.CardDescriptor().Ident() == card.CardDescriptor().Ident(); });
        // Fills up to the size of `picked`, in its order. A deck of 3 with 5 picked cards, one of
        // which it already has, gets the first 2 of the other 4. A deck that is already as long
        // stays as it is.
        if (!isThere && deck.size() < picked.size()) deck.push_back(card);
    }
    return deck;
}

void BattleDeckController::AutoPick() {
    // Has to be read before the slots are emptied, since it is compared with the new pick further
    // down.
    const std::vector<Card> former = UsableDeck();
    deckManipulator_->TakeOutAllCardsFromDeck();
    // Read after the slots were emptied, so the cards of the former deck can be picked again. The
    // candidates point into this vector, so it has to stay alive and unchanged until the picked
    // cards are copied.
    const std::vector<Card> cards = Part<CardPanner>("Owned").Cards();
    std::vector<const Card*> candidates;
    for (const Card& card : cards) candidates.push_back(&card);
    std::vector<CardSlot*> slots;
    for (CardSlot* slot : deckManipulator_->CardSlots()) {
        if (!cards.empty() && slot->IsInsertable(cards.front())) slots.push_back(slot);
    }
    const Card* lent = lentCard_ ? &*lentCard_ : nullptr;
    const auto* arena = dynamic_cast<const ClanQuestsBattleLocation*>(location_.get());
    const auto questCards = arena ? arena->QuestCards() : std::vector<BattleDeckAutoPickCard>();
    const AutoPickLevelInfo& level = level_->AutoPickInfo();
    std::vector<Card> picked;
    // The lent card counts as one of the picked cards but has its own slot, so the mechanism is
    // asked for one card more than `slots` holds.
    for (const Card* card : BattleDeckAutoPickMechanism::AutoPick(
             candidates, level, static_cast<std::int32_t>(slots.size()) + (lent ? 1 : 0), questCards, lent)) {
        picked.push_back(*card);
    }
    std::vector<Card> completed = Completed(former, picked);
    // If there are quest cards, the pick stands even when the former deck has a higher score.
    if (questCards.empty() && IsBetter(completed, picked, level.towerSlots)) picked = std::move(completed);
    // The lent card has to be the first of `picked` here. Once it is gone, the card at index i
    // belongs in slots[i].
    if (lent) picked.erase(picked.begin());  // it has its slot already
    for (std::size_t i = 0; i < picked.size(); ++i) {
        // Off the shelf first, so that the card isn't both there and in the deck.
        Part<CardPanner>("Owned").RemoveCard(picked[i].CardDescriptor().Ident());
        deckManipulator_->InsertIntoDeck(picked[i], *slots[i]);
    }
    HandleDeckUpdated();
}

// Before a battle for the clan, the player also sees what it is about.
void BattleDeckController::Scout() {
    const auto* arena = dynamic_cast<const ClanQuestsBattleLocation*>(location_.get());
    if (!arena) return void(OpenScoutReportPopUp(*level_));
    std::vector<const UnitType*> enemies;
    // Only the types of the enemies go to the popup. Their counts aren't used.
    for (const auto& [type, count] : level_->GetEnemyListing()) enemies.push_back(type);
    OpenClanQuestsScoutPopup(arena->ClanQuestsSetup().board, enemies, arena->ClanQuestsState());
}

// Cards that can't fight here fill their slots, too.
bool BattleDeckController::HasSpaceForMore() const {
    const std::vector<Card> others = Part<CardPanner>("Owned").Cards();
    // With 6 open slots, 4 cards that can fight and 2 that can't, 6 < 6 is false and there is no
    // reminder. With one slot free, it still takes a card on the shelf whose group is allowed
    // here.
    return std::cmp_less(deckManipulator_->GetCurrentDeck().size(), UnlockedSlots()) &&
           std::ranges::any_of(others, [&](const Card& card) {
               return !level_->IsCardGroupProhibited(card.CardDescriptor().base.group);
           });
}

void BattleDeckController::ToBattle() {
    // The player is warned if the score times this is below the rating. For a rating of 1300, a
    // score of 900 gives 1170 and a warning, while 1100 gives 1430 and none.
    constexpr float AcceptedDifficulty = 1.3f;
    if (!isToBattleEnabled_) return;
    // At most one message comes per click. An empty deck has no flag, so it stops the player each
    // time, while the two warnings below let the next click pass.
    if (UsableDeck().empty()) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_BATTLEDECKLAYER_CARD_REMINDER_TITLE"},
                                                       {"UI_BATTLEDECKLAYER_CARD_REMINDER_TEXT"}});
    } else if (!isWarnedForNotFilledDeck_ && HasSpaceForMore()) {
        isWarnedForNotFilledDeck_ = true;
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_BATTLEDECKLAYER_CARD_SLOT_REMINDER_TITLE"},
                                                       {"UI_BATTLEDECKLAYER_CARD_SLOT_REMINDER_TEXT"}});
    } else if (!isWarnedForTooDifficultScore_ && !level_->IsEndless() &&
               static_cast<float>(ScoreOf(deckManipulator_->GetCurrentDeck())) * AcceptedDifficulty <
                   static_cast<float>(level_->DifficultyRating())) {
        isWarnedForTooDifficultScore_ = true;
        UI::YesNoPopupConfig config;
        config.titleConfig = {"UI_BATTLEDECKLAYER_DIFFICULTY_WARNING_TITLE"};
        config.messageConfig = {"UI_BATTLEDECKLAYER_DIFFICULTY_WARNING_TEXT"};
        config.yesTextKey = "UI_BATTLEDECKLAYER_TO_BATTLE";
        // Goes straight to the battle and doesn't run through the checks of ToBattle again.
        // GoToBattle also closes this popup.
        config.onYesAction = {this, [this](UI::YesNoPopup&) { GoToBattle(); }};
        config.noTextKey = "UI_BATTLEDECKLAYER_DIFFICULTY_WARNING_EDIT_DECK";
        config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
        UI::OpenYesNoPopup(config);
    } else {
        GoToBattle();
    }
}

void BattleDeckController::GoToBattle() {
    // Also closes the warning whose button may have led here.
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    if (!location_->IsOpen()) return LeaveClicked();  // the map says that the event is over
    // GoToBattle passes itself on as the action to continue with, so a second run checks again
    // whether the location is open. If the check fails, the screen stays as it is.
    if (!BattleRecord::CheckEnergy(*location_, {this, &BattleDeckController::GoToBattle})) return;
    HideMenu();
    // The deck is read only after HideMenu, so a card that was being dragged is back in its place.
    ToBattleClicked(UsableDeck());
}

void BattleDeckController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    // OnCreate uses deckManipulator_ without a check, so this field has to be read before it runs.
    f("deckManipulator", deckManipulator_);
    f.Operation("ShowAvatar", &BattleDeckController::ShowAvatar);
    f.Operation("ShowCards", &BattleDeckController::ShowCards);
    f.Operation("ShowCardPool", &BattleDeckController::ShowCardPool);
    f.Operation("AutoPick", &BattleDeckController::AutoPick);
    f.Operation("Scout", &BattleDeckController::Scout);
    f.Operation("ToBattle", &BattleDeckController::ToBattle);
}

}  // namespace Qarn
