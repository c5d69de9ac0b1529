#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/draw/Painter.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"
#include "engine/text/FontFile.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {
namespace {

constexpr const char* Paragraph =
    "Upgrade your towers to defend the kingdom. A hero who stands in fire doesn't pick new targets, so place him "
    "where the two paths meet, and keep your spells for the last wave.";

Label& AddLabel(const char* font) {
    Label& label = SceneObject::Create().Add<Label>();
    label.Object().GetRectTransform().SetAnchors({0, 0}, {0, 0});
    label.Object().GetRectTransform().SetSize({600, 200});
    label.SetFont(Assets::Require<Font>(font));
    return label;
}

// A label that shows another text in each frame, such as a timer. Should take less than 20 us, and a paragraph less
// than 0.3 ms.
void ChangeText(benchmark::State& state, const char* font, std::string text) {
    App app;
    Label& label = AddLabel(font);
    Painter painter;
    for (int i = 0; auto _ : state) {
        label.SetText(text + static_cast<char>('0' + ++i % 10));
        label.Draw(painter);
        painter.Clear();
    }
}
BENCHMARK_CAPTURE(ChangeText, Timer, "latin en", "12m 3");
BENCHMARK_CAPTURE(ChangeText, Chinese, "chinese zh-Hans", "升级防御塔，保卫王国！");
BENCHMARK_CAPTURE(ChangeText, Paragraph, "latin en", Paragraph);

// Should take less than 20 us.
void DrawUnchanged(benchmark::State& state) {
    App app;
    Label& label = AddLabel("latin en");
    label.SetText(Paragraph);
    Painter painter;
    for (auto _ : state) {
        label.Draw(painter);
        painter.Clear();
    }
}
BENCHMARK(DrawUnchanged);

// The first use of each character, which has to be added to the atlas. Should take less than 0.3 ms.
void DrawNewCharacter(benchmark::State& state) {
    App app;
    const FontFile& file = *Assets::Require<FontFile>("chinese");
    for (std::uint32_t glyph = 20000; auto _ : state) {
        const auto drawing = file.Draw(++glyph % 20000 + 10000);
        benchmark::DoNotOptimize(DistanceField::Of(drawing.coverage, drawing.width, drawing.height, 8));
    }
}
BENCHMARK(DrawNewCharacter);

// Should take less than 8 ms.
void OpenLargestFont(benchmark::State& state) {
    for (auto _ : state) {
        App app;
        benchmark::DoNotOptimize(Assets::Require<FontFile>("chinese").get());
    }
}
BENCHMARK(OpenLargestFont)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
