/*
 * Pairs each file of a scml project with the sprite or sound that is loaded for it. ReadAsset
 * builds this list from the project, and ReadText lets a text field refer to the data by its path.
 */
#include "animation/scml/ScmlData.h"

#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/files/Assets.h"

namespace SpriteAnimIntegration {

std::shared_ptr<ScmlData> ScmlData::ReadAsset(const std::string& path) {
    // Only the folder part counts: "unit/grunt.scml/grunt" leads to the project "unit/grunt.scml".
    const std::string asset(Engine::ScmlProject::AssetOf(Engine::SplitPath(path).first));
    auto data = std::make_shared<ScmlData>();
    data->model = Engine::Assets::Find<Engine::ScmlProject>(asset);
    if (!data->model) return nullptr;
    for (const Engine::ScmlFile& file : data->model->files) {
        // Drops folder and extension, so a picture "body/head.png" is looked up as "head" under
        // the asset, and a sound "hit.wav" becomes "sounds/hit".
        const std::string name(Engine::FileStem(file.name));
        data->fileEntries.push_back({file.folder, file.id,
                                     file.isSound ? Engine::Sprite() : Engine::Sprite::Find(asset + '/' + name),
                                     file.isSound ? "sounds/" + name : ""});
    }
    return data;
}

void ReadText(std::string_view path, std::shared_ptr<const ScmlData>& data) {
    data = Engine::Assets::Require<ScmlData>(path);
}

}  // namespace SpriteAnimIntegration
