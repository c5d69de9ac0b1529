#include <atomic>

#include "engine/base/Random.h"
#include "support/EarnedRewards.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// What the games tell the test, in memory that all share.
struct Report {
    std::atomic<int> seconds = 0;
    std::atomic<int> expectedGems = 0, gems = -1, duplicates = -1;
};

// Plays in the lobby with rewards that wait: claims them, and moves to and fro at the same time.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}) { OpenAssault(); }

    void Earn(Report& report) {
        report.expectedGems = Save().GetCurrency(CurrencyType::Gems) + EarnAllRewards();
        Store();
    }

    // Ends when nothing is left to claim.
    void Play(Report& report) {
        Engine::Random random(static_cast<int>(getpid()));
        Manager().GoTo(GameStateId::Campaigns);
        PlayUntilIdle(report.seconds, [&] {
            if (random.Next(40) == 0) Manager().GoTo(random.Next(2) ? GameStateId::Campaigns : GameStateId::Cards);
            const auto* popup = Shown<RewardsPopup>();
            if (popup) Tap(popup->Object(), "Claim");
            return popup != nullptr;
        });
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.duplicates = static_cast<int>(Save().GetFuseEvolveCardSaveData().FindDuplicateCard().size());
    }

private:
    void TestBody() override {}
};

// The game is killed again and again while it hands over rewards, and opened again.
TEST(KilledPrompts, EachRewardIsGivenOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Earn(*report); }));
    const auto play = [&] { Game(folder.Path()).Play(*report); };
    EXPECT_GE(KillAndRunGameProcesses(play, report->seconds, 6, 6), 3);
    EXPECT_EQ(report->gems, report->expectedGems);
    EXPECT_EQ(report->duplicates, 0);
}

}  // namespace
}  // namespace Qarn
