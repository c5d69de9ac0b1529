/*
 * Creates a UI figure from a project: looks up the data by its path, has ScmlUiBuilder make the
 * objects, then sets the scale of the figure's object. The shorter overload runs the longer one
 * with a local pointer to the data.
 */
#include "animation/ScmlUiManager.h"

#include <stdexcept>

#include "animation/scml/ScmlUiBuilder.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"

namespace Qarn {

namespace {

constexpr float UI_SCALE = 1;
// Grows with UI_SCALE, so that dividing a position by it and then scaling by UI_SCALE gives half
// the pixel value at any scale.
constexpr float PIXELS_PER_UNIT = 2 * UI_SCALE;

}  // namespace

SpriteAnimIntegration::ScmlUiBehaviour& ScmlUiManager::CreateScmlUiObject(const std::string& dataPath,
                                                                          std::string_view entityName) {
    ScmlData data;
    return CreateScmlUiObject(dataPath, entityName, data);
}

SpriteAnimIntegration::ScmlUiBehaviour& ScmlUiManager::CreateScmlUiObject(const std::string& dataPath,
                                                                          std::string_view entityName, ScmlData& data) {
    // Assigned before the check, so the caller's pointer is null if the next line throws.
    data = Engine::Assets::Find<SpriteAnimIntegration::ScmlData>(dataPath);
    if (!data) throw std::invalid_argument("there is no project '" + dataPath + '\'');
    auto& figure = SpriteAnimIntegration::ScmlUiBuilder::CreateScmlUiObject(data, entityName, PIXELS_PER_UNIT);
    figure.Object().SetLocalScale(Engine::Vec3(UI_SCALE));
    return figure;
}

std::string ScmlUiManager::GetScmlDataPath(std::string_view scmlPath) {
    return std::string(scmlPath).append("/").append(Engine::FileStem(scmlPath));
}

}  // namespace Qarn
