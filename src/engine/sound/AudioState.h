#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/AppState.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Voice.h"

namespace Engine {

// What Audio keeps while an app runs.
struct Audio::State : AppState<Audio::State> {
    void Update();
    // Null if all playing sounds have a higher priority.
    Voice* AddVoice(const PlayOptions& options);

    Fader effects{1}, music{1};
    std::vector<std::unique_ptr<Voice>> voices;  // in the order in which they were started
    PlayingSound playingMusic;
    int musicChanges = 0;  // number of calls of PlayMusic and StopMusic
    std::function<void(std::span<const float>)> listener;
};

}  // namespace Engine
