#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/AppState.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Voice.h"

namespace Engine {

struct Audio::State : AppState<Audio::State> {
    void Update();
    // None if all that play are more important.
    Voice* AddVoice(const PlayOptions& options);

    Fader effects{1}, music{1};
    std::vector<std::unique_ptr<Voice>> voices;  // the oldest first
    Playing playingMusic;
    int musicChanges = 0;
    std::function<void(std::span<const float>)> listener;
};

}  // namespace Engine
