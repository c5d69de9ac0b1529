#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "inbox/InboxManager.h"
#include "save/PlayerSaveData.h"
#include "screens/inbox/InboxPopup.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

// A player in the lobby whose inbox is full. Every message has two gifts.
class FullInbox {
public:
    FullInbox() {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->LoadPlayer());
        GameManager::Instance()->ChangeGameState(GameStateId::Dashboard);
        for (int frame = 0; frame < 100; ++frame) app.Step(0.016f);
        Fill();
    }
    void Fill() {
        while (GameManager::PlayerSave()->GetInboxSaveData().InboxMessages().Size() < InboxManager::MESSAGE_LIMIT) {
            InboxManager::AddMessage(InboxMessageType::AdminCommand,
                                     {{RewardItemType::GEMS, 1, {}}, {RewardItemType::GOLD, 1, {}}});
        }
    }

    Engine::App app;
};

// With the frame that shows it. Should take less than 10 ms.
void OpenInbox(benchmark::State& state) {
    FullInbox player;
    for (auto _ : state) {
        auto& popup = UI::OpenPopup("InboxPopup");
        player.app.Step(0.016f);
        state.PauseTiming();
        popup.CloseInstantly();
        player.app.Step(0.016f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenInbox)->Unit(benchmark::kMillisecond);

// A frame of the open inbox after the first one, which may still add rows. Should take less than 10 ms.
void AddRowsToOpenInbox(benchmark::State& state) {
    FullInbox player;
    for (auto _ : state) {
        state.PauseTiming();
        auto& popup = UI::OpenPopup("InboxPopup");
        player.app.Step(0.016f);
        state.ResumeTiming();
        player.app.Step(0.016f);
        state.PauseTiming();
        popup.CloseInstantly();
        player.app.Step(0.016f);
        state.ResumeTiming();
    }
}
BENCHMARK(AddRowsToOpenInbox)->Unit(benchmark::kMillisecond);

// In the open inbox, with the popup that shows the gifts. Should take less than 3 ms.
void ClaimGift(benchmark::State& state) {
    FullInbox player;
    UI::OpenPopup("InboxPopup");
    for (int frame = 0; frame < 60; ++frame) player.app.Step(0.016f);
    for (auto _ : state) {
        const std::vector<std::string> id = {InboxManager::ClaimableMessages().front()};
        ClaimMessages(id);
        state.PauseTiming();
        Engine::Scenes::FindComponent<GainedLootPopup>()->CloseInstantly();
        player.Fill();
        for (int frame = 0; frame < 3; ++frame) player.app.Step(0.016f);
        state.ResumeTiming();
    }
}
BENCHMARK(ClaimGift)->Unit(benchmark::kMillisecond);

// What the game does every second. Should take less than 0.05 ms.
void CheckInbox(benchmark::State& state) {
    const FullInbox player;
    for (auto _ : state) {
        VipManager::CheckVipDailyGift();
        InboxManager::CheckMessages();
    }
}
BENCHMARK(CheckInbox)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
