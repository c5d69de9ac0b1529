#pragma once

#include <memory>
#include <string_view>

#include "animation/scml/ScmlBehaviour.h"

namespace SpriteAnimIntegration {

// Makes the objects that show a figure, one for each part that any of its frames needs.
class ScmlUiBuilder {
public:
    // In the UI. Throws if the project has no such figure.
    static ScmlUiBehaviour& CreateScmlUiObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                               float pixelsPerUnit);
    // In the world.
    static ScmlBehaviour& CreateScmlObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                           float pixelsPerUnit);
};

}  // namespace SpriteAnimIntegration
