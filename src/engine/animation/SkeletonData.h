#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ScmlProject.h"
#include "engine/base/Rect.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// An entity of an SCML project together with its sprites, which come from the sprite sheet of the same name. Missing
// sprites are reported and not drawn.
class SkeletonData {
public:
    // "unit/grunt.scml/grunt_chief_SkeletonData" is the entity "chief" of unit/grunt.scml; ".scml" may be left out.
    static constexpr AssetFiles Files{"figure", "", ".scml"};
    static std::shared_ptr<SkeletonData> ReadAsset(const std::string& path);

    SkeletonData(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity, std::string_view sheet);

    const ScmlProject& Project() const { return *project_; }
    const ScmlEntity& Entity() const { return entity_; }

    // The sprite for a file of the project.
    struct Drawing {
        Sprite sprite;
        Rect shown;     // area without transparent borders, in the project's pixels from the lower left
        int page = -1;  // index into Pages(); -1 if the sprite is missing
    };
    const Drawing& DrawingOf(int file) const { return drawings_[file]; }
    // Textures that contain the sprites. Usually there is only one.
    const std::vector<std::shared_ptr<const Texture>>& Pages() const { return pages_; }

private:
    std::shared_ptr<const ScmlProject> project_;
    const ScmlEntity& entity_;
    std::vector<Drawing> drawings_;  // one for each file of the project
    std::vector<std::shared_ptr<const Texture>> pages_;
};

void ReadText(std::string_view path, std::shared_ptr<const SkeletonData>& data);

}  // namespace Engine
