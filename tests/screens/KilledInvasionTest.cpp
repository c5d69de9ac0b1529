#include <atomic>
#include <utility>

#include "config/LibInvasionsData.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/invasions/InvasionGameStateController.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/RunningInvasion.h"
#include "support/TemporaryFolder.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/RewardsPopup.h"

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
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}) {}

    void Begin() {
        Save().SetAvatarLevel(60);  // new levels bring gems
        Save().AddCurrency(CurrencyType::Gems, FirstGems - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddCurrency(CurrencyType::Energy, FirstEnergy - Save().GetCurrency(CurrencyType::Energy), "Test");
        Store();
    }

    void Play(Report& report) {
        PlayUntilIdle(report.seconds, [this] { return Act(); });
        const Json tracker = Save().GetPlayerTracker().Save();
        report.won = tracker["TotalWon"].AsInt();
        report.played = tracker["TotalPlay"].AsInt();
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.energy = Save().GetCurrency(CurrencyType::Energy);
        report.hasMilestone = HasMilestone();
    }

private:
    static WorldProgress* World() {
        InvasionProgress* invasion = Save().GetInvasionsProgress().GetAllInvasionProgresses().Find(InvasionId::Slime);
        InvasionGradeProgress* grade = invasion ? invasion->GetGradeProgress(InvasionGradeId::Normal) : nullptr;
        return grade ? &grade->worldProgress : nullptr;
    }
    static bool HasMilestone() { return World() && World()->IsMilestoneCompleted(Milestone); }
    // Returns false if there is nothing to tap now.
    bool Act() {
        // Each login asks the server, which may have planned another event for today.
        if (GameManager::Instance()->InvasionManager()->GetCurrentGeneration() != Generation) RunInvasion(Generation);
        if (Tap<RewardsPopup>("Claim") || Tap<UI::YesNoPopup>("Yes") || Tap<BattleResultOverlay>("Leave")) return true;
        if (HasMilestone()) return false;
        if (auto* deck = Shown<BattleDeckController>()) {
            deck->AutoPick();
            deck->ToBattle();
            return true;
        }
        if (Manager().CurrentGameState().StateId() == GameStateId::Battle) return EndBattle();
        if (auto* level = Shown<LevelPreparationPopup>()) {
            if (level->IsOpen() && !std::exchange(hasChosenLevel_, true)) level->Play();
            return true;
        }
        const MapNodeProgress* last = World() ? World()->GetMapNodeProgress(Milestone) : nullptr;
        if (last && last->StarsEarned() > 0) return true;  // the lobby is about to hand over the reward
        hasChosenLevel_ = false;
        if (const auto* screen = Shown<InvasionGameStateController>(); screen && screen->Object().IsActive()) {
            const Engine::SceneObject* grade = screen->Object().FindPart("Normal");
            if (grade) LobbyTest::Tap(*grade, "Start", 3);
            return true;
        }
        if (Tap<DashboardGameStateController>("Invasion")) return true;
        const auto* map = Shown<WorldMapGameStateController>();
        const bool isOnMap = map && map->Object().IsActive();
        if (isOnMap && map->GetBattleLocation().Type() == BattleLocationType::Invasion) {
            Tap<WorldMapGameStateController>("NextBattle");
        } else if (Manager().CurrentGameState().StateId() != GameStateId::Dashboard) {
            Manager().Back();
        }
        return true;
    }
    static bool EndBattle() {
        if (!Shown<FightController>() || Fight().BattleEnded() || Shown<BattleResultOverlay>()) return true;
        Fight().WaveController().CallWaveButtonClicked();
        Fight().SetShouldEndBattleFlag();
        return true;
    }
    template <class Menu>
    static bool Tap(std::string_view name) {
        const Menu* menu = Shown<Menu>();
        return menu && menu->Object().IsActive() && LobbyTest::Tap(menu->Object(), name, 3);
    }
    void TestBody() override {}

    bool hasChosenLevel_ = false;  // the server is asked whether the invasion still runs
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
    EXPECT_EQ(report->gems, FirstGems + Milestone * ForThreeStars + ForTheMilestone);
    EXPECT_EQ(report->energy, FirstEnergy - 5 * report->played);
}

}  // namespace
}  // namespace Qarn
