#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Gallery {

// Component that starts and stops a piece of music.
class Music final : public Engine::Component {
public:
    void Play();
    void Stop();
    void Fields(Engine::FieldReader& f) override;

private:
    std::string tune_;
};

}  // namespace Gallery
