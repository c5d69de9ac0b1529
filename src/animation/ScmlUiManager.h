#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace SpriteAnimIntegration {
class ScmlUiBehaviour;
struct ScmlData;
}  // namespace SpriteAnimIntegration

namespace Qarn {

// Creates figures for the UI whose parts are scene objects.
class ScmlUiManager {
public:
    using ScmlData = std::shared_ptr<const SpriteAnimIntegration::ScmlData>;

    // Throws if there is no such project or entity. The second overload also returns the project's data.
    static SpriteAnimIntegration::ScmlUiBehaviour& CreateScmlUiObject(const std::string& dataPath,
                                                                      std::string_view entityName);
    static SpriteAnimIntegration::ScmlUiBehaviour& CreateScmlUiObject(const std::string& dataPath,
                                                                      std::string_view entityName, ScmlData& data);

    // Returns the data path of a project: "unit/grunt.scml/grunt" for "unit/grunt.scml".
    static std::string GetScmlDataPath(std::string_view scmlPath);
};

}  // namespace Qarn
