#include <atomic>
#include <string>
#include <utility>

#include "data/json/Json.h"
#include "levels/locations/RaidBattleLocation.h"
#include "map/WorldMapData.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/raids/RaidGameStateController.h"
#include "screens/raids/RaidGradeItemView.h"
#include "shop/VipManager.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/OpenRaids.h"
#include "support/TemporaryFolder.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

constexpr std::int32_t Gems = 1000, Energy = 5000, LastBattle = 5;

// What the games tell the test.
struct Report {
    std::atomic<int> seconds = 0;
    std::atomic<int> firstGold = 0, firstChests = 0;
    std::atomic<int> won = 0, played = 0, resets = 0;
    std::atomic<int> gold = 0, goldOfVictory = 0, gems = 0, energy = 0, charms = 0, chests = 0;
    std::atomic<bool> hasOtherMap = false;
};

// Plays a raid to its end by touches, begins it anew, and wins the first battle of the other map.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), raid_(SetOpen("generic", true)) {}

    void Begin(Report& report) {
        Save().SetAvatarLevel(60);
        VipManager::AddCompensationPoints(300);
        Save().AddCurrency(CurrencyType::Gems, Gems - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddCurrency(CurrencyType::Energy, Energy - Save().GetCurrency(CurrencyType::Energy), "Test");
        report.firstGold = Save().GetCurrency(CurrencyType::Gold);
        report.firstChests = Save().GetChestsSaveData().GetChestCount(ChestId::STAR);
        Store();
    }

    void Play(Report& report) {
        PlayUntilIdle(report.seconds, [this] { return Act(); });
        const Json tracker = Save().GetPlayerTracker().Save();
        report.won = tracker["TotalWon"].AsInt();
        report.played = tracker["TotalPlay"].AsInt();
        report.resets = Progress()->ResetCount();
        report.gold = Save().GetCurrency(CurrencyType::Gold);
        report.goldOfVictory = raid_.grades.At(RaidGradeKey::Easy).levelRewardGold *
                               (100 + VipManager::CurrentVip().goldRewardBonus) / 100;
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.energy = Save().GetCurrency(CurrencyType::Energy);
        report.chests = Save().GetChestsSaveData().GetChestCount(ChestId::STAR);
        for (const MaterialId charm : {MaterialId::FAIRYDUST_1, MaterialId::FOURLEAFCLOVER_1, MaterialId::LUCKYDICE_1,
                                       MaterialId::RABBITFOOT_1, MaterialId::HORSESHOE_1}) {
            report.charms += Save().GetMaterial(charm);
        }
        const std::int32_t generation = Save().GetRaidsProgress().GetCurrentRaidProgress(raid_)->Generation();
        report.hasOtherMap = RaidBattleLocation(raid_, RaidGradeKey::Easy, generation, 1).WorldMapData() !=
                             RaidBattleLocation(raid_, RaidGradeKey::Easy, generation).WorldMapData();
    }

private:
    RaidGradeProgress* Progress() const {
        RaidProgress* raid = Save().GetRaidsProgress().GetCurrentRaidProgress(raid_);
        return raid ? raid->GetGradeProgress(RaidGradeKey::Easy) : nullptr;
    }
    // Returns false if there is nothing to tap now.
    bool Act() {
        const RaidGradeProgress* progress = Progress();
        const bool isDone = progress && progress->ResetCount() > 0 && progress->worldProgress.GetNumberWonLevels() > 0;
        if (Tap<RewardsPopup>("Claim") || Tap<UI::YesNoPopup>("Yes")) return true;
        if (Tap<BattleResultOverlay>("Leave")) return true;
        if (isDone) return false;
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
        if (progress && !progress->IsRewardClaimed() && HasStars(progress->worldProgress)) {
            return true;  // the lobby is about to hand over the reward
        }
        const auto* raids = Shown<RaidGameStateController>();
        const Engine::SceneObject* grade = raids ? raids->Object().FindPart("Easy") : nullptr;
        const char* button = progress && progress->IsRewardClaimed() ? "Reset" : "Start";
        if (grade && grade->IsActive() && LobbyTest::Tap(*grade, button, 3)) return true;
        hasChosenLevel_ = false;
        if (Tap<DashboardGameStateController>("Raids")) return true;
        const GameStateId screen = Manager().CurrentGameState().StateId();
        if (screen == GameStateId::Dashboard || screen == GameStateId::Raid) return true;
        if (screen == GameStateId::WorldMap) {
            const auto* map = Shown<WorldMapGameStateController>();
            if (!map || !map->Object().IsActive()) return true;
            const bool isRaid = map->GetBattleLocation().Type() == BattleLocationType::Raid;
            if (isRaid && progress && !progress->IsRewardClaimed() && Tap<WorldMapGameStateController>("NextBattle"))
                return true;
        }
        Manager().Back();
        return true;
    }
    static bool HasStars(const WorldProgress& world) {
        const MapNodeProgress* last = world.GetMapNodeProgress(LastBattle);
        return last && last->StarsEarned() > 0;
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

    const GameConfigs::LibRaid& raid_;
    bool hasChosenLevel_ = false;  // the server is asked whether the raid is still open
};

// The game is killed again and again on the way, and opened again.
TEST(KilledRaid, EachBattleChestAndResetCountsOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Begin(*report); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path()).Play(*report); }, report->seconds, 6, 12), 3);
    EXPECT_GE(report->won, 5);
    EXPECT_EQ(report->resets, 1);
    EXPECT_TRUE(report->hasOtherMap);
    EXPECT_EQ(report->gold, report->firstGold + report->won * report->goldOfVictory);
    EXPECT_EQ(report->gems, Gems - 50);
    EXPECT_EQ(report->energy, Energy - 5 * report->played);
    EXPECT_EQ(report->charms, 2 * report->won);
    EXPECT_EQ(report->chests, report->firstChests + 1);
}

}  // namespace
}  // namespace Qarn
