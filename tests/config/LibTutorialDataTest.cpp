/*
 * Loads one tutorial step from JSON, saves it again and compares the two texts, so that loading
 * and saving must agree on each field that the step uses.
 */
#include "config/LibTutorialData.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibTutorialData, IsSavedAsItWasLoaded) {
    // The texts are compared letter by letter. The step is therefore written without spaces
    // between its tokens, with the keys in the order in which Save writes them, and without the
    // fields that Save leaves out. A new field that is saved even where none was given would break
    // the test.
    const char* step =
        R"({"StepId":"all","Actions":[)"
        R"({"Type":"SHOW_NARRATOR","Dialogues":[{"TextKey":"HELLO","ArrowPoint":{"Type":"AVATAR","Offset":{"x":1,"y":2}},)"
        R"("ArrowRotation":90,"CallbackAction":{"Type":"CLOSE_CONTEXT"}}]},)"
        R"({"Type":"GAUNTLET_TAP","TapPoint":{"Type":"TOWER_SLOT","TowerSlotTag":3,"BackupOption":"List","BackupTagsList":[4]},"Rotation":45},)"
        R"({"Type":"GAUNTLET_PINCH","StartPoint1":{"Type":"LEVEL_MARKER","LevelMarkerTag":1},"EndPoint1":{"Type":"GRAPH_NODE","GraphNodeIndex":2},)"
        R"("Rotation1":3,"StartPoint2":{"Type":"MAP_NODE","MapNodeTag":4},"EndPoint2":{"Type":"BATTLE_DECK_SLOT"},"Rotation2":5},)"
        R"({"Type":"TOGGLE_BATTLE_TOUCH_RESTRICTED","RestrictTouch":true,"RestrictedPoint":{"Type":"UI_OBJECT","UiObjectId":"play"},"RestrictedRadius":50},)"
        R"({"Type":"TOGGLE_BATTLE_CARDS_LOCKED","LockCards":true,"CardIdent":{"BaseId":"TOWER_ARCHER","Rarity":"COMMON"}},)"
        R"({"Type":"SET_BATTLEDECK","SetBattleDeck":[{"CardId":"TOWER_ARCHER","Rarity":"COMMON"},{"CardId":"SPELL_FREEZE","Rarity":"RARE"}]},)"
        R"({"Type":"ADD_CARD","CardId":"SPELL_FREEZE","Rarity":"RARE"},{"Type":"GOTO_GAMESTATE","Gamestate":"Cards"}],)"
        R"("CompletionTrigger":{"Type":"BATTLE_CAMERA_PANNED","TriggerConditions":[{"Type":"HAS_ENOUGH_MANA","NegateCondition":true,"ManaAmount":50}],)"
        R"("PanDirection":"RIGHT"},"RollbackTrigger":{"Type":"SIMPLE_EVENT","EventName":"Back"},"RollbackStepId":"first"})";
    LibTutorialStep record;
    record.Load(ParseJson(step));
    EXPECT_EQ(PrintJson(record.Save()), step);
}

}  // namespace
}  // namespace Qarn::GameConfigs
