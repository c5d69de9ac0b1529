/*
 * Times creating and filling the board of the clan quests, with one frame. The quests of thirty
 * players are made once and shared by all views, and the template is loaded before the loop. Each
 * iteration creates a view, then destroys it with the timer paused.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "clans/ClanQuestsManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "screens/clanquests/board/ClanQuestsBoardView.h"
#include "support/NewPlayer.h"

namespace Qarn {
namespace {

// A clan of thirty has completed the first row. With the first frame. Should take less than 8 ms.
void OpenClanBoard(benchmark::State& state) {
    constexpr float Frame = 1 / 60.0f;
    constexpr ClanQuestsAddress Address{1, 1, 1};
    Engine::App app;
    StartAsNewPlayer(app);
    const auto board = GameManager::Instance()->ClanQuestsManager()->SetupData().GetBoardByAddress(Address);
    auto quests = std::make_shared<ClanQuests>();
    quests->address = Address;
    for (int i = 0; i < 30; ++i) {
        const std::string name = std::to_string(i);
        quests->players.push_back({name, name, ClanQuestsAvatarSetup("1 1 helmet 30100 0 1 1 0"), {}, i == 0});
        board->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
            // With a total of 200, each player adds 10 in the first row, together 300, which is
            // more than enough. In the other rows each adds 5, together 150, so those stay
            // incomplete.
            quests->players.back().board.GetOrCreateSlot(row, index) = slot.quest->total / (row == 0 ? 20 : 40);
        });
    }
    const Engine::Template prefab = Engine::Template::Require("screens/ClanQuests/Board");
    for (auto _ : state) {
        auto& view = Instantiate(prefab).Require<ClanQuestsBoardView>();
        view.Init(quests);
        app.Step(Frame);
        state.PauseTiming();
        DestroyNow(view.Object());
        app.Step(Frame);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenClanBoard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
