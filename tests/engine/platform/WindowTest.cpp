/*
 * Opens off-screen windows and checks when they pause the game and where they show a screen that
 * is wider in shape than the window. Window events go through SDL's queue to Window::HandleEvents,
 * while clicks are handed straight to WindowInput::Handle. A component and a touch listener note
 * what arrives, and the notes are compared afterwards.
 */
#include "engine/platform/Window.h"

#include <GLES3/gl3.h>
#include <SDL_events.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/input/WindowInput.h"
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
    // Returns what the witness noted and empties its notes, so that each check sees its own event
    // only.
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
    // The notes of the quit event itself were thrown away by happen, so the pause expected below
    // has to come from Run.
    MainLoop::Run(app, &window, {});  // ends at once
    EXPECT_EQ(witness.events, "pause ");
}

TEST(WindowTest, ShowsTheScreenInTheMiddleOfANarrowWindow) {
    App app;
    // A width of 60 allows a height of 60 / 1.5 = 40, which leaves bars of (80 - 40) / 2 = 20
    // above and below.
    Window window({.width = 60, .height = 80, .offScreen = true, .narrowest = 1.5f});
    EXPECT_EQ(Screen::Size(), Vec2(60, 40));
    EXPECT_EQ(window.TakeScreenshot().height, 40);
    SDL_Event click{};
    click.type = SDL_MOUSEBUTTONDOWN;
    click.button.button = SDL_BUTTON_LEFT;
    click.button.x = 10;
    // The click needs the window's ID, which is taken from the events of opening it, so this has
    // to be added before HandleEvents.
    window.EventReceived.Add([&](const SDL_Event& event) { click.button.windowID = event.window.windowID; });
    window.HandleEvents(app);
    std::vector<Vec2> positions;
    Touches::Pressed().Add([&](Touch& touch) { positions.push_back(touch.Position()); });
    for (const int y : {5, 25}) {  // the first one is above the screen, where nobody sees what it would hit
        click.button.y = y;
        WindowInput::Handle(click);
        app.Step(0.1f);
    }
    // The click at 25 is 5 below the screen's upper edge at 20, and 40 - 5 = 35.
    EXPECT_EQ(positions, std::vector{Vec2(10, 35)});

    SceneObject::Create().Add<Camera>().SetBackground(Color{1, 1, 1, 1});
    app.Step(0.1f);
    unsigned char pixel[4];
    // The white background fills rows 20 to 59 only; the bars stay black.
    for (const auto& [y, red] : {std::pair(0, 0), {19, 0}, {20, 255}, {59, 255}, {60, 0}, {79, 0}}) {
        glReadPixels(0, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
        EXPECT_EQ(pixel[0], red) << y;
    }
}

}  // namespace
}  // namespace Engine
