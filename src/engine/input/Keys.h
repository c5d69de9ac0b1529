#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Engine {

// Back is the back key of a phone, and Escape.
ENGINE_ENUM(Key, int, Back, Enter, Backspace, Delete, Left, Right, Home, End)

// A component that the player types into.
class TextReceiver {
public:
    virtual void OnText(std::string_view text) = 0;
    virtual void OnKey(Key key) = 0;

protected:
    virtual ~TextReceiver() = default;
};

class Keys {
public:
    // For the window, a script or a test: what the player has typed. It takes effect at the start of the next frame.
    static void Press(Key key);
    static void Type(std::string text);

    // In this frame. Never what went to a typewriter.
    static bool WentDown(Key key);

    // It gets all keys, until another one does or none.
    static void SetReceiver(TextReceiver* receiver);
    static TextReceiver* Receiver();
    // With whether there is a typewriter now, for which a phone shows its keyboard.
    static Event<bool>& ReceiverChanged();

    struct State;
};

}  // namespace Engine
