#pragma once

#include <memory>
#include <string_view>

#include "animation/scml/ScmlBehaviour.h"

namespace SpriteAnimIntegration {

// Creates figures whose parts are scene objects.
class ScmlUiBuilder {
public:
    // Creates a figure in the UI. Throws if the project has no such entity.
    static ScmlUiBehaviour& CreateScmlUiObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                               float pixelsPerUnit);
    // Creates a figure in the world. Throws if the project has no such entity.
    static ScmlBehaviour& CreateScmlObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                           float pixelsPerUnit);
};

}  // namespace SpriteAnimIntegration
