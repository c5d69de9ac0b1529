/*
 * Feeds hand-made SDL events to WindowInput::Handle and checks what reaches the game as text,
 * touches and keys. The results are looked at after an App::Step that follows the events.
 * Positions change on the way: SDL counts y down from the top, touches count it up from the
 * bottom.
 */
#include "engine/input/WindowInput.h"

#include <SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/base/Ref.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/platform/Window.h"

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

// Here x and y are fractions of the window from 0 to 1, as SDL reports fingers, unlike the pixels
// of MouseButton.
SDL_Event Finger(Uint32 type, SDL_FingerID finger, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

TEST(WindowInputTest, PastesWhereThePlayerTypes) {
    struct Field final : TextReceiver, WeakTarget {
        void OnText(std::string_view typed) override { text += typed; }
        void OnKey(Key) override {}
        std::string text;
    } field;
    App app;
    // The clipboard belongs to SDL's video subsystem, and the hint has to be set before that
    // starts to choose its driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    Window::CopyText("Grüße");
    SDL_Event paste{};
    paste.type = SDL_KEYDOWN;
    paste.key.keysym.sym = SDLK_v;
    paste.key.keysym.mod = KMOD_LCTRL;
    // Without a receiver the paste has to be dropped, not kept for the next one, so the field gets
    // the text once.
    for (TextReceiver* receiver : {static_cast<TextReceiver*>(nullptr), static_cast<TextReceiver*>(&field)}) {
        Keys::SetReceiver(receiver);
        WindowInput::Handle(paste);
        app.Step(0.1f);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    EXPECT_EQ(field.text, "Grüße");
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
    // The right button and the mouse events SDL makes from touches leave no trace, and the mouse
    // counts as finger -1. Its y of 20 becomes 720 - 20 = 700, and the finger's 0.75 becomes 720 -
    // 540 = 180.
    EXPECT_EQ(events, "-1 down 100,700 -1 up 100,700 3 down 640,720 3 up 640,180 ");
    EXPECT_TRUE(Keys::WentDown(Key::Back));
    app.Step(0.1f);
    // A key counts as having gone down for one step only.
    EXPECT_FALSE(Keys::WentDown(Key::Back));
}

}  // namespace
}  // namespace Engine
