#include "shell/GameManager.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/text/Label.h"
#include "framework/tasks/EngineMainScheduler.h"
#include "shell/input/EscManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/pooling/PoolingManager.h"
#include "shell/timing/DelayedExecutionManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

using namespace Engine;

// Tests of the managers in the scene "Bootstrap".
class GameManagerTest : public testing::Test {
protected:
    GameManagerTest() { Await(app_, Scenes::Load("Bootstrap")); }

    App app_;
};

TEST_F(GameManagerTest, WaitingForTheNetworkCoversTheScreenAndBlocksTheBackKey) {
    struct : Engine::WeakTarget, IEscProcessor {
        void HandleEscKey() override { ++presses; }
        int presses = 0;
    } screen;
    EscManager& escManager = *GameManager::Instance()->EscManager();
    escManager.PushProcessor(screen);
    WaitingForNetworkManager& manager = *GameManager::Instance()->WaitingForNetworkManager();
    const SceneObject& popups = UI::PopupManager::Instance()->GetPopupsHolder();

    manager.HideWaitingScreen();
    manager.ShowWaitingScreen();
    manager.ShowWaitingScreen();
    EXPECT_EQ(popups.Children().size(), 1u);
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 0);
    manager.HideWaitingScreen();
    app_.Step(0.01f);
    EXPECT_EQ(popups.Children().size(), 0u);
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 1);

    // The menu with the waiting screen is destroyed before the server answers.
    SceneObject& menu = SceneObject::Create("menu");
    UI::PopupManager::Instance()->SetPopupsHolder(menu);
    manager.ShowWaitingScreen();
    EXPECT_EQ(menu.Children().size(), 1u);
    DestroyNow(menu);
    manager.HideWaitingScreen();
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 2);
    EXPECT_EQ(&UI::PopupManager::Instance()->GetPopupsHolder(), &popups);
}

TEST_F(GameManagerTest, TasksAndPoolsExist) {
    EXPECT_TRUE(Brimwick::EngineMainScheduler::Instance());
    EXPECT_TRUE(PoolingManager::IsInstanceValid());
}

TEST_F(GameManagerTest, LabelsAreTranslatedFromTheStart) {
    auto& label = SceneObject::Create().Add<Label>();
    label.SetKey({"UI_YES"});
    EXPECT_EQ(label.Text(), "Yes");
}

TEST_F(GameManagerTest, CallsDelayedFunctionsOnce) {
    DelayedExecutionManager& manager = *GameManager::Instance()->DelayedExecutionManager();
    std::string calls;
    manager.ExecuteAfterSeconds([&] { calls += "later "; }, 0.25f);
    manager.ExecuteEndOfFrame([&] { calls += "now "; });
    app_.Step(0.1f);
    EXPECT_EQ(calls, "now ");
    app_.Step(0.1f);
    app_.Step(0.1f);
    app_.Step(0.3f);
    EXPECT_EQ(calls, "now later ");
}

}  // namespace
}  // namespace Qarn
