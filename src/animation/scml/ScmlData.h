#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ScmlProject.h"
#include "engine/draw/Sprite.h"

namespace SpriteAnimIntegration {

// A file of a project, with the sprite or sound that the game loads for it.
struct ScmlFileEntry {
    int folderId = 0, fileId = 0;
    Engine::Sprite sprite;
    std::string sound;  // if the file isn't a picture
};

// The data of an animation project, for figures whose parts are scene objects. Its path looks like
// "unit/grunt.scml/grunt".
struct ScmlData {
    static constexpr Engine::AssetFiles Files = Engine::ScmlProject::Files;
    static std::shared_ptr<ScmlData> ReadAsset(const std::string& path);

    std::shared_ptr<const Engine::ScmlProject> model;
    std::vector<ScmlFileEntry> fileEntries;
};

void ReadText(std::string_view path, std::shared_ptr<const ScmlData>& data);

}  // namespace SpriteAnimIntegration
