/*
 * Turns configured triggers and conditions into live checks. A trigger subscribes to the one event
 * that its type stands for. When the event comes, the trigger compares the event's value with the
 * configured one, then tests the conditions against the save data, the current fight and the open
 * scenes, and only then calls back. KindOf gives both the name of the event and the comparison, so
 * that they fit together; it is asked once at construction and again for each event.
 */
#include "screens/tutorial/TutorialTrigger.h"

#include <algorithm>
#include <string>

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "cards/ChestEvents.h"
#include "combat/BattleEvents.h"
#include "config/LibTutorialData.h"
#include "framework/Logging.h"
#include "map/MapEvents.h"
#include "save/PlayerSaveData.h"
#include "screens/battle/BattleDeckController.h"
#include "shell/Game.h"
#include "shell/GameState.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

using Brimwick::Logging, Brimwick::Events::Event;
using GameConfigs::LibTutorialCondition, GameConfigs::LibTutorialTrigger, GameConfigs::TutorialTriggerType;

namespace {

// Returns null outside of a fight. The pointer leads into the controller of the fight, so callers
// use it at once and don't keep it.
const std::vector<BattleCard>* BattleCards() {
    const FightController* fight = FightController::Instance();
    return fight ? &fight->BattleCardsController().BattleCards() : nullptr;
}

// Gives the plain result; CheckCondition applies the negation.
bool IsMet(const LibTutorialCondition& condition) {
    PlayerSaveData& save = PlayerSave();
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    using enum GameConfigs::TutorialConditionType;
    switch (condition.type) {
        case HAS_CHEST:
            return save.GetChestsSaveData().AnyChest(condition.chestId);
        case HAS_OPENED_CHEST:
            return save.GetChestsSaveData().GetChestOpenedFrequency(condition.chestId) != 0;
        case HAS_ENOUGH_MANA: {
            const FightController* fight = FightController::Instance();
            return fight && fight->ManaController().CurrentMana() > condition.manaAmount;
        }
        case HAS_BATTLE_CARD:
            return BattleCards() && std::ranges::any_of(*BattleCards(), [&](const BattleCard& card) {
                       return card.GetCard().CardDescriptor().Ident() == condition.cardIdent;
                   });
        case HAS_COMPLETED_CAMPAIGN_MAP_NODE:
            return save.GetCampaignModeProgress().IsMapNodePassed(condition.campaignId, condition.mapNodeTag);
        case HAS_REACHED_AVATAR_LEVEL:
            return save.GetAvatarSaveData().GetAvatarLevel() >= condition.requiredAvatarLevel;
        case HAS_CARD_IN_INVENTORY:
            return cards.ContainsCardIdent(condition.cardIdent);
        case HAS_CARD_ASSIGNED_IN_BATTLE_DECK_SAVE_DATA:
            return std::ranges::any_of(cards.GetBattleDeckCards(condition.battleDeckIndex), [&](const Card* card) {
                return card->CardDescriptor().Ident() == condition.cardIdent;
            });
        // Unlike the case before, this asks the deck controller in the scene and not the save
        // data, so it isn't met while there is no such controller.
        case HAS_CARD_ASSIGNED_IN_BATTLE_DECK_MENU: {
            const auto* deck = Engine::Scenes::FindComponent<BattleDeckController>();
            return deck && deck->HasCardInDeck(condition.cardIdent);
        }
        case HAS_UPGRADABLE_CARD:
            return cards.FindUpgradeableLump() != nullptr;
        case HAS_SEEN_CAMPAIGN: {
            const CampaignProgress* campaign = save.GetCampaignModeProgress().GetCampaignProgress(condition.campaignId);
            // A campaign without any saved progress counts as not seen.
            return campaign && campaign->seen;
        }
    }
    // A type without a case ends here and counts as not met, so its negated form counts as met.
    Logging::LogErrorFormat("Unsupported TutorialConditionType: {0}", static_cast<int>(condition.type));
    return false;
}

// The event of each type of trigger, and what it has to be about.
struct Kind {
    // For SIMPLE_EVENT this is a view of the trigger's own string, so the trigger has to outlive
    // the Kind.
    std::string_view eventName;
    // A plain function pointer, so the lambdas can't capture anything and get the trigger as an
    // argument.
    bool (*matches)(const LibTutorialTrigger& trigger, const Event& event);
};

// Builds the usual Kind: Value is the member that reads the event, Wanted the field of the trigger
// that it has to equal. For CHEST_UNLOCKED, an event whose Id equals chestId matches. The cast
// isn't checked at run time, so only events of EventClass may be sent under its name.
template <class EventClass, auto Value, auto Wanted>
constexpr Kind On() {
    return {EventClass::Name, [](const LibTutorialTrigger& trigger, const Event& event) {
                return std::invoke(Value, static_cast<const EventClass&>(event)) == trigger.*Wanted;
            }};
}

Kind KindOf(const LibTutorialTrigger& trigger) {
    using Data = LibTutorialTrigger;
    using enum TutorialTriggerType;
    switch (trigger.type) {
        case SIMPLE_EVENT:
            // The name alone decides here, whatever the event carries.
            return {trigger.eventName, [](const Data&, const Event&) { return true; }};
        case BATTLE_LOAD:
            return On<BattleLoadEvent, &BattleLoadEvent::LevelId, &Data::levelId>();
        case BATTLE_DECK_CARD_INSERTED:
            return On<BattleDeckCardInsertedEvent, &BattleCardEvent::Ident, &Data::cardIdent>();
        case BATTLE_DECK_CARD_REMOVED:
            return On<BattleDeckCardRemovedEvent, &BattleCardEvent::Ident, &Data::cardIdent>();
        case GAME_STATE_TRANSITION_FINISHED:
            // Written out because the value takes two calls, State() and then StateId(), while On
            // takes a single member.
            return {TransitionFinishedEvent::Name, [](const Data& data, const Event& event) {
                        return static_cast<const TransitionFinishedEvent&>(event).State()->StateId() ==
                               data.gameStateId;
                    }};
        case CAMPAIGN_ISLAND_SWITCHED:
            return On<CampaignIslandSwitchedEvent, &CampaignIslandSwitchedEvent::IslandIndex, &Data::islandIndex>();
        case RAID_MENU_INIT_COMPLETE:
            return On<RaidMenuInitCompleteEvent, &RaidMenuInitCompleteEvent::Tier, &Data::tier>();
        case CHEST_COVER_CLICKED:
            return On<ChestCoverClickedEvent, &ChestEvent::Id, &Data::chestId>();
        case CHEST_UNLOCKED:
            return On<ChestUnlockedEvent, &ChestEvent::Id, &Data::chestId>();
        case BATTLE_CAMERA_PANNED:
            return On<BattleCameraPannedEvent, &BattleCameraPannedEvent::PanDirection, &Data::panDirection>();
        case CAMPAIGN_SELECTED:
            return On<CampaignSelectedEvent, &CampaignSelectedEvent::CampaignId, &Data::campaignId>();
        case LEVEL_PREPARATION_POPUP_SHOWN:
            return On<LevelPreparationPopupShownEvent, &LevelPreparationPopupShownEvent::HasProhibitedCards,
                      &Data::hasProhibitedCards>();
        case BATTLE_SHOWN:
            return On<BattleShownEvent, &BattleShownEvent::LevelId, &Data::levelId>();
        case BATTLE_CARD_USED:
            return On<BattleCardUsedEvent, &BattleCardEvent::Ident, &Data::cardIdent>();
    }
    return {};
}

}  // namespace

bool TutorialConditionUtils::CheckCondition(const LibTutorialCondition& condition) {
    // The inequality works as an exclusive or: an unmet condition with negateCondition set gives
    // true, and so does a met one without it.
    return IsMet(condition) != condition.negateCondition;
}

bool TutorialConditionUtils::AllConditionsSatisfied(const std::vector<LibTutorialCondition>& conditions) {
    // An empty list is satisfied, so steps and triggers without conditions aren't held back.
    return std::ranges::all_of(conditions, &CheckCondition);
}

// The data is kept by reference and has to outlive the trigger. The subscription captures this, so
// the trigger must stay at the address where it was built. The slot is declared last: it is built
// when the other members are ready, and destroyed before them.
TutorialTrigger::TutorialTrigger(const LibTutorialTrigger& data, std::function<void()> onTriggered)
    : data_(data), onTriggered_(std::move(onTriggered)), slot_(GlobalNotifier::Instance()) {
    slot_.SubscribeOn(KindOf(data).eventName, [this](const Event& event) { HandleEvent(event); });
}

void TutorialTrigger::HandleEvent(const Event& event) const {
    // The type of the event is only certain after this name's own comparison, and the conditions
    // are evaluated just for events that match.
    if (!KindOf(data_).matches(data_, event)) return;
    if (!TutorialConditionUtils::AllConditionsSatisfied(data_.triggerConditions)) return;
    // The callback may destroy this trigger and onTriggered_ with it. The local copy keeps the
    // running function and its captures alive, and no member is used after the call.
    const std::function<void()> callback = onTriggered_;
    callback();
}

}  // namespace Qarn
