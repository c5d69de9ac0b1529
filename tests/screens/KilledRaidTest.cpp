/*
 * Tests that a raid which is played to its end, reset and begun again gives each reward and takes
 * each cost once, although the game is killed on the way. Begin sets up a player with fixed gems
 * and energy and no materials, and records the gold and chests they start with. Play goes on from
 * the save in each new process and reports the totals when nothing is left to do. The test then
 * derives the expected amounts from the number of battles won and played, as that number may
 * differ from run to run.
 */
#include <atomic>
#include <initializer_list>
#include <string>

#include "data/json/Json.h"
#include "levels/locations/RaidBattleLocation.h"
#include "map/WorldMapData.h"
#include "screens/raids/RaidGameStateController.h"
#include "screens/raids/RaidGradeItemView.h"
#include "shop/VipManager.h"
#include "support/EventGame.h"
#include "support/GameProcess.h"
#include "support/OpenRaids.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

constexpr std::int32_t Gems = 1000, Energy = 5000, LastBattle = 5;

// What the games tell the test.
struct Report {
    std::atomic<int> seconds = 0;
    // Begin writes these and doesn't force them to a fixed amount, so the test compares against
    // them.
    std::atomic<int> firstGold = 0, firstChests = 0;
    std::atomic<int> won = 0, played = 0, resets = 0;
    std::atomic<int> gold = 0, goldOfVictory = 0, gems = 0, energy = 0, chests = 0;
    std::atomic<int> charms = 0, materials = 0, mapPieces = 0;
    std::atomic<bool> hasOtherMap = false;
};

// Plays a raid to its end by touches, begins it anew, and wins the first battle of the other map.
class Game final : EventGame {
public:
    // The raid is opened after the base class is constructed, and again in each process, before
    // anything is played.
    explicit Game(const std::string& folder)
        : EventGame(folder, GameStateId::Raid, "Raids", BattleLocationType::Raid), raid_(SetOpen("generic", true)) {}

    void Begin(Report& report) {
        // Empties all materials, so that what Play counts later was brought by the raid alone.
        for (const MaterialId material : Engine::Enum::Values<MaterialId>()) {
            Save().SubtractMaterial(material, Save().GetMaterial(material));
        }
        Save().SetAvatarLevel(60);
        VipManager::AddCompensationPoints(300);
        // Adds the difference to the present balance, which may be negative, so that exactly 1000
        // gems and 5000 energy remain.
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
        // Progress() is used without a check, so this relies on the raid having been started by
        // the time that Play is idle.
        report.resets = Progress()->ResetCount();
        report.gold = Save().GetCurrency(CurrencyType::Gold);
        // Integer arithmetic, multiplied first and then divided: 155 gold with a bonus of 10
        // percent is 17050 / 100 = 170, and the rest is dropped.
        report.goldOfVictory = raid_.grades.At(RaidGradeKey::Easy).levelRewardGold *
                               (100 + VipManager::CurrentVip().goldRewardBonus) / 100;
        report.gems = Save().GetCurrency(CurrencyType::Gems);
        report.energy = Save().GetCurrency(CurrencyType::Energy);
        report.chests = Save().GetChestsSaveData().GetChestCount(ChestId::STAR);
        using enum MaterialId;
        // Only the sum is reported, so it doesn't matter which of the kinds a battle brought.
        report.charms = Count({FAIRYDUST_1, FOURLEAFCLOVER_1, LUCKYDICE_1, RABBITFOOT_1, HORSESHOE_1});
        report.materials =
            Count({AMBER_1, AQUASTONE_1, CLAY_1, CORAL_1, FLUORITE_1, MAGMASTONE_1, MERCURY_1, OBSIDIAN_1, OIL_1});
        constexpr int PiecesForChest = 6;
        // A chest of this kind counts as six pieces, so seven pieces that became one chest and one
        // piece still add up to 7.
        report.mapPieces = Count({MAP_PIECE_GENERIC_1}) +
                           PiecesForChest * Save().GetChestsSaveData().GetChestCount(ChestId::MAP_PIECE_2_STAR);
        const std::int32_t generation = Save().GetRaidsProgress().GetCurrentRaidProgress(raid_)->Generation();
        // Builds the location with and without the extra 1 and compares their maps. The test needs
        // them to differ, or a reset wouldn't show another map.
        report.hasOtherMap = RaidBattleLocation(raid_, RaidGradeKey::Easy, generation, 1).WorldMapData() !=
                             RaidBattleLocation(raid_, RaidGradeKey::Easy, generation).WorldMapData();
    }

private:
    static int Count(std::initializer_list<MaterialId> materials) {
        int count = 0;
        for (const MaterialId material : materials) count += Save().GetMaterial(material);
        return count;
    }
    // Null until the save has progress for this raid and grade, which is why World and Resets
    // check it.
    RaidGradeProgress* Progress() const {
        RaidProgress* raid = Save().GetRaidsProgress().GetCurrentRaidProgress(raid_);
        return raid ? raid->GetGradeProgress(RaidGradeKey::Easy) : nullptr;
    }
    const WorldProgress* World() const override { return Progress() ? &Progress()->worldProgress : nullptr; }
    int Resets() const override { return Progress() ? Progress()->ResetCount() : 0; }
    // World() must not be null when this is called.
    bool HasEarnedReward() const override {
        const MapNodeProgress* last = World()->GetMapNodeProgress(LastBattle);
        return last && last->StarsEarned() > 0;
    }
    // The save has a flag of its own for this claim, apart from the stars of the last battle.
    bool IsRewardClaimed() const override { return Progress() && Progress()->IsRewardClaimed(); }
    const Engine::SceneObject* FindGrade() const override {
        const auto* raids = Shown<RaidGameStateController>();
        return raids ? raids->Object().FindPart("Easy") : nullptr;
    }

    const GameConfigs::LibRaid& raid_;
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
    // Each victory brings the same gold, so a battle that was rewarded twice, or not at all,
    // breaks the sum.
    EXPECT_EQ(report->gold, report->firstGold + report->won * report->goldOfVictory);
    EXPECT_EQ(report->gems, Gems - 50);
    // Battles that were begun but not won cost energy too: seven played leave 5000 - 35 = 4965.
    EXPECT_EQ(report->energy, Energy - 5 * report->played);
    // Six victories would bring 12 charms, 360 materials and 6 map pieces.
    EXPECT_EQ(report->charms, 2 * report->won);
    EXPECT_EQ(report->materials, 60 * report->won);
    EXPECT_EQ(report->mapPieces, report->won);
    // Exactly one chest more than at the start, although the raid is played on after its reset.
    EXPECT_EQ(report->chests, report->firstChests + 1);
}

}  // namespace
}  // namespace Qarn
