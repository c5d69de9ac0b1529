/*
 * Says which JSON keys each kind of tutorial record has. Records with a type handle that key first
 * and then switch on it, so the keys that follow depend on it; fields that belong to other types
 * are left as they were. The same methods serve loading and writing, so a key that is added here
 * counts for both. Sections hold steps, steps hold actions and triggers, and triggers hold
 * conditions. An action can hold dialogues, which can in turn own another action.
 */
#include "config/LibTutorialData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

namespace {

// The key of the flag of an action that switches something, or null for other actions.
const char* FindSwitchKey(TutorialActionType type) {
    using enum TutorialActionType;
    // The flag is kept in isOn whatever the action is; just the key in the file differs. An action
    // type that needs a flag gets it by a case here, without a change to
    // LibTutorialAction::Fields.
    switch (type) {
        case TOGGLE_UI_TOUCH_BLOCKED:
            return "BlockTouch";
        case TOGGLE_BATTLE_CARDS_LOCKED:
            return "LockCards";
        case TOGGLE_BATTLE_STALLED:
            return "StallBattle";
        case TOGGLE_BATTLE_TOUCH_RESTRICTED:
            return "RestrictTouch";
        case TOGGLE_PAN_PINCH_ENABLED:
            return "EnablePanPinch";
        case TOGGLE_BATTLE_DECK_TO_BATTLE_ENABLED:
            return "EnableToBattle";
        case TOGGLE_ESCAPE_PROCESSING_ENABLED:
            return "EnableProcessing";
        // The three menus share one key, as the action type already says which menu is meant.
        case TOGGLE_CHEST_MENU_SCROLL_ENABLED:
        case TOGGLE_CARDS_MENU_SCROLL_ENABLED:
        case TOGGLE_CAMPAIGN_MENU_SCROLL_ENABLED:
            return "EnableScrolling";
        // This action also has a chest id, which LibTutorialAction::Fields handles itself.
        case FOCUS_CHEST_ITEM:
            return "ExpandItem";
        default:
            return nullptr;
    }
}

}  // namespace

// Both parts of the ident stand directly in the card's object, not in an object of their own.
// ADD_CARD has the same two keys.
void LibTutorialDeckCard::Fields(JsonFields& f) { f("CardId", ident.baseId)("Rarity", ident.rarity); }

void LibTutorialCondition::Fields(JsonFields& f) {
    using enum TutorialConditionType;
    // The type has to come before the switch, which would otherwise see the default, HAS_CHEST.
    // NegateCondition is there for each type.
    f("Type", type)("NegateCondition", negateCondition);
    // There is no default case: a type that is added to the enum without a case here gets no keys
    // of its own, and its parameters would be ignored.
    switch (type) {
        case HAS_CHEST:
        case HAS_OPENED_CHEST:
            f("ChestId", chestId);
            break;
        case HAS_ENOUGH_MANA:
            f("ManaAmount", manaAmount);
            break;
        case HAS_BATTLE_CARD:
        case HAS_CARD_IN_INVENTORY:
        case HAS_CARD_ASSIGNED_IN_BATTLE_DECK_MENU:
            f("CardIdent", cardIdent);
            break;
        // Unlike the deck menu condition above, this one must also say which deck is meant.
        case HAS_CARD_ASSIGNED_IN_BATTLE_DECK_SAVE_DATA:
            f("CardIdent", cardIdent)("BattleDeckIndex", battleDeckIndex);
            break;
        case HAS_COMPLETED_CAMPAIGN_MAP_NODE:
            f("CampaignId", campaignId)("MapNodeTag", mapNodeTag);
            break;
        case HAS_REACHED_AVATAR_LEVEL:
            f("RequiredAvatarLevel", requiredAvatarLevel);
            break;
        case HAS_UPGRADABLE_CARD:
            break;
        case HAS_SEEN_CAMPAIGN:
            f("CampaignId", campaignId);
            break;
    }
}

void LibTutorialPoint::Fields(JsonFields& f) {
    using enum TutorialPointType;
    // The offset comes before the switch because points of each type can have one.
    f("Type", type).OmitEmpty("Offset", offset);
    switch (type) {
        case UI_OBJECT:
            f("UiObjectId", uiObjectId);
            break;
        case TOWER_SLOT:
            // One field, tag, serves four types under different keys: here TowerSlotTag, below
            // GraphNodeIndex, LevelMarkerTag and MapNodeTag.
            f("TowerSlotTag", tag)("BackupOption", backupOption)("BackupTagsList", backupTagsList);
            // Tags matter just for the option List, so a loaded record drops them otherwise:
            // BackupOption Random with the tags 3 and 5 ends up with an empty list. This needs
            // backupOption, so it must stay behind the line above. Writing must not change the
            // record, hence the test for loading.
            if (f.IsLoading() && backupOption != BackupOptions::List) backupTagsList.clear();
            break;
        case GRAPH_NODE:
            f("GraphNodeIndex", tag);
            break;
        case LEVEL_MARKER:
            f("LevelMarkerTag", tag);
            break;
        case MAP_NODE:
            f("MapNodeTag", tag);
            break;
        case NORMALIZED_COORDINATES:
            f("NormalizedCoordinates", normalizedCoordinates);
            break;
        case BATTLE_DECK_CARD:
            f("CardIdent", cardIdent);
            break;
        // These types are fully described by the type and the offset.
        case AVATAR:
        case BATTLE_DECK_SLOT:
        case ENEMY_CROWD:
        case TOWER:
            break;
    }
}

void LibTutorialTrigger::Fields(JsonFields& f) {
    using enum TutorialTriggerType;
    // Conditions can go with each type of event, so they are handled before the switch.
    f("Type", type).OmitEmpty("TriggerConditions", triggerConditions);
    switch (type) {
        case SIMPLE_EVENT:
            f("EventName", eventName);
            break;
        case BATTLE_LOAD:
        case BATTLE_SHOWN:
            f("LevelId", levelId);
            break;
        // The three card events share cardIdent, and the type alone tells them apart.
        case BATTLE_DECK_CARD_INSERTED:
        case BATTLE_DECK_CARD_REMOVED:
        case BATTLE_CARD_USED:
            f("CardIdent", cardIdent);
            break;
        case GAME_STATE_TRANSITION_FINISHED:
            f("GameStateId", gameStateId);
            break;
        case CAMPAIGN_ISLAND_SWITCHED:
            f("IslandIndex", islandIndex);
            break;
        case RAID_MENU_INIT_COMPLETE:
            f("Tier", tier);
            break;
        case CHEST_COVER_CLICKED:
        case CHEST_UNLOCKED:
            f("ChestId", chestId);
            break;
        case BATTLE_CAMERA_PANNED:
            f("PanDirection", panDirection);
            break;
        case CAMPAIGN_SELECTED:
            f("CampaignId", campaignId);
            break;
        case LEVEL_PREPARATION_POPUP_SHOWN:
            f("HasProhibitedCards", hasProhibitedCards);
            break;
    }
}

// These are defined here because the header only declares LibTutorialAction before the dialogue,
// and a unique_ptr needs the complete type to delete its object. The types can't simply be swapped
// there, as an action holds a vector of dialogues. Dialogues can be moved but not copied, since
// each owns its callback action.
LibNarratorDialogue::LibNarratorDialogue() = default;
LibNarratorDialogue::LibNarratorDialogue(LibNarratorDialogue&&) noexcept = default;
LibNarratorDialogue& LibNarratorDialogue::operator=(LibNarratorDialogue&&) noexcept = default;
LibNarratorDialogue::~LibNarratorDialogue() = default;

void LibNarratorDialogue::Fields(JsonFields& f) {
    f("TextKey", textKey)("ArrowPoint", arrowPoint);
    // A rotation without an arrow means nothing, so the key belongs to the file only if there is a
    // point. ArrowPoint must therefore be handled first.
    if (arrowPoint) f("ArrowRotation", arrowRotation);
    f("CallbackAction", callbackAction);
}

// The caller owns the new action. If Load throws, the half-filled action is freed on the way out.
std::unique_ptr<LibTutorialAction> LibTutorialAction::CreateFromJson(const Json& json) {
    auto action = std::make_unique<LibTutorialAction>();
    action->Load(json);
    return action;
}

void LibTutorialAction::Fields(JsonFields& f) {
    using enum TutorialActionType;
    f("Type", type);
    // The chest id is handled here and the flag ExpandItem by the next line, so this type needs no
    // case in the switch below.
    if (type == FOCUS_CHEST_ITEM) f("ChestIdToFocus", chestIdToFocus);
    // The flag must be known before the switch, where two cases test isOn to decide whether more
    // keys follow.
    if (const char* key = FindSwitchKey(type)) f(key, isOn);
    switch (type) {
        case SHOW_SMALL_MESSAGE:
            f("TextKey", textKey).OmitEmpty("Offset", messageOffset);
            break;
        case SHOW_NARRATOR:
            f("Dialogues", dialogues);
            break;
        case CLEAR_TUTORIAL_UI:
            f("UITypeFlags", uiTypeFlags);
            break;
        // A tap has one point, which is kept in startPoint; endPoint stays unused for this type.
        case GAUNTLET_TAP:
            f.Required("TapPoint", startPoint)("Rotation", rotation);
            break;
        case GAUNTLET_DRAG:
            f.Required("StartPoint", startPoint).Required("EndPoint", endPoint);
            break;
        // The first hand uses the same fields as a drag, although its keys end in 1. The fields
        // ending in 2 belong to the second hand.
        case GAUNTLET_PINCH:
            f.Required("StartPoint1", startPoint).Required("EndPoint1", endPoint)("Rotation1", rotation);
            f.Required("StartPoint2", startPoint2).Required("EndPoint2", endPoint2)("Rotation2", rotation2);
            break;
        case TOGGLE_UI_TOUCH_BLOCKED:
            // An exception makes sense only while touches are blocked, so an action that unblocks
            // them has no such key.
            if (isOn) f.OmitEmpty("TouchableUIObjectId", touchableUiObjectId);
            break;
        case TOGGLE_BATTLE_CARDS_LOCKED:
            f("CardIdent", cardIdent);
            break;
        case TOGGLE_BATTLE_TOUCH_RESTRICTED:
            // Lifting the restriction needs no place, so nothing follows if the flag is off.
            if (!isOn) break;
            f("RestrictedPoint", restrictedPoint);
            // The radius is that of a circle around the point, so it is left out if there is no
            // point.
            if (restrictedPoint) f("RestrictedRadius", restrictedRadius);
            break;
        case SKIP_BATTLE_DECK:
            f("BattleDeckIndex", battleDeckIndex);
            break;
        case SET_TUTORIAL_SECTION_COMPLETE:
            f("SectionToComplete", sectionToComplete);
            break;
        case GOTO_GAMESTATE:
            f("Gamestate", gameState);
            break;
        // The player's new card has its two keys directly in the action, beside Type.
        case ADD_CARD:
            f("CardId", card.baseId)("Rarity", card.rarity);
            break;
        case SET_BATTLEDECK:
            f("SetBattleDeck", deck);
            break;
        // Other actions are complete with their type and, where FindSwitchKey knows one, their
        // flag.
        default:
            break;
    }
}

void LibTutorialStep::Fields(JsonFields& f) {
    f("StepId", stepId).Required("Actions", actions)("CompletionTrigger", completionTrigger);
    f.OmitEmpty("StepConditions", stepConditions)("RollbackTrigger", rollbackTrigger);
    // The id of the step to go back to has a use only with a trigger, so the trigger must be
    // handled first.
    if (rollbackTrigger) f("RollbackStepId", rollbackStepId);
}

void LibTutorialSection::Fields(JsonFields& f) {
    f("Id", id)("Steps", steps).Required("StartTrigger", startTrigger);
    // Both triggers are optional, while startTrigger is a plain member that each section has.
    f("ResetTrigger", resetTrigger)("AbortTrigger", abortTrigger);
}

void LibTutorialData::Fields(JsonFields& f) { f("Sections", sections_); }

}  // namespace Qarn::GameConfigs
