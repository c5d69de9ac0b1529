#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/AppState.h"
#include "engine/input/Keys.h"

namespace Engine {

// What Keys keeps while an app runs.
struct Keys::State : AppState<Keys::State> {
    void Update();

    // A pressed key, or a typed text if there is no key.
    struct Stroke {
        std::optional<Key> key;
        std::string text;
    };
    std::vector<Stroke> strokes;  // since the last frame
    std::vector<Key> wentDown;    // in this frame
    Ref<TextReceiver> receiver;
    Event<bool> receiverChanged;
};

}  // namespace Engine
