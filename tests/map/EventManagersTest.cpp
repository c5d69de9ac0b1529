/*
 * Checks how invasions and assaults begin, end and follow each other as time passes. The fixture
 * supplies the game data, a test hands a schedule to the manager as the server would, and then
 * moves the clock with Wait and asks what is active. The waits add up, so each step depends on
 * those before it. Times of ending belong to the event itself.
 */
#include <gmock/gmock.h>

#include <string>

#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class EventManagersTest : public SaveTest {
protected:
    EventManagersTest() {
        Configure(Configuration::INVASIONS_DATA_FILE, R"({"Invasions": [{"Id": "Slime"}, {"Id": "Yeti"}]})");
        Configure(Configuration::ASSAULTS_DATA_FILE, R"({"ShardValues": {},
            "Assaults": [{"Id": "Pibbin", "Scheduler": {}, "Levels": {}, "WorldMaps": {}}]})");
    }

    // Declared before the two managers, because they are built from its data and members are
    // initialised in this order.
    const Configuration& configuration_ = *GameManager::Instance()->LibraryManager();
    InvasionManager invasions_{configuration_.InvasionsData()};
    AssaultManager assaults_{configuration_.AssaultsData()};
};

// The clock stands at noon on 1 May.
TEST_F(EventManagersTest, InvasionsFollowEachOther) {
    invasions_.SetSchedules(ParseJson(R"({
        "CurrentInvasion": {"InvasionId": "Slime", "Generation": 7, "StartDate": "2024-05-01T00:00:00Z",
                            "EndDate": "2024-05-02T12:00:00Z"},
        "UpcomingInvasion": {"InvasionId": "Yeti", "Generation": 8, "StartDate": "2024-05-03T12:00:00Z",
                             "EndDate": "2024-05-04T12:00:00Z"}})"));
    // From noon on 1 May this leads to noon on 2 May, the exact end of the first invasion, which
    // still counts as active. The next one starts at noon on 3 May, one day later.
    Wait(TimeSpan::FromDays(1));
    ASSERT_TRUE(invasions_.GetActiveInvasion()) << "at the very end";
    EXPECT_EQ(invasions_.GetActiveInvasion()->id, InvasionId::Slime);
    EXPECT_EQ(invasions_.GetTimeUntilInvasion(), TimeSpan::FromDays(1));

    Wait(TimeSpan::FromSeconds(1));
    // The order of these checks matters. The generation is still 7 after the end has passed;
    // asking for the active invasion drops the one that ended, and after that the generation is
    // -1.
    EXPECT_EQ(invasions_.GetCurrentGeneration(), 7);
    EXPECT_EQ(invasions_.GetActiveInvasion(), nullptr);
    EXPECT_EQ(invasions_.GetCurrentGeneration(), -1);
    EXPECT_EQ(invasions_.GetUpcomingInvasion()->id, InvasionId::Yeti);

    // Now it is one second past the start of the second invasion, so it is no longer upcoming but
    // active, with its own generation.
    Wait(TimeSpan::FromDays(1));
    EXPECT_EQ(invasions_.GetUpcomingInvasion(), nullptr);
    EXPECT_EQ(invasions_.GetActiveInvasion()->id, InvasionId::Yeti);
    EXPECT_EQ(invasions_.GetCurrentGeneration(), 8);

    Engine::CapturedLog log;
    // A schedule without a generation and dates is refused as a whole: the error is logged and
    // invasions are disabled, although one was active before.
    invasions_.SetSchedules(ParseJson(R"({"CurrentInvasion": {"InvasionId": "Yeti"}})"));
    EXPECT_FALSE(invasions_.IsInvasionEnabled());
    EXPECT_THAT(log.Take(), testing::StartsWith("Failed to parse Invasion Schedule data from server: "));
}

TEST_F(EventManagersTest, TheShopOfAnAssaultStaysOpenForAWhile) {
    assaults_.SetSchedules(ParseJson(R"({"UpcomingAssault": {"AssaultId": "Pibbin", "Generation": 3, "Affinity": "Moon",
        "StartDate": "2024-05-02T00:00:00Z", "EndDate": "2024-05-04T00:00:00Z",
        "ClearanceDate": "2024-05-06T00:00:00Z"}})"));
    struct Case {
        double day;  // of May
        bool isActive, isShopOpen;
        std::int32_t generation;
    };
    // Days are counted with their fraction, so 1.5 is noon on 1 May, where the clock stands, and 4
    // is midnight at the start of 4 May. The assault lasts from 2 to 4 and its shop until 6, and
    // both ends are inclusive. From 4 to 6 just the shop is open, but the generation and the
    // affinity are still those of the assault.
    double today = 1.5;
    for (const auto& [day, isActive, isShopOpen, generation] : {Case{1.6, false, false, -1},
                                                                {2.5, true, true, 3},
                                                                {4, true, true, 3},
                                                                {5, false, true, 3},
                                                                {6, false, true, 3},
                                                                {6.5, false, false, -1}}) {
        // Wait takes a span and not a date, so the difference to the previous case is passed.
        Wait(TimeSpan::FromDays(day - today));
        today = day;
        assaults_.GetUpcomingAssault();
        EXPECT_EQ(assaults_.GetActiveAssault() != nullptr, isActive) << day;
        EXPECT_EQ(assaults_.GetActiveShardShop() != nullptr, isShopOpen) << day;
        EXPECT_EQ(assaults_.GetCurrentEventGeneration(), generation) << day;
        EXPECT_EQ(assaults_.GetCurrentAffinity() == AffinityDomain::Moon, isShopOpen) << day;
    }
    EXPECT_FALSE(assaults_.IsAssaultEnabled());
}

}  // namespace
}  // namespace Qarn
