/*
 * Lets walkers of chosen kinds into a battle and counts the icons on the screen that introduce
 * them. What the player has met outlives a battle: it carries over from one StartRows to the next,
 * and a save can hold it from the start. Icons are looked up anew after a change, since a click or
 * a new arrival can take one away.
 */
#include "battle/hud/bestiary/NewEnemyIndicator.h"
#include "battle/hud/bestiary/QuickBestiaryPopup.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/BattleTest.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

class NewEnemyTest : public BattleTest {
protected:
    static std::vector<NewEnemyIndicator*> Indicators() { return Shown<NewEnemyIndicator>(); }
};

TEST_F(NewEnemyTest, EachKindIsExplainedOnce) {
    StartRows();
    Step();
    Walker(TypeOf("wolf/runner"));
    Walker(TypeOf("bee/worker"));
    Walker(TypeOf("wolf/runner"));
    UnitType secret = TypeOf("mino/grunt");
    secret.bestiaryIgnore = true;
    Walker(secret);
    // Four walkers make two icons: the second runner is a repeat, and the grunt's copied type is
    // marked to be ignored.
    ASSERT_EQ(Indicators().size(), 2);
    EXPECT_EQ(&Indicators()[0]->Type(), &TypeOf("wolf/runner"));

    Indicators()[0]->Object().GetInChildren<Engine::Button>()->Clicked();
    Step();
    EXPECT_TRUE(fight->BattlePaused());
    EXPECT_EQ(Indicators().size(), 1);
    auto* popup = UI::PopupManager::Instance()->GetPopupsHolder().GetInChildren<QuickBestiaryPopup>();
    ASSERT_TRUE(popup);
    Step(1);
    popup->Close();
    Step(1);
    EXPECT_FALSE(fight->BattlePaused());

    StartRows();
    Step();
    EXPECT_TRUE(Indicators().empty());
    Walker(TypeOf("bee/worker"));
    EXPECT_TRUE(Indicators().empty()) << "the player has seen it in the last battle";
}

TEST_F(NewEnemyTest, ThereIsOneRowOfThemWithTheLastAtItsEnd) {
    StartRows();
    Step();
    const char* kinds[] = {"wolf/runner",  "wolf/howler", "bee/worker", "bee/hornet",  "mino/grunt",
                           "mino/recruit", "mino/raider", "orc/pirate", "orc/poacher", "yeti/troll"};
    for (const char* kind : kinds) Walker(TypeOf(kind));
    Step();
    const auto heightOf = [](const NewEnemyIndicator* icon) { return icon->Object().Position().y; };
    const auto shown = Indicators();
    ASSERT_GT(shown.size(), 1);
    // Fewer icons than the ten kinds shows that the row is limited; equal heights at both ends
    // show that it hasn't wrapped.
    EXPECT_LT(shown.size(), std::size(kinds));
    EXPECT_EQ(heightOf(shown.front()), heightOf(shown.back()));
    EXPECT_EQ(&shown.back()->Type(), &TypeOf("yeti/troll"));

    shown.back()->Object().GetInChildren<Engine::Button>()->Clicked();
    Step(0.1f);
    EXPECT_EQ(Indicators().size(), shown.size()) << "there is room for an earlier one";
}

TEST_F(NewEnemyTest, TheSaveRemembersThem) {
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
    // This refers into the save set just above, so it must be taken after SetPlayerSave.
    BestiaryProgress& bestiary = GameManager::PlayerSave()->GetBestiaryProgress();
    bestiary.AddKnownEnemy("wolf/runner");
    StartRows();
    Step();
    Walker(TypeOf("wolf/runner"));
    EXPECT_TRUE(Indicators().empty());
    Walker(TypeOf("bee/worker"));
    EXPECT_EQ(Indicators().size(), 1);
    // The kind counts as known once its icon shows, without a click on it.
    EXPECT_TRUE(bestiary.IsEnemyKnown("bee/worker"));
}

}  // namespace
}  // namespace Qarn
