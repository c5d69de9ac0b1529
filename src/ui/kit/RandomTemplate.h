#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Qarn {

// Component that adds one of several templates to its object, so that a picture isn't always the same. The others
// aren't loaded.
class RandomTemplate final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    std::vector<std::string> templates_;
};

}  // namespace Qarn
