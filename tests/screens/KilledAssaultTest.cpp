/*
 * Plays an assault in game processes that are killed on the way, and checks that the stored
 * progress still adds up. Each process builds its Game on the same folder, so it goes on from what
 * the one before had stored. Begin prepares the save once, then Play runs in one process after
 * another. The results come back through a Report in shared memory, because a process takes its
 * own memory with it.
 */
#include <atomic>
#include <string>

#include "cards/ShardUtils.h"
#include "data/json/Json.h"
#include "map/WorldMapData.h"
#include "screens/assaults/AssaultGameStateController.h"
#include "support/EventGame.h"
#include "support/GameProcess.h"
#include "support/OpenAssault.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

constexpr std::int32_t Gems = 1000;

// What the games tell the test.
struct Report {
    // Handed both to the playing loop and to the code that kills the processes, so it is used on
    // both sides.
    std::atomic<int> seconds = 0;
    // Written in one process and read in another. Each Play sets them anew from the save, so the
    // values of the last complete run count.
    std::atomic<int> won = 0, stars = 0, shards = 0, score = 0, perStar = 0, plays = 0, gems = 0, reward = 0;
};

// It is the second day of the event, so that there is a play for the day before.
class Game final : EventGame {
public:
    explicit Game(const std::string& folder)
        : EventGame(folder, GameStateId::Assault, "Assault", BattleLocationType::Assault),
          assault_(OpenAssault({.daysBefore = 1})) {}

    void Begin() {
        Save().SetAvatarLevel(19);
        // Adds the difference, so the balance is exactly 1000 whatever a new save starts with. The
        // sum at the end of the test relies on it.
        Save().AddCurrency(CurrencyType::Gems, Gems - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddCurrency(CurrencyType::Energy, 5000, "Test");
        // The process ends after this, and the next one finds only what was stored.
        Store();
    }
    void Play(Report& report) {
        PlayUntilIdle(report.seconds, [this] {
            OpenAssault({.daysBefore = 1});  // a login asks the server again
            return Act();
        });
        const GameConfigs::LibAssaultGrade& grade = assault_.grades.At(AssaultGradeId::Easy);
        report.won = Save().GetPlayerTracker().Save()["TotalWon"].AsInt();
        report.plays = Today()->CountPlays(AssaultGradeId::Easy);
        report.stars = 0;
        // A reset begins another play with its own progress, so the stars of the day are the sum
        // over its plays.
        for (int play = 0; play < report.plays; ++play) {
            report.stars += Today()->GetGradeProgress(AssaultGradeId::Easy, play)->worldProgress.GetTotalStar();
        }
        report.shards = ShardUtils::GetShardCount(grade.rewardCard.rarity);
        report.score =
            Save().GetAssaultsProgress().GetCurrentAssaultProgress(assault_)->GetShardScore(grade.rewardCard.rarity);
        report.perStar = grade.shardsPerStar;
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.reward = grade.rewardPerfect.front().count;
    }

private:
    // Null until the assault has progress. The methods below pass that on as null, zero or false,
    // so the playing loop may ask at any time.
    AssaultDailyProgress* Today() const {
        AssaultProgress* progress = Save().GetAssaultsProgress().GetCurrentAssaultProgress(assault_);
        return progress ? progress->GetCurrentDailyAssaultProgress() : nullptr;
    }
    AssaultGradeProgress* Progress() const {
        return Today() ? Today()->GetCurrentGradeProgress(AssaultGradeId::Easy) : nullptr;
    }
    const WorldProgress* World() const override { return Progress() ? &Progress()->worldProgress : nullptr; }
    int Resets() const override { return Today() ? Today()->CountResets(AssaultGradeId::Easy) : 0; }
    bool HasEarnedReward() const override {
        return Save().GetAssaultsProgress().IsAssaultPerfected(assault_);  // no other grade is open
    }
    bool IsRewardClaimed() const override { return Progress() && Progress()->IsPerfectRewardClaimed(); }
    // Null while another screen is shown, for example right after a start.
    const Engine::SceneObject* FindGrade() const override {
        const auto* screen = Shown<AssaultGameStateController>();
        return screen ? screen->Object().FindPart("Easy") : nullptr;
    }

    const GameConfigs::LibAssault& assault_;
};

// The game is killed again and again on the way, and opened again.
TEST(KilledAssault, EachStarAndResetCountsOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    // Runs to its end without being killed, so that the later processes begin with a complete
    // save.
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Begin(); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path()).Play(*report); }, report->seconds, 6, 12), 3);
    EXPECT_GE(report->won, 6);
    EXPECT_EQ(report->plays, 2);
    // Six victories with three stars each.
    EXPECT_GE(report->stars, 18);
    // A star lost in a kill, or paid twice after it, would break this equation: shards are stored
    // apart from the stars they come from.
    EXPECT_EQ(report->shards, report->stars * report->perStar);
    EXPECT_EQ(report->score, report->shards);
    // The 50 gems are taken once and the reward is given once. Taken twice, they would leave 900
    // and the reward.
    EXPECT_EQ(report->gems, Gems - 50 + report->reward);
}

}  // namespace
}  // namespace Qarn
