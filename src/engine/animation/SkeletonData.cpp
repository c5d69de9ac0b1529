/*
 * Finds an entity by the path of its figure and pairs each file of its project with a sprite from
 * the sheet. ReadAsset splits the path, looks up project and entity, and gives null if any step
 * fails.
 */
#include "engine/animation/SkeletonData.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

struct Names {
    std::string project, entity;
};

// For "unit/grunt.scml/grunt_chief_SkeletonData" the project is "unit/grunt", the prefix "grunt_",
// and "chief" remains.
std::optional<Names> NamesOf(std::string_view path) {
    constexpr std::string_view Ending = "_SkeletonData";
    auto [folder, entity] = SplitPath(path);
    if (folder.empty() || !entity.ends_with(Ending)) return std::nullopt;
    entity.remove_suffix(Ending.size());
    const std::string_view project = ScmlProject::AssetOf(folder);
    const std::string prefix = std::string(FileStem(project)) + '_';
    if (!entity.starts_with(prefix)) return std::nullopt;
    entity.remove_prefix(prefix.size());
    return Names{std::string(project), std::string(entity)};
}

}  // namespace

SkeletonData::SkeletonData(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity, std::string_view sheet)
    : project_(std::move(project)), entity_(entity) {
    std::vector<std::string_view> missing;
    for (const ScmlFile& file : project_->files) {
        // Added before anything is skipped, so that the index of a file is also the index of its
        // drawing.
        Drawing& drawing = drawings_.emplace_back();
        if (file.isSound) continue;
        drawing.sprite = Sprite::Find(fmt::format("{}/{}", sheet, FileStem(file.name)));
        if (!drawing.sprite) {
            missing.push_back(file.name);
            continue;
        }
        // Scales from the sprite's units to the project's pixels: a file 200 wide with a sprite
        // 100 wide gives 2, and a trim of 10 becomes 20.
        const Vec2 pixelSize = file.size / drawing.sprite->size;
        drawing.shown = {drawing.sprite->trimMin * pixelSize, drawing.sprite->trimMax * pixelSize};
        const auto page = std::ranges::find(pages_, drawing.sprite->texture);
        // For a new texture this is the size of pages_, the index it gets below. It must be
        // computed before push_back, which may invalidate the iterator.
        drawing.page = static_cast<int>(page - pages_.begin());
        if (page == pages_.end()) pages_.push_back(drawing.sprite->texture);
    }
    if (missing.empty()) return;
    const std::string message = fmt::format("the sheet {} lacks {}", sheet, fmt::join(missing, ", "));
    ReportError(std::make_exception_ptr(std::runtime_error(message)));
}

std::shared_ptr<SkeletonData> SkeletonData::ReadAsset(const std::string& path) {
    const auto names = NamesOf(path);
    if (!names) return nullptr;
    // The figure shares ownership of the project, because it keeps a reference to an entity inside
    // it.
    std::shared_ptr<const ScmlProject> project = Assets::Find<ScmlProject>(names->project);
    const ScmlEntity* entity = project ? project->FindEntity(names->entity) : nullptr;
    return entity ? std::make_shared<SkeletonData>(project, *entity, names->project) : nullptr;
}

void ReadText(std::string_view path, std::shared_ptr<const SkeletonData>& data) {
    data = path.empty() ? nullptr : Assets::Require<SkeletonData>(path);
}

}  // namespace Engine
