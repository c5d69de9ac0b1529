#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

// An effect or a piece of music, decoded and ready to be played. It is the asset "sounds/button": Audio plays it by
// this name, and whoever loads it before spares the first player the wait.
class Sound {
public:
    static constexpr AssetFiles Files{"sound", "", ".ogg"};
    static Promise<std::shared_ptr<const Sound>> LoadAsset(std::string key);

    // From the bytes of a file in a common format, such as Ogg. Throws for others.
    explicit Sound(std::string_view file);
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;
    ~Sound();

    // Whether it was made to follow itself without a seam. Its file has the comment "loop" then.
    bool Loops() const { return loops_; }

private:
    friend class Voice;

    unsigned buffer_ = 0;  // in the sound device
    bool loops_ = false;
};

}  // namespace Engine
