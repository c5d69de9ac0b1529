/*
 * Checks when a kind of chest is available: by avatar level for the timed and golden ones, by the
 * running invasion for the others. The fixture configures the level requirements and builds the
 * invasion manager, which StartInvasion later gives a schedule. The level test changes the save
 * document only, while the invasion test replaces the configuration and the schedule for each
 * invasion.
 */
#include "cards/chests/ChestsUtils.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "map/InvasionManager.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum ChestAvailabilityType;

class ChestsUtilsTest : public SaveTest {
protected:
    ChestsUtilsTest() {
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Requirements": {"TimedChestRequiredAvatarLevel": 2,
            "FourHourChestRequiredAvatarLevel": 3, "GoldChestRequiredAvatarLevel": 4}})");
        GameManager& game = *GameManager::Instance();
        game.InvasionManager.Build(game.LibraryManager()->InvasionsData());
    }

    // The same name goes into the configuration and the schedule, and the configuration comes
    // first so that the schedule refers to an invasion that is known.
    static void StartInvasion(std::string_view name) {
        Configure(Configuration::INVASIONS_DATA_FILE, fmt::format(R"({{"Invasions": [{{"Id": "{}"}}]}})", name));
        GameManager::Instance()->InvasionManager()->SetSchedules(
            Json::Object("CurrentInvasion",
                         Json::Object("InvasionId", name, "Generation", 1, "StartDate", "2024-05-01T00:00:00Z",
                                      "EndDate", "2024-05-03T00:00:00Z", "ClearanceDate", "2024-05-04T00:00:00Z")));
    }
};

TEST_F(ChestsUtilsTest, SomeChestsNeedAnAvatarLevel) {
    // Each type is tried one level below its requirement and right at it: TIMED is closed at 1 and
    // open at 2. ALWAYS is open even at -1, and NEVER stays closed at 99.
    for (const auto& [type, level] : {std::pair{ALWAYS, 0}, {TIMED, 2}, {FOUR_HOURS, 3}, {GOLD, 4}, {NEVER, 99}}) {
        Document().SetAvatarLevel(level - 1);
        EXPECT_EQ(ChestsUtils::IsAvailable(type), type == ALWAYS) << Engine::Enum::Name(type);
        Document().SetAvatarLevel(level);
        EXPECT_EQ(ChestsUtils::IsAvailable(type), type != NEVER) << Engine::Enum::Name(type);
        EXPECT_FALSE(ChestsUtils::IsCurrentInvasionChest(type));
    }
}

TEST_F(ChestsUtilsTest, EachInvasionHasItsChest) {
    Engine::CapturedLog log;
    // No invasion has been started at this point.
    EXPECT_FALSE(ChestsUtils::IsAvailable(INVASION_SLIME));
    for (const InvasionId invasion : Engine::Enum::Values<InvasionId>()) {
        StartInvasion(Engine::Enum::Name(invasion));
        const auto isCurrent = [](ChestAvailabilityType type) { return ChestsUtils::IsCurrentInvasionChest(type); };
        // Exactly one type must match, so a new InvasionId without a chest type of its own fails
        // here, as does one that shares a type with another.
        EXPECT_EQ(std::ranges::count_if(Engine::Enum::Values<ChestAvailabilityType>(), isCurrent), 1)
            << Engine::Enum::Name(invasion);
    }
    // Started again because the loop may have ended with a different invasion.
    StartInvasion("Carnival");
    EXPECT_TRUE(ChestsUtils::IsAvailable(INVASION_CARNIVAL));
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Qarn
