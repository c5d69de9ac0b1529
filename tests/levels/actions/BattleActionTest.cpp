/*
 * Parses action rows into a level and checks their common fields, the listing of scoutable enemies
 * and the copy made for a battle. A small action kind defined here is created by its keyword, so
 * that its own fields can be checked, too.
 */
#include "levels/actions/BattleAction.h"

#include <gtest/gtest.h>

#include "combat/units/UnitType.h"
#include "engine/App.h"
#include "levels/LevelData.h"
#include "shell/FactoriesHub.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

// Sends as many units as the row says.
struct ActionSendForTest final : ActionKind<ActionSendForTest> {
    void Parse(RowReader& row) override {
        // The base has to take its six values first, or the count and the flag would be read from
        // the wrong words.
        BattleAction::Parse(row);
        count = row.Int();
        isScoutable = row.Int() != 0;
    }
    std::optional<Enemies> GetEnemies() const override { return Enemies{&type, count, isScoutable}; }
    void Execute(FightController&) override {}

    // The listing is asked by this address, so all actions of this kind must share one type
    // object.
    static inline const UnitType type;
    std::int32_t count = 0;
    bool isScoutable = false;
};
constexpr std::string_view KEYWORD = "send_for_test";
// Ties the keyword to the struct; without it, the rows below would fail like teleport.
const BattleActionPart<ActionSendForTest, KEYWORD> part;

TEST(BattleAction, BelongsToItsLevel) {
    const Engine::App app;
    Engine::CapturedLog log;
    LevelData level("level/first", LevelDifficulty::Normal);
    ParseRows(level,
              "action send_for_test -1 5 6 3 1.5 0.5 4 1\naction send_for_test 0 0 0 2 0 0 10 0\n"
              "action teleport 0 0 0 0 0 0");
    EXPECT_EQ(log.Take(), "Failed to create action for name \"teleport\"\n");
    ASSERT_EQ(level.Actions().size(), 2);
    const BattleAction& action = *level.Actions()[0];
    EXPECT_EQ(action.when, Constants::WaveIndex::WAVE_INIT);
    EXPECT_EQ(action.tag, 5);
    EXPECT_EQ(action.spawnTag, 6);
    EXPECT_TRUE(action.isOnCall);
    EXPECT_EQ(action.delay, 1.5f);
    EXPECT_FALSE(level.Actions()[1]->isOnCall);
    EXPECT_EQ(level.GetEnemyListing().At(&ActionSendForTest::type), 4);  // the others can't be scouted

    // The clone must own its actions: a tag set to 7 in the battle stays 6 in the level.
    const auto battle = level.FightClone();
    battle->Actions()[0]->spawnTag = 7;
    EXPECT_EQ(action.spawnTag, 6);
}

}  // namespace
}  // namespace Qarn
