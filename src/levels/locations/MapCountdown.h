#pragma once

#include "engine/base/TimeSpan.h"
#include "engine/templates/TextKey.h"

namespace Qarn {

// How long players can stay on the map of an event.
struct MapCountdown {
    Engine::TimeSpan left = {};  // negative when the event is over
    Engine::TextKey text = {};   // with a placeholder for the time; without a key only the time is shown
    Engine::TextKey overTitle = {}, overText = {};
};

}  // namespace Qarn
