#include "engine/input/WindowInput.h"

#include <SDL_events.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"

namespace Engine {
namespace {

SDL_Event MouseButton(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT, Uint32 which = 0) {
    SDL_Event event{};
    event.type = type;
    event.button.which = which;
    event.button.button = button;
    event.button.x = x;
    event.button.y = y;
    return event;
}

SDL_Event Finger(Uint32 type, SDL_FingerID finger, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

TEST(WindowInputTest, PassesOnTouchesAndKeys) {
    App app;  // with a screen of 1280 x 720
    std::string events;
    Touches::Pressed().Add([&](Touch& touch) {
        events += fmt::format("{} down {:g},{:g} ", touch.Finger(), touch.Position().x, touch.Position().y);
    });
    Touches::Released().Add([&](Touch& touch) {
        events += fmt::format("{} up {:g},{:g} ", touch.Finger(), touch.Position().x, touch.Position().y);
    });
    for (const SDL_Event& event : {
             MouseButton(SDL_MOUSEBUTTONDOWN, 100, 20),
             MouseButton(SDL_MOUSEBUTTONDOWN, 100, 20, SDL_BUTTON_RIGHT),
             MouseButton(SDL_MOUSEBUTTONDOWN, 100, 20, SDL_BUTTON_LEFT, SDL_TOUCH_MOUSEID),
             MouseButton(SDL_MOUSEBUTTONUP, 100, 20),
             Finger(SDL_FINGERDOWN, 3, 0.5f, 0),
             Finger(SDL_FINGERMOTION, 3, 0.5f, 0.75f),
             Finger(SDL_FINGERUP, 3, 0.5f, 0.75f),
         }) {
        WindowInput::Handle(event);
    }
    SDL_Event escape{};
    escape.type = SDL_KEYDOWN;
    escape.key.keysym.sym = SDLK_ESCAPE;
    WindowInput::Handle(escape);
    app.Step(0.1f);
    EXPECT_EQ(events, "-1 down 100,700 -1 up 100,700 3 down 640,720 3 up 640,180 ");
    EXPECT_TRUE(Keys::WentDown(Key::Back));
    app.Step(0.1f);
    EXPECT_FALSE(Keys::WentDown(Key::Back));
}

}  // namespace
}  // namespace Engine
