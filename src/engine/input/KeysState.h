#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/AppState.h"
#include "engine/input/Keys.h"

namespace Engine {

struct Keys::State : AppState<Keys::State> {
    void Update();

    // A key, or a text if there is no key.
    struct Stroke {
        std::optional<Key> key;
        std::string text;
    };
    std::vector<Stroke> strokes;  // since the last frame
    std::vector<Key> wentDown;
    Ref<TextReceiver> receiver;
    Event<bool> receiverChanged;
};

}  // namespace Engine
