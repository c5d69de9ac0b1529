/*
 * Feeds a TaskTicker with time steps through UpdateTask and checks how often its callback runs,
 * with which dt, and what a callback may do to its own ticker.
 */
#include "framework/tasks/TaskTicker.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace Brimwick {
namespace {

TEST(TaskTicker, CatchesUpWithTheTime) {
    struct Case {
        float period;
        std::vector<float> steps;
        std::string ticks;  // one digit for each tick, a point after each update
    };
    // A period of zero or less ticks once per update with the whole step. With period 1, the first
    // 0.92 is near enough for a tick and borrows 0.08: of the sum 1.84 only 0.84 is left for the
    // second update, too little, and 2.76 leaves 1.76, one tick.
    for (const Case& test : {
             Case{0, {0.5f, 2}, "0.2."},
             Case{-1, {0.5f, 2}, "0.2."},
             Case{1, {0.92f, 0.92f, 0.92f}, "1..1."},
             Case{1, {3.5f, 0.3f, 0.2f}, "111..1."},
             Case{2, {1, 1, 1, 1}, ".2..2."},
         }) {
        std::string ticks;
        TaskTicker ticker([&](float dt) {
            ticks += std::to_string(static_cast<int>(dt));
            return false;
        });
        ticker.SetPeriod(test.period);
        for (float step : test.steps) {
            EXPECT_FALSE(ticker.UpdateTask({step}).IsDone());
            ticks += '.';
        }
        EXPECT_EQ(ticks, test.ticks);
    }
}

TEST(TaskTicker, MayEndOrChangeItsPeriodAtAnyTick) {
    int ticks = 0;
    TaskTicker ending([&](float) { return ++ticks == 2; });
    ending.SetPeriod(1);
    // Five seconds would hold five ticks, but the callback's true ends the task at the second.
    EXPECT_TRUE(ending.UpdateTask({5}).IsDone());
    EXPECT_EQ(ticks, 2);

    for (float period : {4.0f, 0.0f, -1.0f}) {
        ticks = 0;
        TaskTicker* self = nullptr;
        TaskTicker changing([&](float) {
            // Takes effect within the same update: after one tick 3.5 seconds are left, too few
            // for a period of 4, and a period of zero or less doesn't spend them on more ticks.
            self->SetPeriod(period);
            return ++ticks == 9;
        });
        self = &changing;
        changing.SetPeriod(1);
        EXPECT_FALSE(changing.UpdateTask({4.5f}).IsDone());
        EXPECT_EQ(ticks, 1);
    }
}

}  // namespace
}  // namespace Brimwick
