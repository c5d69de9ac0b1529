#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace SpriteAnimIntegration {
class ScmlUiBehaviour;
struct ScmlData;
}  // namespace SpriteAnimIntegration

namespace Qarn {

// Makes figures for the UI whose parts are objects of their own.
class ScmlUiManager {
public:
    using ScmlData = std::shared_ptr<const SpriteAnimIntegration::ScmlData>;

    // Throws if there is no such project or entity. The second form also gives what the project holds.
    static SpriteAnimIntegration::ScmlUiBehaviour& CreateScmlUiObject(const std::string& dataPath,
                                                                      std::string_view entityName);
    static SpriteAnimIntegration::ScmlUiBehaviour& CreateScmlUiObject(const std::string& dataPath,
                                                                      std::string_view entityName, ScmlData& data);

    // Where the data of a project are: "unit/grunt.scml/grunt" for "unit/grunt.scml".
    static std::string GetScmlDataPath(std::string_view scmlPath);
};

}  // namespace Qarn
