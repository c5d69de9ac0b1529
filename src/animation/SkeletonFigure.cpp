/*
 * Creates and controls figures that are drawn by a single component, with one template for the
 * world and the UI. Create loads the data, adds a child object with the component and applies the
 * default skins, so a new figure already has them. Flipping changes the scale of the component,
 * because that of the object holds the size set in Create.
 */
#include "animation/SkeletonFigure.h"

#include <cmath>
#include <stdexcept>

#include "animation/AtlasAssetEngineSprites.h"
#include "animation/SpriterCharmapSupportInSpine.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

using Engine::FigureGraphic;
using Engine::FigureRenderer;
using Engine::SceneObject;

namespace {

template <class FigureComponent>
constexpr bool IsInUi = std::same_as<FigureComponent, FigureGraphic>;

// Checks at run time, because the explicit instantiation for FigureGraphic compiles all members,
// including those that aren't available in the UI.
template <class FigureComponent>
void ThrowIfInUi(const char* operation) {
    if (IsInUi<FigureComponent>) {
        throw std::logic_error(std::string(operation) + " isn't implemented for figures in the UI");
    }
}

}  // namespace

template <class FigureComponent>
std::unique_ptr<AnimatedFigure> SkeletonFigure<FigureComponent>::Create(const std::string& dataPath,
                                                                        SceneObject& parent) {
    constexpr float Scale = IsInUi<FigureComponent> ? 0.5f : 50;
    const auto data = ResourcesCache::GetOrCreateSkeletonDataAsset(dataPath);
    // Comes before the object is created, so that missing data leaves no empty object under the
    // parent.
    if (!data) return nullptr;
    SceneObject& object = SceneObject::Create(data->Entity().name, &parent);
    object.SetLocalScale({Scale, Scale, 1});
    auto& figure = object.Add<FigureComponent>();
    figure.SetData(data);
    SpriterCharmapSupportInSpine::ApplyDefaultGeneratedSkins(figure);
    return std::make_unique<SkeletonFigure>(figure);
}

template <class FigureComponent>
void SkeletonFigure<FigureComponent>::ApplyCharacterMap(std::string_view name) {
    // The result is dropped: an unknown name leaves the figure as it is, without an error.
    SpriterCharmapSupportInSpine::ApplySkinByName(*figure_, name);
}

template <class FigureComponent>
void SkeletonFigure<FigureComponent>::SetMaterial(const std::shared_ptr<Engine::Material>& material) {
    ThrowIfInUi<FigureComponent>("SetMaterial");
    AtlasAssetEngineSprites::CloneAnimationMaterials(*material, *figure_);
}

template <class FigureComponent>
Engine::Rect SkeletonFigure<FigureComponent>::Bounds() const {
    ThrowIfInUi<FigureComponent>("Bounds");
    return figure_->Bounds();
}

template <class FigureComponent>
void SkeletonFigure<FigureComponent>::SetFlipX(bool isFacingRight) {
    const float sign = isFacingRight ? -1 : 1;
    figure_->SetScale({sign, figure_->Scale().y});
    SceneObject& object = figure_->Object();
    const Engine::Vec3 position = object.LocalPosition();
    // Mirrors the object's offset together with the picture: an x of 3 becomes -3 when facing
    // right and 3 again when facing left. Thanks to abs, repeating a call changes nothing.
    object.SetLocalPosition({sign * std::abs(position.x), position.y, position.z});
}

// The members are defined in this source file, so other files can only link against the two
// versions instantiated here.
template class SkeletonFigure<FigureRenderer>;
template class SkeletonFigure<FigureGraphic>;

}  // namespace Qarn
