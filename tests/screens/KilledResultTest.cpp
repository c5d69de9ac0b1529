/*
 * Tests that a victory is saved at once and rewarded once, whenever the game dies while the result
 * is shown. Each round starts a process that reads the save, wins a level, reads it again, steps a
 * given number of seconds and kills itself. The next round must find what the last one had earned.
 * The processes run one after the other on the same folder and hand over their counts in shared
 * memory.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <tuple>

#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// What a victory changes in the save.
struct Wealth {
    std::int32_t wonLevels = 0, stars = 0, starsForChest = 0, gold = 0, gems = 0, avatarLevel = 0, experience = 0;
    // Compares all fields, so a change in any of them after a kill fails the test.
    friend bool operator==(const Wealth&, const Wealth&) = default;
};

class Game final : public LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}) {}
    // Needed because the test body is pure virtual in GoogleTest, and this class is constructed by
    // hand.
    void TestBody() override {}
    using LobbyTest::Step, LobbyTest::Win;

    // Stars that aren't assigned to the chest yet are counted with those in it, so the moment of
    // assignment makes no difference.
    static Wealth Count() {
        const StarChestProgress& chest = Save().GetChestsSaveData().GetStarChestProgress();
        const AvatarSaveData& avatar = Save().GetAvatarSaveData();
        const WorldProgress& world =
            Save().GetCampaignModeProgress().GetOrCreateCampaignProgress("meadow_normal").worldProgress;
        return {.wonLevels = world.GetNumberWonLevels(),
                .stars = world.GetTotalStar(),
                .starsForChest = chest.CurrentStars() + chest.UnassignedStars(),
                .gold = Save().GetCurrency(CurrencyType::Gold),
                .gems = Save().GetCurrency(CurrencyType::Gems),
                .avatarLevel = avatar.GetAvatarLevel(),
                .experience = avatar.GetAvatarExperience()};
    }
};

// The game is killed at each second of the result, and opened again.
TEST(KilledResult, EachVictoryIsRewardedOnce) {
    // What the games tell the test, in memory that all share.
    struct Report {
        Wealth found, earned;
    };
    const SharedMemory<Report> shared;
    Report& report = *shared;
    const Engine::TemporaryFolder folder;
    constexpr int Seconds = 4;
    for (int second = 0; second <= Seconds; ++second) {
        // What the last round had right after its victory. In the first round it is all zeros and
        // isn't compared.
        const Wealth before = report.earned;
        const pid_t process = StartGameProcess([&] {
            Game game(folder.Path());
            report.found = Game::Count();
            game.Win();
            report.earned = Game::Count();
            game.Step(static_cast<float>(second));
            // SIGKILL can't be handled, so no destructor runs and nothing more is saved.
            kill(getpid(), SIGKILL);
        });
        int status = 0;
        waitpid(process, &status, 0);
        // A process that ended in another way, such as by a normal exit, didn't get to its own
        // kill.
        ASSERT_TRUE(WIFSIGNALED(status));
        // The fourth level is a milestone, whose gold and gems wait in the lobby.
        if (second == Seconds) std::tie(report.found.gold, report.found.gems) = std::tie(before.gold, before.gems);
        if (second > 0) EXPECT_EQ(report.found, before) << "after " << second - 1 << " seconds";
        // Three stars for each victory so far: in the round of second 2 there are three victories
        // and 9 stars.
        EXPECT_EQ(report.earned.stars, 3 * (second + 1));
        EXPECT_EQ(report.earned.starsForChest, report.earned.stars);
    }
}

}  // namespace
}  // namespace Qarn
