#include <fmt/format.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <string>

#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "map/ScavengeManager.h"
#include "screens/cards/CardsGameStateController.h"
#include "screens/scavenge/ScavengeDetailPopup.h"
#include "screens/scavenge/ScavengeGameStateController.h"
#include "shop/VipManager.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// Lacks wood for the archers, looks for it, and searches until nothing more can be had today. Each button is tapped
// twice.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    void Earn() {
        Save().SetAvatarLevel(2);
        VipManager::AddCompensationPoints(10);
        Save().AddCurrency(CurrencyType::Energy, 500, "Test");  // more than the player gets by waiting
        Save().SubtractMaterial(MaterialId::WOOD_1, Save().GetMaterial(MaterialId::WOOD_1));
        auto& world = Save().GetCampaignModeProgress().GetOrCreateCampaignProgress("meadow_normal").worldProgress;
        for (const std::int32_t node : {4, 8}) {
            world.GetOrCreateMapNodeProgress(node).SetStarsEarned(1);
            world.AddCompletedMilestone(node);  // its reward is left to chance
        }
        Store();
    }

    // Ends when nothing is left, and writes down what the player has.
    void Play(std::atomic<int>& seconds) {
        PlayUntilIdle(seconds, [this] { return Act(); });
        std::string result;
        for (const CurrencyType currency : {CurrencyType::Energy, CurrencyType::Gold, CurrencyType::Gems}) {
            result += fmt::format("{} {} ", Engine::Enum::Name(currency), Save().GetCurrency(currency));
        }
        for (const MaterialId material : Engine::Enum::Values<MaterialId>()) {
            if (Save().GetMaterial(material) == 0) continue;
            result += fmt::format("{} {} ", Engine::Enum::Name(material), Save().GetMaterial(material));
        }
        std::ofstream(folder_ + "/result") << result;
    }

private:
    // Returns false if there is nothing to do now.
    bool Act() {
        const GameStateId screen = Manager().CurrentGameState().StateId();
        if (screen != GameStateId::Cards && screen != GameStateId::Scavenge) {
            Manager().GoTo(GameStateId::Cards);
            return true;
        }
        if (screen == GameStateId::Cards) return FindWood();
        const auto* places = Shown<ScavengeGameStateController>();
        if (!places || !places->Object().IsActive()) return true;
        if (const auto* loot = places->Object().GetInChildren<RewardsPopup>()) {
            Tap(loot->Object(), "Claim");
            return true;
        }
        if (auto* popup = places->Object().GetInChildren<ScavengeDetailPopup>()) {
            if (!popup->Part("Vip").IsActive()) {
                Tap(popup->Object(), popup->Part("Reset").IsActive() ? "Reset" : "Scavenge", 2);
            } else if (popup->IsOpen()) {
                popup->Close();
            }
            return true;
        }
        for (const ScavengeItemView* place : places->Object().GetAllInChildren<ScavengeItemView>()) {
            const ScavengeState state = ScavengeManager::GetState(place->GetLibScavengeLevel());
            if (state != ScavengeState::Open && state != ScavengeState::Resettable) continue;
            place->Object().Require<Engine::Button>().Tap();
            return true;
        }
        return false;
    }
    static bool FindWood() {
        if (Save().GetMaterial(MaterialId::WOOD_1) >= 30) {  // the card no longer leads to where there is more
            Manager().GoTo(GameStateId::Scavenge);
            return true;
        }
        const auto* cards = Shown<CardsGameStateController>();
        if (!cards || !cards->Object().IsActive()) return true;
        const auto* popup = cards->Object().GetInChildren<CardUpgradePopup>();
        popup ? Tap(popup->Object(), "Cost/Materials/MaterialCost/Find", 2)
              : Tap(cards->Object(), "TOWER_ARCHER_COMMON");
        return true;
    }
    void TestBody() override {}

    const std::string folder_;
};

// A player who is killed again and again ends with the same as another one who isn't.
TEST(KilledScavenging, EnergyGemsAndLootAddUp) {
    const SharedMemory<std::atomic<int>> seconds;
    const Engine::TemporaryFolder killed, other;
    ASSERT_TRUE(RunGameProcess([&] { Game(killed.Path()).Earn(); }));
    // The same player, who has the same luck.
    std::filesystem::copy(killed.Path(), other.Path(),
                          std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    ASSERT_TRUE(RunGameProcess([&] { Game(other.Path()).Play(*seconds); }));
    const auto play = [&] { Game(killed.Path()).Play(*seconds); };
    EXPECT_GE(KillAndRunGameProcesses(play, *seconds, 6, 5), 3);
    EXPECT_NE(other.Read("result"), "");
    EXPECT_EQ(killed.Read("result"), other.Read("result"));
}

}  // namespace
}  // namespace Qarn
