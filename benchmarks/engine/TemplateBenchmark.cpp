/*
 * Measures what it costs to instantiate a template that is already built, and to build one from
 * its XML. PopupContent writes the XML into a temporary folder and runs an App with that folder as
 * its content, so it has to be alive for as long as a benchmark uses "Popup". The XML attributes
 * match the names that the two component types pass to their FieldReader.
 */
#include "engine/templates/Template.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/App.h"
#include "engine/scene/Lifecycle.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {
namespace {

struct PopupFace : Component {
    void Fields(FieldReader& f) override {
        f("color", color)("size", size)("picture", picture)("order", order)("shown", shown);
    }
    Color color;
    Vec2 size{100, 100};
    std::string picture;
    int order = 0;
    bool shown = true;
};
ENGINE_COMPONENT(PopupFace);

struct PopupPart : Component {
    void Fields(FieldReader& f) override {
        f("face", face)("next", next)("onClick", onClick).Operation("Hide", &PopupPart::Hide);
    }
    void Hide() {}
    Ref<PopupFace> face;
    Ref<SceneObject> next;
    Operation onClick;
};
ENGINE_COMPONENT(PopupPart);

// A popup of 60 nodes below its root, each with two components, two references and an operation.
class PopupContent {
public:
    PopupContent() {
        std::filesystem::create_directories(folder_ / "templates");
        std::ofstream text(folder_ / "templates/Popup.xml");
        text << "<template>";
        for (int i = 0; i < 60; ++i) {
            text << "<node name='Node" << i
                 << "' position='1 2'><PopupFace picture='icons/sword_and_shield' order='3'/>"
                 << "<PopupPart face='.' next='Node" << (i + 1) % 60 << "' onClick='Hide'/>";
            // Nodes stay open until every third one, so Node0 holds Node1, which holds Node2. As
            // 60 divides by 3, no node is left open.
            if (i % 3 == 2) text << "</node></node></node>";
        }
        text << "</template>";
    }
    ~PopupContent() { std::filesystem::remove_all(folder_); }

private:
    // Declared before app_, whose initializer reads it.
    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "template-benchmark";
    App app_{{.contentFolder = folder_}};
};

// Should take less than 0.1 ms.
void InstantiateTemplate(benchmark::State& state) {
    PopupContent content;
    const Template popup = Template::Require("Popup");
    // Called once before the loop, so that work done at the first use isn't measured.
    popup.Prototype();
    for (auto _ : state) {
        SceneObject& object = Instantiate(popup);
        state.PauseTiming();
        // Removed while the timer is paused, so that popups neither pile up nor count.
        DestroyNow(object);
        Lifecycle::Instance().DeleteDestroyed();
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateTemplate)->Unit(benchmark::kMicrosecond);

// Should take less than 1 ms.
void ReadTemplate(benchmark::State& state) {
    PopupContent content;
    for (auto _ : state) TemplateBuilder().BuildTemplate("Popup");
}
BENCHMARK(ReadTemplate)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
