#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

// A decoded sound effect or piece of music. Audio plays the asset "sounds/button" by this name. Loading it before
// avoids a delay at the first use.
class Sound {
public:
    static constexpr AssetFiles Files{"sound", "", ".ogg"};
    static Promise<std::shared_ptr<const Sound>> LoadAsset(std::string key);

    // Decodes the content of a sound file, such as Ogg Vorbis. Throws for unknown formats.
    explicit Sound(std::string_view file);
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;
    ~Sound();

    // Whether it is made for looping. Then its file has the comment "loop".
    bool Loops() const { return loops_; }

private:
    friend class Voice;

    unsigned buffer_ = 0;  // OpenAL buffer
    bool loops_ = false;
};

}  // namespace Engine
