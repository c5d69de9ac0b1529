/*
 * Asks the schedule for invasions and assaults at chosen moments and loads its JSON with the
 * game's own config classes, so that what is checked is what a player would see. All tests share a
 * setup with one invasion and one assault, which therefore have to come round again and again.
 */
#include "server/EventSchedule.h"

#include <gmock/gmock.h>

#include <set>

#include "config/LibEventScheduler.h"
#include "server/ServerSetup.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;

class EventScheduleTest : public testing::Test {
protected:
    EventScheduleTest() {
        setup_.invasions = {InvasionId::Slime};
        setup_.assaults = {AssaultId::Pibbin};
    }

    ServerSetup setup_;
};

// As the game reads them, for a year.
TEST_F(EventScheduleTest, AnInvasionOrAnAssaultAlwaysRuns) {
    std::set<AffinityDomain> affinities;
    DateTime now(2026, 1, 5, 0, 30, 0, Engine::DateKind::Utc);
    // As 7 and 24 have no common factor, 24 steps, which are 7 days, reach each hour of the day
    // once: 00:30, 07:30, 14:30, 21:30, 04:30 and so on.
    for (int hours = 0; hours < 365 * 24; hours += 7, now = now + TimeSpan::FromHours(7)) {
        SCOPED_TRACE(now.ToText());
        const Json invasions = EventSchedule::Invasions(setup_, now), assaults = EventSchedule::Assaults(setup_, now);
        GameConfigs::InvasionSchedule invasion;
        GameConfigs::AssaultSchedule assault;
        if (invasions.Has("CurrentInvasion")) invasion.Load(invasions["CurrentInvasion"]);
        if (assaults.Has("CurrentAssault")) assault.Load(assaults["CurrentAssault"]);
        // What isn't current stays as constructed and must count as invisible, so this fails both
        // when neither event runs and when the two overlap.
        EXPECT_NE(invasion.IsVisible(now), assault.IsVisible(now)) << "they take turns";
        if (assaults.Has("CurrentAssault")) {
            EXPECT_GT(assault.ClearanceDate(), now);
            EXPECT_GT(assault.ClearanceDate(), assault.EndDate()) << "there is time to forge cards";
            affinities.insert(assault.Affinity());
        }

        GameConfigs::AssaultSchedule next;
        next.Load(assaults["UpcomingAssault"]);
        EXPECT_GT(next.StartDate(), now);
        EXPECT_GT(next.StartDate(), assault.ClearanceDate()) << "shards of two assaults never mix";
        EXPECT_GT(next.Generation(), assault.Generation());
    }
    // The single assault must have come with three different affinities within the year.
    EXPECT_EQ(affinities.size(), 3u);
}

TEST_F(EventScheduleTest, ClocksBeforeTheFirstEventOnlyFindTheNext) {
    const DateTime past(1970, 1, 1, 0, 0, 0, Engine::DateKind::Utc);
    EXPECT_FALSE(EventSchedule::Invasions(setup_, past).Has("CurrentInvasion"));
    EXPECT_TRUE(EventSchedule::Invasions(setup_, past).Has("UpcomingInvasion"));
}

TEST_F(EventScheduleTest, TellsTheOwnerOfAServer) {
    const DateTime christmas(2026, 12, 24, 12, 0, 0, Engine::DateKind::Utc);
    // The 24th falls into the invasion that began on the 21st. The assault starts on the day it
    // ends, the 28th, and the next invasion on the day the assault ends, January 4th.
    EXPECT_EQ(EventSchedule::Describe(setup_, christmas),
              "Invasion Slime: from 2026-12-21 to 2026-12-28\n"
              "Invasion Slime: from 2027-01-04 to 2027-01-11\n"
              "Assault Pibbin, Cloud: from 2026-12-28 to 2027-01-04\n");
}

}  // namespace
}  // namespace Qarn
