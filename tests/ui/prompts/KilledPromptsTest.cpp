#include <atomic>

#include "audio/AudioManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/AccountManager.h"
#include "screens/GameStateManager.h"
#include "support/Await.h"
#include "support/EarnedRewards.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// What the games tell the test, in memory that all share.
struct Report {
    std::atomic<int> popups = 0;  // that were opened
    std::atomic<int> expectedGems = 0, gems = -1, duplicates = -1;
};

// Plays in the lobby with rewards that wait: claims them, and moves to and fro at the same time.
class Game {
public:
    explicit Game(const std::string& folder) : app_({.playerFolder = folder}) {
        Engine::Screen::Set(2048, 1536);
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        GameManager& game = *GameManager::Instance();
        game.AudioManager()->ToggleMusic(false);
        game.AudioManager()->ToggleSfx(false);
        Engine::Await(app_, game.LoadPlayer());
        game.GameStateManager()->AddState(std::make_unique<GameState>(GameStateId::Cards));
        OpenAssault();
    }

    void Earn(Report& report) {
        report.expectedGems = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gems) + EarnAllRewards();
        GameManager::Instance()->AccountManager()->StorePlayerSave();
        // The server answers on another thread.
        for (int i = 0; i < 200; ++i) {
            usleep(10'000);
            app_.Step(0.01f);
        }
    }

    // Ends when nothing is left to claim.
    void Play(Report& report) {
        Engine::Random random(static_cast<int>(getpid()));
        GameManager::Instance()->ChangeGameState(GameStateId::Campaigns);
        int idle = 0;
        const RewardsPopup* last = nullptr;
        while (idle < 40) {
            app_.Step(0.05f);
            const auto* popup = Engine::Scenes::FindComponent<RewardsPopup>();
            idle = popup ? 0 : idle + 1;
            if (popup && popup != last) ++report.popups;
            last = popup;
            if (popup) Brimwick::Extensions::RequireBelow(popup->Object(), "Claim").Require<Engine::Button>().Tap();
            if (random.Next(40) == 0) {
                GameManager::Instance()->ChangeGameState(random.Next(2) ? GameStateId::Campaigns : GameStateId::Cards);
            }
        }
        report.gems = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gems);
        report.duplicates =
            static_cast<int>(GameManager::PlayerSave()->GetFuseEvolveCardSaveData().FindDuplicateCard().size());
    }

private:
    Engine::App app_;
};

// The game is killed again and again while it hands over rewards, and opened again.
TEST(KilledPrompts, EachRewardIsGivenOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Earn(*report); }));
    const auto play = [&] { Game(folder.Path()).Play(*report); };
    EXPECT_GE(KillAndRunGameProcesses(play, report->popups, 6, 2), 1);
    EXPECT_GE(report->popups, 6);
    EXPECT_EQ(report->gems, report->expectedGems);
    EXPECT_EQ(report->duplicates, 0);
}

}  // namespace
}  // namespace Qarn
