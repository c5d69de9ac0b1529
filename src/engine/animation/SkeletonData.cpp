#include "engine/animation/SkeletonData.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/files/Assets.h"

namespace Engine {

namespace {

// A drawing's name in its sheet: "head" for "parts/head.png".
std::string_view StemOf(std::string_view file) {
    file.remove_prefix(file.rfind('/') + 1);
    return file.substr(0, file.rfind('.'));
}

struct Place {
    std::string project, entity;
};

std::optional<Place> PlaceOf(std::string_view path) {
    constexpr std::string_view Ending = "_SkeletonData", ProjectEnding = ".scml";
    const std::size_t slash = path.rfind('/');
    if (slash == path.npos || !path.ends_with(Ending)) return std::nullopt;
    std::string_view project = path.substr(0, slash);
    if (project.ends_with(ProjectEnding)) project.remove_suffix(ProjectEnding.size());
    std::string_view entity = path.substr(slash + 1, path.size() - slash - 1 - Ending.size());
    const std::string prefix = std::string(StemOf(project)) + '_';
    if (!entity.starts_with(prefix)) return std::nullopt;
    entity.remove_prefix(prefix.size());
    return Place{std::string(project), std::string(entity)};
}

}  // namespace

SkeletonData::SkeletonData(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity, std::string_view sheet)
    : project_(std::move(project)), entity_(entity) {
    for (const ScmlFile& file : project_->files) {
        Drawing& drawing = drawings_.emplace_back();
        if (file.isSound) continue;
        drawing.sprite = Sprite::Find(fmt::format("{}/{}", sheet, StemOf(file.name)));
        if (!drawing.sprite) throw std::runtime_error(fmt::format("the sheet {} lacks {}", sheet, file.name));
        const Vec2 pixelSize = file.size / drawing.sprite->size;
        drawing.shown = {drawing.sprite->trimMin * pixelSize, drawing.sprite->trimMax * pixelSize};
        const auto page = std::ranges::find(pages_, drawing.sprite->texture);
        drawing.page = static_cast<int>(page - pages_.begin());
        if (page == pages_.end()) pages_.push_back(drawing.sprite->texture);
    }
}

std::shared_ptr<const SkeletonData> SkeletonData::Load(const std::string& path) {
    return Assets::Get<SkeletonData>(path);
}

std::shared_ptr<SkeletonData> SkeletonData::ReadAsset(const std::string& path) {
    const auto place = PlaceOf(path);
    if (!place) return nullptr;
    std::shared_ptr<const ScmlProject> project = Assets::Get<ScmlProject>(place->project);
    const ScmlEntity* entity = project ? project->FindEntity(place->entity) : nullptr;
    return entity ? std::make_shared<SkeletonData>(project, *entity, place->project) : nullptr;
}

void ReadText(std::string_view path, std::shared_ptr<const SkeletonData>& data) {
    data = path.empty() ? nullptr : SkeletonData::Load(std::string(path));
    if (!data && !path.empty()) throw std::invalid_argument(fmt::format("there is no figure '{}'", path));
}

}  // namespace Engine
