/*
 * Measures the frame in which a long message opens, with letters that have been drawn before and
 * with new ones. Each iteration builds an App, opens a first message and draws ten frames, all
 * with the timer paused. Then it times a second message and a single frame. The first message
 * decides the case: it shows either the same text or letters that the text lacks.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "engine/App.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RendererGroup.h"
#include "engine/files/Assets.h"
#include "engine/templates/Template.h"
#include "engine/text/Font.h"
#include "engine/text/Language.h"
#include "engine/ui/Canvas.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn::UI {
namespace {

constexpr const char* English =
    "A fallen hero returns after a while. In a hurry? Tap the portrait and pay in gems. A necromancer raises enemies "
    "who fall nearby, each of them once. Build him where the road bends! Below half their health, ORCS fly into a rage "
    "and hit 4 times as hard: finish them quickly. Just joking; we like orcs. Every Xth visit of Kazimir costs 250 "
    "gold.";
constexpr const char* Chinese =
    "阵亡的英雄过一会儿就会回来。等不及了？点一下头像，用宝石付账即可。死灵法师会唤起倒在附近的敌人，每个敌人只有一次机"
    "会。把他建在"
    "道路转弯的地方！兽人的生命低于一半时会陷入狂怒，攻击力变成四倍，所以要尽快解决它们。史莱姆倒下后会分裂出更小的史莱"
    "姆，请早些动手。";

// 220 letters that are in neither text. Until the game has shown 200, it draws all new ones in the same frame.
std::string LettersOfFirstScreen() {
    std::string letters;
    for (int i = 0; i < 220; ++i) {
        // Builds three-byte UTF-8 sequences, 64 to each middle byte. Index 0 gives E7 80 80 and
        // index 219 gives E7 83 9B, since 219 is 3 * 64 + 27.
        letters += {'\xE7', static_cast<char>(0x80 + i / 64), static_cast<char>(0x80 + i % 64)};
    }
    return letters;
}

// A frame in which a message opens, without the graphics driver.
void ShowMessage(const std::string& text) {
    // Each message gets a canvas of its own, so the second popup is created from the template like
    // the first.
    Engine::SceneObject& canvas = Engine::SceneObject::Create("canvas");
    canvas.Add<Engine::Canvas>();
    const auto popup = Engine::Template::Require("Prefabs/UI/PopupsSystem/Popups/TextMessagePopup");
    Instantiate(popup, &canvas).Require<TextMessagePopup>().SetDetails(RawTextMessageConfig{"A", text});
}

// Should take less than 8 ms.
void OpenLongMessage(benchmark::State& state, const char* font, const char* text, bool lettersAreNew) {
    Engine::Painter painter;
    for (auto _ : state) {
        // The timer stays paused until the first message is drawn, and again from the end of the
        // inner block, so that neither building nor destroying the App counts.
        state.PauseTiming();
        {
            Engine::App app;
            // The function returns the key itself, so no translations are needed.
            Engine::Language::Set(Engine::Assets::Require<Engine::Font>(font), 1,
                                  [](const std::string& key, const Engine::TextArguments&) { return key; });
            // Clears the painter first, so that a frame doesn't keep the drawing of the one
            // before.
            const auto drawFrame = [&] {
                app.Step(0.016f);
                painter.Clear();
                Engine::RendererList::World().DrawSorted(painter);
            };
            ShowMessage(lettersAreNew ? LettersOfFirstScreen() : text);
            for (int frame = 0; frame < 10; ++frame) drawFrame();  // until all letters are there
            state.ResumeTiming();
            ShowMessage(text);
            drawFrame();
            state.PauseTiming();
        }
        // PauseTiming needs a running timer, so the iteration must not end with a paused one.
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(OpenLongMessage, NewLetters, "latin en", English, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenLongMessage, NewChineseLetters, "chinese zh-Hans", Chinese, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenLongMessage, KnownLetters, "latin en", English, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenLongMessage, KnownChineseLetters, "chinese zh-Hans", Chinese, false)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn::UI
