/*
 * Checks how experience turns into levels and energy, and how the monthly experience is fetched.
 * The first test runs one manager per case on a shared save document and records the events in a
 * string, so their order and content are compared at once. The second hands the manager a function
 * that creates promises, which the test then settles by hand to play the server's part.
 */
#include "cards/avatar/ExperienceManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <string>

#include "framework/events/Slot.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class ExperienceManagerTest : public SaveTest {};

TEST_F(ExperienceManagerTest, EachLevelTakesItsShareAndFillsTheEnergy) {
    Configure(Configuration::DEFAULT_PLAYER_SAVE_DATA_FILE, R"({"StartCurrencies": {"Energy": 20}})");
    std::string events;
    // Declared after the string, so it is destroyed before the text that its handlers write to.
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(AvatarLevelUpEvent::Name, [&](const auto& event) {
        const auto& levelUp = static_cast<const AvatarLevelUpEvent&>(event);
        events += fmt::format("level {} needs {}, ", levelUp.NewAvatarLevel(), levelUp.NewLevelUpThreshold());
    });
    slot.SubscribeOn(EnergyUpdatedEvent::Name, [&](const auto&) { events += "energy, "; });
    slot.SubscribeOn(ExperienceUpdatedEvent::Name, [&](const auto& event) {
        events += fmt::format("experience {}", static_cast<const ExperienceUpdatedEvent&>(event).NewValue());
    });

    struct Case {
        std::int32_t level, experience, added;
        bool notify;
        std::int32_t newLevel, newExperience, energy;
        const char* events;
    };
    // Each level-up subtracts the threshold of the level left behind: 3000 - 1300 - 1500 leaves
    // 200 at level 3. Reaching a threshold exactly is enough, as 1400 + 100 shows. Energy for
    // levels 2 and 3 is 21 + 22 = 43. Without notify, the energy is still added and level-ups are
    // still announced, but the energy and experience events are left out.
    for (const Case& c : {
             Case{0, 0, 1, false, 1, 0, 0, "level 1 needs 1300, "},
             {1, 0, 1299, true, 1, 1299, 0, "experience 1299"},
             {1, 0, 3000, false, 3, 200, 43, "level 2 needs 1500, level 3 needs 3000, "},
             {2, 1400, 100, true, 3, 0, 22, "level 3 needs 3000, energy, experience 0"},
             {25, 0, 36000 + 39999, false, 26, 39999, 45, "level 26 needs 40000, "},
         }) {
        SCOPED_TRACE(testing::Message() << "level " << c.level << ", " << c.added << " added");
        // Cleared before the setters run, so an event raised by them would fail the comparison,
        // too.
        events.clear();
        Document().SetAvatarLevel(c.level);
        Document().SetAvatarExperience(c.experience);
        // The document keeps its energy from case to case, so only the difference counts.
        const std::int32_t energy = Document().GetCurrency(CurrencyType::Energy);
        ExperienceManager manager({});
        manager.AddAvatarExperience(c.added, c.notify);
        EXPECT_EQ(manager.AvatarLevel(), c.newLevel);
        EXPECT_EQ(manager.AvatarExperience(), c.newExperience);
        EXPECT_EQ(Document().GetCurrency(CurrencyType::Energy) - energy, c.energy);
        EXPECT_EQ(events, c.events);
    }
}

TEST_F(ExperienceManagerTest, AsksForTheMonthOneAtATime) {
    std::vector<Engine::Promise<MonthlyXpTracker>> requests;
    // The manager gets a copy of the promise, since the lambda returns by value. Settling the
    // element in the vector reaches the manager through the state they share.
    ExperienceManager manager([&] { return requests.emplace_back(); });
    // -1 means that the value isn't known yet. The first call sends the request and the second one
    // finds it pending.
    EXPECT_EQ(manager.MonthlyXp(), -1);
    EXPECT_EQ(manager.MonthlyXp(), -1);
    ASSERT_EQ(requests.size(), 1u);
    requests[0].Reject(std::runtime_error("no connection"));
    // After a failure, it is the next call that asks again.
    EXPECT_EQ(manager.MonthlyXp(), -1);
    ASSERT_EQ(requests.size(), 2u);
    requests[1].Resolve(ParseJson(R"({"UserId": "ann", "XpGain": 500})"), "ann");
    EXPECT_EQ(manager.MonthlyXp(), 500);
    EXPECT_EQ(requests.size(), 2u);

    manager.UpdateMonthlyXp();
    // The old value remains while the new request is pending, and is dropped when that fails.
    EXPECT_EQ(manager.MonthlyXp(), 500);
    requests[2].Reject(std::runtime_error("no connection"));
    EXPECT_EQ(manager.MonthlyXp(), -1);
}

}  // namespace
}  // namespace Qarn
