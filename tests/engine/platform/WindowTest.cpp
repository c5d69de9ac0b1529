#include "engine/platform/Window.h"

#include <SDL_events.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "engine/App.h"
#include "engine/platform/MainLoop.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

struct Witness : Component {
    void OnAppPause(bool paused) override { events += paused ? "pause " : "resume "; }
    std::string events;
};

TEST(WindowTest, PausesTheGameWhileItIsMinimisedAndBeforeItCloses) {
    App app;
    Window window({.width = 64, .height = 64, .offScreen = true});
    Witness& witness = SceneObject::Create().Add<Witness>();
    const auto happen = [&](Uint32 type, Uint8 windowEvent = 0) {
        SDL_Event event{};
        event.type = type;
        event.window.event = windowEvent;
        SDL_PushEvent(&event);
        window.HandleEvents(app);
        return std::exchange(witness.events, "");
    };
    happen(SDL_WINDOWEVENT, SDL_WINDOWEVENT_SHOWN);  // also processes the events of opening the window
    EXPECT_EQ(happen(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED), "pause ");
    EXPECT_EQ(happen(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED), "resume ");
    happen(SDL_QUIT);
    MainLoop::Run(app, &window, {});  // ends at once
    EXPECT_EQ(witness.events, "pause ");
}

}  // namespace
}  // namespace Engine
