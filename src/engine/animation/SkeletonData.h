#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ScmlProject.h"
#include "engine/base/Rect.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// One figure of a project with its drawings, which are the sheet of the same name. What the sheet lacks is reported and
// not drawn; the figure moves all the same.
class SkeletonData {
public:
    // "unit/grunt.scml/grunt_chief_SkeletonData" is the entity "chief" of unit/grunt.scml; the path may leave out the
    // ".scml". None if there is no such figure.
    static std::shared_ptr<const SkeletonData> Load(const std::string& path);
    static std::shared_ptr<SkeletonData> ReadAsset(const std::string& path);

    SkeletonData(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity, std::string_view sheet);

    const ScmlProject& Project() const { return *project_; }
    const ScmlEntity& Entity() const { return entity_; }

    // What the renderer needs of a file of the project.
    struct Drawing {
        Sprite sprite;
        Rect shown;     // without its empty edge, in the project's pixels from its lower left
        int page = -1;  // none if it can't be drawn
    };
    const Drawing& DrawingOf(int file) const { return drawings_[file]; }
    // The pictures that the drawings are on: one, unless there are very many.
    const std::vector<std::shared_ptr<const Texture>>& Pages() const { return pages_; }

private:
    std::shared_ptr<const ScmlProject> project_;
    const ScmlEntity& entity_;
    std::vector<Drawing> drawings_;  // as the project's files
    std::vector<std::shared_ptr<const Texture>> pages_;
};

void ReadText(std::string_view path, std::shared_ptr<const SkeletonData>& data);

}  // namespace Engine
