/*
 * Fills gallery pages with cards, rewards and stat sheets, drawn by the game's own views. Each
 * component starts a routine in OnStart that first waits for the configuration, because the card
 * library and other game data are read after it. The routine then instantiates views below its
 * object or fills the parts that are already there. The components share no state with each other.
 * RarityRow and SheetPage keep the descriptors and the level that they made in members, so that
 * these outlive the routine.
 */
#include "gallery/Cards.h"

#include "battle/hud/bestiary/QuickBestiaryPopup.h"
#include "battle/hud/bestiary/ScoutReportUnitAndCount.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "gallery/TrialBattle.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/attributes/AttributeViewsHolder.h"
#include "ui/cards/RewardCardView.h"
#include "ui/cards/deck/CardPanner.h"
#include "ui/cards/deck/VideoAdCardSlot.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/NewOpenedCardView.h"
#include "ui/scout/ScoutReportItemsView.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(CardList);
ENGINE_COMPONENT(RarityRow);
ENGINE_COMPONENT(CardTable);
ENGINE_COMPONENT(ChestContents);
ENGINE_COMPONENT(SheetPage);
ENGINE_COMPONENT(RewardList);

Engine::Routine CardList::ShowCards() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    const FuseEvolveCardLibrary& library = CardLibrary();
    // Cells are added in the order of the rarity values and, within a rarity, in the order of the
    // library.
    for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
        for (const FuseEvolveCardDescriptor* descriptor : library.GetCardsOfRarity(rarity)) {
            const Card card(*descriptor);
            UpgradableCardView& view = Instantiate(cell_, &Object());
            view.Object().SetName(descriptor->LogName());
            view.GetCardView().Init(card, CardView::ViewOption::Score);
            // The handler takes the card from the view that was clicked. The loop's own card is
            // gone by then, so it mustn't be captured by reference.
            view.Clicked.Add(this, [](UpgradableCardView& view) { OpenCardDetailPopup(view.GetCardView().GetCard()); });
        }
    }
}

void CardList::Fields(Engine::FieldReader& f) { f("cell", cell_); }

Engine::Routine RarityRow::ShowCards() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    const auto* hero = CardLibrary().GetCardBaseDescriptor(CardBaseId::UNIT_TEMPLAR);
    for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
        // The descriptors are built from the hero's base, so a rarity needs no entry in the
        // library. A std::list doesn't move its elements when it grows, which keeps references to
        // the earlier descriptors valid.
        const auto& descriptor = descriptors_.emplace_back(FuseEvolveCardDescriptor{*hero, rarity, nullptr, {}});
        Instantiate(card_, &Object()).Init(Card(descriptor), viewOption_);
    }
}

void RarityRow::Fields(Engine::FieldReader& f) { f("card", card_)("viewOption", viewOption_); }

Engine::Routine RewardList::ShowRewards() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    using Type = RewardItemType;
    // Samples with fixed contents. Chests and materials are appended below from their enums, so
    // new values there show up without a change to this list.
    std::vector<RewardItem> rewards = {
        {Type::GOLD, 100, {}},
        {Type::GOLD, 500, {}},
        {Type::GOLD, 2500, {}},
        {Type::GEMS, 25, {}},
        {Type::ENERGY, 3, {}},
        {Type::VIP, 10, {}},
        {Type::CLAN_QUESTS_CREDITS, 40, {}},
        {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}},
        {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::SWORD_HAMMEROFLIGHT, CardRarity::RARE}},
        {Type::NEST_PRIZE, 1, NestPrizeId::LEVELUP_ALL_2},
        {Type::MATERIAL_MISSING, 1, MaterialMissingTableId::evolve_tier_3},
    };
    for (const ChestId chest : Engine::Enum::Values<ChestId>()) rewards.push_back({Type::CHEST, 2, chest});
    for (const MaterialId material : Engine::Enum::Values<MaterialId>())
        rewards.push_back({Type::MATERIAL, 3, material});
    for (const RewardItem& reward : rewards) {
        if (reward.NameKey().empty() && reward.type == Type::CHEST) continue;  // the game has no such chest
        const bool isCard = reward.type == Type::CARD;
        Instantiate(item_, &Object())
            .Init(reward, {.isShowAmount = true,
                           .interactionType = isCard ? ResourceItemInteractionType::DETAILED_POPUP
                                                     : ResourceItemInteractionType::TOOL_TIP});
    }
}

void RewardList::Fields(Engine::FieldReader& f) { f("item", item_); }

Engine::Routine SheetPage::ShowSheets() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    const auto sheet = [this](const char* name) -> AttributeViewsHolder& { return Part<AttributeViewsHolder>(name); };
    // The library must contain the common archer tower, since the result is dereferenced at once.
    const auto& tower = *CardLibrary().GetCardDescriptor({CardBaseId::TOWER_ARCHER, CardRarity::COMMON});
    sheet("Upgrade").DrawCardAttributes(Card(tower, 1, 10, 1), Card(tower, 2));
    sheet("Avatar").DrawAvatarAttributes(TestBattleLocation::AvatarFor(100));
    // Uses the last of the trial levels, so that list mustn't be empty.
    const TestBattleLocation location(TrialBattle::Levels().back().path);
    // Kept in a member because the click handlers below hold a plain pointer to the level, which
    // must live as long as their entries.
    level_ = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::Battle);
    Part<ScoutReportItemsView>("Facts").Init(*level_);
    for (const auto& [enemy, count] : level_->GetEnemyListing()) {
        // The entries go below the child at this path, not directly below the page.
        auto& entry = Instantiate(Engine::Template::Require("battle/EnemyCount"), Object().Find("Waves/Enemies"));
        entry.Require<ScoutReportUnitAndCount>().Init(*enemy, count);
        entry.Require<ScoutReportUnitAndCount>().Clicked.Add(
            this, [level = level_.get()](const UnitType& type) { OpenQuickBestiaryPopUp(type, level->PowerLevel()); });
    }
}

Engine::Routine ChestContents::ShowContents() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    using Type = RewardItemType;
    const GainedLootItemConfig contents[] = {
        {.reward = {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::SWORD_HAMMEROFLIGHT, CardRarity::RARE}},
         .isNew = true},
        {.reward = {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}}},
        {.reward = {Type::MATERIAL, 5, MaterialId::AMBER_4}},
    };
    for (const GainedLootItemConfig& loot : contents) {
        Instantiate(Engine::Template::Require("ui/OpenedItem"), &Object())
            .Require<NewOpenedCardView>()
            .Init(loot, false);
    }
    // This card gets the badge, the equipped text and the banners together, so that one view shows
    // all of these decorations.
    auto& won = Instantiate(Engine::Template::Require("ui/RewardCard"), &Object()).Require<RewardCardView>();
    won.Draw(Card(*CardLibrary().GetCardDescriptor({CardBaseId::BOOTS_BASIC, CardRarity::COMMON})));
    won.SetNewCardBadge();
    won.SetEquippedText();
    won.ShowBanners();
}

Engine::Routine CardTable::FillSlots() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    // The player is loaded only if there is no save yet, so an earlier load isn't repeated.
    if (!GameManager::PlayerSave()) co_await GameManager::Instance()->LoadPlayer();
    const std::vector<CardSlot*> slots = Object().GetAllInChildren<CardSlot>();
    // The pointers in others lead into this list while it grows. A std::list leaves its elements
    // in place; a vector could move them and break the pointers.
    std::list<Card> cards;
    std::vector<const Card*> others;
    for (const FuseEvolveCardDescriptor* card : CardLibrary().GetCardsOfRarity(CardRarity::COMMON)) {
        if (card->base.group == CardGroup::EQUIPMENT) continue;
        cards.emplace_back(*card);
        // The size already counts the new card: the first four cards go to slots 0 to 3, the fifth
        // and later ones to the panner. The object needs a slot for each of the first four.
        cards.size() <= 4 ? slots[cards.size() - 1]->InsertCard(cards.back()) : others.push_back(&cards.back());
    }
    // The slots and the panner get the same factors, so that they agree about a card.
    const AffinityFactors factors{1, 1.2f, 0.9f, 1};
    for (CardSlot* slot : slots) slot->SetAffinityFactors(factors);
    Object().GetInChildren<CardPanner>()->SetCards(others, factors);
    Object().GetInChildren<VideoAdCardSlot>()->InitLock();
}

}  // namespace Gallery
