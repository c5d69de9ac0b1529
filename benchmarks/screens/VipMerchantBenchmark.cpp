/*
 * Measures how long the merchant screen, the VIP screen and the VIP level-up popup take to appear,
 * each with its first frame. Each benchmark builds a VipPlayer, whose App then steps the frames.
 * What was opened is closed again while the timer is paused, so that the next iteration starts
 * without it.
 */
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "save/PlayerSaveData.h"
#include "screens/MenuGameStateController.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "support/Await.h"
#include "ui/vip/VipLevelUpPopup.h"

namespace Qarn {
namespace {

constexpr float Frame = 1 / 60.0f;

// A player with the fifth VIP level.
class VipPlayer {
public:
    VipPlayer() {
        Engine::Screen::Set(2400, 1080);
        // The scene comes before GameManager::Instance() is used, and the player before the VIP
        // points, which go into the loaded save.
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->LoadPlayer());
        GameManager::PlayerSave()->GetVipSaveData().SetVipPointsCompensation(VipManager::GetVipPointsOfLevel(5));
    }

    Engine::App app;
};

// With the first frame. Should take less than 8 ms.
void OpenScreen(benchmark::State& state, const char* path) {
    VipPlayer player;
    auto& screen = Instantiate(Engine::Template::Require(path)).Require<MenuGameStateController>();
    for (auto _ : state) {
        screen.ShowMenu();
        player.app.Step(Frame);
        state.PauseTiming();
        // Hiding gets a frame of its own, so that work it leaves to the next step isn't counted
        // with the next opening.
        screen.HideMenu();
        player.app.Step(Frame);
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(OpenScreen, Merchant, "screens/Merchant/Merchant")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, Vip, "screens/VIP/VIP")->Unit(benchmark::kMillisecond);

// The same.
void OpenVipLevelUp(benchmark::State& state) {
    VipPlayer player;
    for (auto _ : state) {
        VipLevelUpPopup& popup = OpenVipLevelUpPopup(2, 5);
        player.app.Step(Frame);
        state.PauseTiming();
        popup.CloseInstantly();
        player.app.Step(Frame);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenVipLevelUp)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
