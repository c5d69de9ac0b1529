/*
 * Boots a whole game with or without a link and then compares the current screen id with the
 * expected one. StartWith brings the app to the first screen after Bootstrap, and Open hands later
 * links to the running game. The Shop state is added before the server flow starts, so that a link
 * has a registered screen to lead to. Tests that send several links depend on the screen the link
 * before left them on, so their order matters.
 */
#include "screens/startup/DeepLinkManager.h"

#include <gtest/gtest.h>

#include <string>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/services/AnalyticsStandIn.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/RunningInvasion.h"

namespace Qarn {
namespace {

// Stands for the shop, which opens for players who have a star.
class Screen final : public GameState {
    using GameState::GameState;
};

class DeepLinkManagerTest : public testing::Test {
protected:
    // The link is part of the app's options, so it is there before the first scene loads; Open is
    // for links that come later.
    void StartWith(const std::string& link, bool isBeginner = false) {
        app_.emplace(Engine::AppOptions{.link = link});
        Engine::Await(*app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(*app_, Game().ConfigurationLoaded());
        Screens().AddState(std::make_unique<Screen>(GameStateId::Shop));
        Game().SessionManager()->StartupServerFlow();
        // The save is null until enough frames have run, and OpenLobby dereferences it.
        Engine::StepWhile(*app_, [] { return !GameManager::PlayerSave(); });
        if (!isBeginner) OpenLobby();
        WaitWhileIn(GameStateId::Bootstrap);
    }
    static void OpenLobby() {
        GameManager::PlayerSave()
            ->GetCampaignModeProgress()
            .GetOrCreateCampaignProgress("meadow_normal")
            .worldProgress.GetOrCreateMapNodeProgress(3)
            .SetStarsEarned(1);
        GameManager::PlayerSave()->GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    }
    // Stops on whichever screen comes next, so the caller still has to check which one it is. The
    // 200 frames make 4 seconds of game time.
    void WaitWhileIn(GameStateId screen) {
        Engine::StepWhile(*app_, [screen] { return Current() == screen; });
        for (int i = 0; i < 200; ++i) app_->Step(0.02f);  // the loading screen fades
    }
    void Open(const std::string& link) {
        dynamic_cast<Engine::AttributionStandIn&>(Engine::Attribution::Instance()).OpenLink(link);
        app_->Step(0.02f);
    }
    static GameManager& Game() { return *GameManager::Instance(); }
    static GameStateManager& Screens() { return *Game().GameStateManager(); }
    static GameStateId Current() { return Screens().CurrentGameState().StateId(); }

    // Optional because the app can be built only once StartWith knows the link.
    std::optional<Engine::App> app_;
};

TEST_F(DeepLinkManagerTest, ALinkThatStartsTheGameWaitsForTheLobby) {
    StartWith("game://open?action=switch_menu&target=shop");
    EXPECT_EQ(Current(), GameStateId::Shop);
}

TEST_F(DeepLinkManagerTest, WhoStartsOnTheMapIsNotLedAwayMuchLater) {
    StartWith("game://open?action=switch_menu&target=shop", /*isBeginner=*/true);
    OpenLobby();
    GameManager::PlayerSave()->SetDirty();
    Game().Relogin();  // they sign in, for example
    // The relogin needs frames before it shows Reload. Without this wait, the next one would end
    // at once on the old screen.
    Engine::StepWhile(*app_, [] { return Current() != GameStateId::Reload; });
    WaitWhileIn(GameStateId::Reload);
    EXPECT_EQ(Current(), GameStateId::Dashboard);
}

TEST_F(DeepLinkManagerTest, LeadsToTheInvasionOnlyWhileItRuns) {
    const std::string link = "https://x/?action=switch_menu&target=Invasion";
    StartWith("");
    AnnounceInvasion(8);
    Open(link);
    // The same link is refused for an announced event and followed for a running one. The refusal
    // has to leave the Dashboard open, as the second try starts there.
    EXPECT_EQ(Current(), GameStateId::Dashboard);
    RunInvasion(7);
    Open(link);
    EXPECT_EQ(Current(), GameStateId::Invasion);
}

TEST_F(DeepLinkManagerTest, OnlyKnownLinksOpenScreens) {
    StartWith("");
    ASSERT_EQ(Current(), GameStateId::Dashboard);
    const std::string action = "https://x/?action=switch_menu&target=";
    for (const std::string& link :
         {std::string(), std::string("?"), std::string("%%%?%=%&&=&a"), std::string("https://x/?target=shop"),
          std::string("https://x/?action=Switch_Menu&target=shop"), action, action + "Battle", action + "3",
          action + "nowhere", action + "99999999999", action + "-1", action + "ClanQuests",
          action + "shop&target=shop&target=shop", action + std::string(5'000'000, 'x'), action + "%00\xff%E0%80"}) {
        Open(link);
        // Shortened because one of the links has five million characters.
        EXPECT_EQ(Current(), GameStateId::Dashboard) << link.substr(0, 80);
    }
    // %73 is an "s", so the target reads "shop", and the part from # on does not count.
    Open(action + "%73hop#there");
    EXPECT_EQ(Current(), GameStateId::Shop);
    Open(action + "Dashboard");
    EXPECT_EQ(Current(), GameStateId::Shop) << "links only work on the first screen";
    // Back on the Dashboard links work again, and "chests" leads to the shop as well.
    Game().Back();
    Open(action + "chests");
    EXPECT_EQ(Current(), GameStateId::Shop);
}

}  // namespace
}  // namespace Qarn
