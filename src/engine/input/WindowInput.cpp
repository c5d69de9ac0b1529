#include "engine/input/WindowInput.h"

#include <SDL.h>

#include <optional>

#include "engine/Screen.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/platform/Window.h"

namespace Engine {

namespace {

constexpr int Mouse = -1;  // its finger number

std::optional<Key> KeyOf(SDL_Keycode code) {
    if (code >= SDLK_1 && code <= SDLK_9) return static_cast<Key>(static_cast<int>(Key::Digit1) + code - SDLK_1);
    switch (code) {
        case SDLK_AC_BACK:
        case SDLK_ESCAPE:
            return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_SPACE:
            return Key::Space;
        default:
            return {};
    }
}

// In the window's units, which may differ from pixels.
Vec2 WindowSize(Uint32 windowId) {
    int width = Screen::Width(), height = Screen::Height();
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    return {width, height};
}

// Converts from the window's units, with y down, to pixels from the lower left corner of the screen, which is in the
// middle of the window.
Vec2 OnScreen(const Vec2& point, const Vec2& window) {
    const Vec2 fromCentre = (point - window * 0.5f) * Vec2(1, -1);
    return Screen::Size() * 0.5f + fromCentre * (Screen::Size().x / window.x);
}

// In the room above and below the screen, touches would hit what nobody sees. A pixel more is for rounding.
bool IsOnScreen(const Vec2& position) { return position.y >= -1 && position.y <= Screen::Size().y + 1; }

// Phones report touches at once, also during a long frame.
void Press(int finger, const Vec2& position, Uint32 timestamp) {
    const float secondsAgo = static_cast<float>(SDL_GetTicks() - timestamp) / 1000;
    if (IsOnScreen(position)) Touches::Press(finger, position, secondsAgo);
}

void HandleMouse(const SDL_Event& event) {
    const bool isButton = event.type != SDL_MOUSEMOTION;
    if ((isButton ? event.button.which : event.motion.which) == SDL_TOUCH_MOUSEID) return;  // handled by HandleFinger
    if (isButton && event.button.button != SDL_BUTTON_LEFT) return;
    if (event.type == SDL_MOUSEBUTTONUP) return Touches::Release(Mouse);
    if (isButton) {
        const Vec2 position = OnScreen({event.button.x, event.button.y}, WindowSize(event.button.windowID));
        return Press(Mouse, position, event.button.timestamp);
    }
    Touches::Move(Mouse, OnScreen({event.motion.x, event.motion.y}, WindowSize(event.motion.windowID)));
}

void HandleWheel(const SDL_MouseWheelEvent& event) {
    const float steps = event.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.preciseY : event.preciseY;
    const Vec2 position = OnScreen({event.mouseX, event.mouseY}, WindowSize(event.windowID));
    if (steps != 0 && IsOnScreen(position)) Touches::TurnWheel(position, steps);
}

// Control and V, or command and V on a Mac, insert the copied text.
bool IsPaste(const SDL_KeyboardEvent& event) {
    return event.keysym.sym == SDLK_v && (event.keysym.mod & (KMOD_CTRL | KMOD_GUI));
}

void HandleFinger(const SDL_TouchFingerEvent& event) {
    if (event.touchId == SDL_MOUSE_TOUCHID) return;
    const int finger = static_cast<int>(event.fingerId);
    if (event.type == SDL_FINGERUP) return Touches::Release(finger);
    const Vec2 window = WindowSize(event.windowID), position = OnScreen(Vec2(event.x, event.y) * window, window);
    if (event.type == SDL_FINGERDOWN) return Press(finger, position, event.timestamp);
    Touches::Move(finger, position);
}

}  // namespace

void WindowInput::Connect(Window& window) {
    window.EventReceived.Add(&Handle);
    SDL_StopTextInput();
    Keys::ReceiverChanged().Add([](bool types) { types ? SDL_StartTextInput() : SDL_StopTextInput(); });
}

void WindowInput::Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION:
            return HandleMouse(event);
        case SDL_MOUSEWHEEL:
            return HandleWheel(event.wheel);
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION:
            return HandleFinger(event.tfinger);
        case SDL_TEXTINPUT:
            return Keys::Type(event.text.text);
        case SDL_KEYDOWN:
            if (event.key.repeat && !Keys::Receiver()) return;
            if (IsPaste(event.key) && Keys::Receiver()) return Keys::Type(Window::CopiedText());
            if (const auto key = KeyOf(event.key.keysym.sym)) Keys::Press(*key);
    }
}

}  // namespace Engine
