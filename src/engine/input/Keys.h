#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Engine {

// Keys that the game uses. Back is Escape, or the back key of a phone.
ENGINE_ENUM(Key, int, Back, Enter, Backspace, Delete, Left, Right, Home, End, Space, Digit1, Digit2, Digit3, Digit4,
            Digit5, Digit6, Digit7, Digit8, Digit9)

// Interface for components into which the player types, such as text fields.
class TextReceiver {
public:
    virtual void OnText(std::string_view text) = 0;
    virtual void OnKey(Key key) = 0;

protected:
    virtual ~TextReceiver() = default;
};

// The keyboard.
class Keys {
public:
    // Input from the window, a script or a test. It takes effect at the start of the next frame.
    static void Press(Key key);
    static void Type(std::string text);

    // Whether the key was pressed in this frame. False if a TextReceiver got it.
    static bool WentDown(Key key);

    // Sets the component that gets all keys and texts. Null for none.
    static void SetReceiver(TextReceiver* receiver);
    static TextReceiver* Receiver();
    // Raised with whether there is a receiver. A phone shows its keyboard then.
    static Event<bool>& ReceiverChanged();

    struct State;
};

}  // namespace Engine
