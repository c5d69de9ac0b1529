#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ScmlProject.h"
#include "engine/draw/Sprite.h"

namespace SpriteAnimIntegration {

// A drawing or a sound of a project, and what the game has for it.
struct ScmlFileEntry {
    int folderId = 0, fileId = 0;
    Engine::Sprite sprite;
    std::string sound;  // if it is no drawing
};

// A project whose figures are shown by an object for each part. Found at "unit/grunt.scml/grunt".
struct ScmlData {
    // None if there is no such project.
    static std::shared_ptr<const ScmlData> Load(const std::string& path);
    static std::shared_ptr<ScmlData> ReadAsset(const std::string& path);

    std::shared_ptr<const Engine::ScmlProject> model;
    std::vector<ScmlFileEntry> fileEntries;
};

void ReadText(std::string_view path, std::shared_ptr<const ScmlData>& data);

}  // namespace SpriteAnimIntegration
