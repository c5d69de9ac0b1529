/*
 * Tests that battles, their costs and a milestone reward of an invasion are counted once, although
 * the game is killed on the way. A first process prepares a player with known gems and energy and
 * stores it. Later processes open the same folder and play on from whatever the save holds. The
 * overrides tell the EventGame base how far the player is, and the run that gets to the end writes
 * its totals into shared memory for the test to compare.
 */
#include <atomic>
#include <string>

#include "config/LibInvasionsData.h"
#include "screens/invasions/InvasionGameStateController.h"
#include "support/EventGame.h"
#include "support/GameProcess.h"
#include "support/RunningInvasion.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

constexpr std::int32_t Generation = 7, FirstGems = 1000, FirstEnergy = 5000, Milestone = 5;

// What the games tell the test.
struct Report {
    std::atomic<int> seconds = 0;
    std::atomic<int> won = 0, played = 0, gems = 0, energy = 0;
    std::atomic<bool> hasMilestone = false;
};

// Plays an invasion from the home screen to the reward of its first milestone, by touches.
class Game final : EventGame {
public:
    explicit Game(const std::string& folder)
        : EventGame(folder, GameStateId::Invasion, "Invasion", BattleLocationType::Invasion) {}

    void Begin() {
        Save().SetAvatarLevel(60);  // new levels bring gems
        // Adding the difference brings the balance to exactly FirstGems: 300 gems get 700 more,
        // and 1500 get -500.
        Save().AddCurrency(CurrencyType::Gems, FirstGems - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddCurrency(CurrencyType::Energy, FirstEnergy - Save().GetCurrency(CurrencyType::Energy), "Test");
        // The games that follow are other processes and know only what is in the folder.
        Store();
    }

    void Play(Report& report) {
        PlayUntilIdle(report.seconds, [this] {
            // Each login asks the server, which may have planned another event for today.
            if (GameManager::Instance()->InvasionManager()->GetCurrentGeneration() != Generation) {
                // The check stands inside the callback, so the invasion is put back before each
                // act and not just once at the start.
                RunInvasion(Generation);
            }
            return Act();
        });
        // The totals come from the save, so they include battles of earlier runs that were killed.
        const Json tracker = Save().GetPlayerTracker().Save();
        report.won = tracker["TotalWon"].AsInt();
        report.played = tracker["TotalPlay"].AsInt();
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.energy = Save().GetCurrency(CurrencyType::Energy);
        report.hasMilestone = IsDone();
    }

private:
    // Null as long as the save has no progress for this invasion or its grade.
    const WorldProgress* World() const override {
        InvasionProgress* invasion = Save().GetInvasionsProgress().GetAllInvasionProgresses().Find(InvasionId::Slime);
        InvasionGradeProgress* grade = invasion ? invasion->GetGradeProgress(InvasionGradeId::Normal) : nullptr;
        return grade ? &grade->worldProgress : nullptr;
    }
    bool IsDone() const override { return World() && World()->IsMilestoneCompleted(Milestone); }
    int Resets() const override { return 0; }
    // World() must not be null here, unlike in IsDone, which checks it first.
    bool HasEarnedReward() const override {
        const MapNodeProgress* last = World()->GetMapNodeProgress(Milestone);
        return last && last->StarsEarned() > 0;
    }
    // A completed milestone is also the sign that its reward was claimed, so both questions have
    // one answer.
    bool IsRewardClaimed() const override { return IsDone(); }
    const Engine::SceneObject* FindGrade() const override {
        const auto* screen = Shown<InvasionGameStateController>();
        return screen ? screen->Object().FindPart("Normal") : nullptr;
    }
};

// The game is killed again and again on the way, and opened again.
TEST(KilledInvasion, EachBattleAndMilestoneCountsOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Begin(); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path()).Play(*report); }, report->seconds, 5, 12), 3);
    EXPECT_TRUE(report->hasMilestone);
    EXPECT_GE(report->won, Milestone);
    constexpr int ForThreeStars = 3, ForTheMilestone = 10;
    // 1000 + 5 * 3 + 10 = 1025. A reward given twice after a kill would make it more.
    EXPECT_EQ(report->gems, FirstGems + Milestone * ForThreeStars + ForTheMilestone);
    // Energy is compared with battles played, not won: six played battles leave 5000 - 30 = 4970.
    EXPECT_EQ(report->energy, FirstEnergy - 5 * report->played);
}

}  // namespace
}  // namespace Qarn
