/*
 * Lets the game control an animated figure without knowing whether it is a skeleton or is built
 * from scene objects. The Init methods choose the kind by usesSpriteAnimation, wrap it in an
 * AnimatedFigure and hand it to Show, which starts the idle animation and subscribes to the end of
 * animations. The other methods pass their calls on through Figure(), which checks each time that
 * the component still exists, because the scene can destroy it while this object lives on. Clear
 * undoes what Show has set up.
 */
#include "animation/Animatable.h"

#include <fmt/format.h>

#include "animation/PartsFigure.h"
#include "animation/ScmlUiManager.h"
#include "animation/SkeletonFigure.h"
#include "animation/scml/ScmlUiBuilder.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/animation/ScmlProject.h"
#include "engine/base/Names.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::FigureRenderer;
using Engine::SceneObject;
using SpriteAnimIntegration::BaseScmlBehaviour;

namespace {

// The file's stem comes before the entity: "unit/grunt.scml" and "boss" give
// "unit/grunt.scml/grunt_boss_SkeletonData".
std::string SkeletonDataPath(const std::string& scmlFile, const std::string& entity) {
    return fmt::format("{}/{}_{}_SkeletonData", scmlFile, Engine::FileStem(scmlFile), entity);
}

}  // namespace

// The skeleton data is requested before this returns, and the promise stands only for the sprite
// sheet. The path is built as in Init2DEntity and InitUiEntity, so these ask for the same data
// later.
Engine::Promise<> Animatable::Load(const std::string& scmlFile, const std::string& entity) {
    ResourcesCache::GetOrCreateSkeletonDataAsset(SkeletonDataPath(scmlFile, entity));
    return Engine::Sprite::LoadSheet(std::string(Engine::ScmlProject::AssetOf(scmlFile)));
}

void Animatable::Init2D(SceneObject& parent, const std::string& spriteAnimationPath,
                        const std::string& skeletonDataPath, bool playIdle) {
    // In the world a FigureRenderer draws the skeleton, in the UI a FigureGraphic. This is the
    // main difference between Init2D and InitUi for skeletons.
    if (!usesSpriteAnimation) return Show(SkeletonFigure<FigureRenderer>::Create(skeletonDataPath, parent), playIdle);

    constexpr float PixelsPerUnit = 2;
    const auto data = Engine::Assets::Find<SpriteAnimIntegration::ScmlData>(spriteAnimationPath);
    if (!data) return Logging::LogErrorFormat("There is no sprite animation {0}", spriteAnimationPath);
    // The last part of the path names the entity: "unit/grunt.scml/grunt" gives "grunt".
    auto& figure = SpriteAnimIntegration::ScmlUiBuilder::CreateScmlObject(
        data, Engine::SplitPath(spriteAnimationPath).second, PixelsPerUnit);
    figure.Object().SetParent(&parent, Engine::Keep::Local);
    Show(std::make_unique<PartsFigure>(figure), playIdle);
}

void Animatable::InitUi(SceneObject& parent, const std::string& spriteAnimationDataPath, const std::string& entityName,
                        const std::string& skeletonDataPath, bool playIdle) {
    if (!usesSpriteAnimation) {
        return Show(SkeletonFigure<Engine::FigureGraphic>::Create(skeletonDataPath, parent), playIdle);
    }
    auto& figure = ScmlUiManager::CreateScmlUiObject(spriteAnimationDataPath, entityName);
    figure.Object().SetParent(&parent, Engine::Keep::Local);
    Show(std::make_unique<PartsFigure>(figure), playIdle);
}

void Animatable::Init2DEntity(SceneObject& parent, const std::string& scmlFile, const std::string& entity,
                              bool playIdle) {
    Init2D(parent, scmlFile + '/' + entity, SkeletonDataPath(scmlFile, entity), playIdle);
}

void Animatable::InitUiEntity(SceneObject& parent, const std::string& scmlFile, const std::string& entity,
                              bool playIdle) {
    InitUi(parent, ScmlUiManager::GetScmlDataPath(scmlFile), entity, SkeletonDataPath(scmlFile, entity), playIdle);
}

// Stores the figure first, because PlayAnimation reaches it through figure_. A null figure is
// accepted, and later calls then do nothing.
void Animatable::Show(std::unique_ptr<AnimatedFigure> figure, bool playIdle) {
    figure_ = std::move(figure);
    if (!figure_) return;
    if (playIdle) PlayAnimation(GetSuitableIdleAnimationName(figure_->Entity()), true);
    figure_->State().Completed.Add(this, &Animatable::HandleAnimationFinished);
}

void Animatable::Clear() {
    // Asks Figure() instead of figure_: if the scene has already destroyed the component, its
    // state must not be touched, and there is no object left to destroy. The wrapper is released
    // in both cases.
    if (AnimatedFigure* figure = Figure()) {
        figure->State().Completed.Remove(this, &Animatable::HandleAnimationFinished);
        Engine::Destroy(figure->Renderer()->Object());
    }
    figure_.reset();
}

SceneObject* Animatable::GetChildTransform() const { return Figure() ? &Figure()->Renderer()->Object() : nullptr; }

std::string Animatable::Name() const {
    const SceneObject* object = GetChildTransform();
    return object ? object->Name() : "<unknown>";
}

// The cast gives null if the figure is drawn by another type of component, so callers can use the
// result to find out the kind.
BaseScmlBehaviour* Animatable::MaybeGetSpriter() const {
    return Figure() ? dynamic_cast<BaseScmlBehaviour*>(Figure()->Renderer()) : nullptr;
}
FigureRenderer* Animatable::MaybeGetSpine2D() const {
    return Figure() ? dynamic_cast<FigureRenderer*>(Figure()->Renderer()) : nullptr;
}

// Returns null both without a figure and for an unknown name. If the result isn't null, there is a
// figure, which is why PlayAnimation and QueueAnimation then use Figure() without a check.
const Engine::ScmlAnimation* Animatable::FindAnimation(std::string_view name) const {
    return Figure() ? Figure()->Entity().FindAnimation(name) : nullptr;
}

const Engine::AnimationState::Entry* Animatable::CurrentAnimation() const {
    return Figure() ? Figure()->State().Current() : nullptr;
}

void Animatable::PlayAnimation(std::string_view name, float speed, bool isLooping) {
    const Engine::ScmlAnimation* animation = FindAnimation(name);
    // Leaves before the speed is set, so an unknown name changes neither the speed nor the current
    // animation.
    if (!animation) return;
    SetAnimationSpeed(speed);
    Figure()->State().Set(*animation, isLooping);
}

// Unlike PlayAnimation, this sets no speed: after StopAllAnimations it stays at 0.
void Animatable::QueueAnimation(std::string_view name, bool isLooping) {
    if (const auto* animation = FindAnimation(name)) Figure()->State().Add(*animation, isLooping);
}

// Only looks at what comes next, so it is true while the last animation still plays. Without a
// figure it is false.
bool Animatable::IsAnimationQueueEmpty() const { return Figure() && !Figure()->State().Next(); }

float Animatable::GetAnimationDuration(std::string_view name) const {
    const auto* animation = FindAnimation(name);
    // The length is in milliseconds: 2000 gives 2 seconds.
    return animation ? animation->length / 1000 : 0;
}

std::string Animatable::GetCurrentAnimationName() const {
    return CurrentAnimation() ? CurrentAnimation()->animation->name : "";
}

bool Animatable::IsCurrentAnimationLooping() const { return CurrentAnimation() && CurrentAnimation()->loops; }

void Animatable::Pause() {
    if (Figure()) Figure()->SetPaused(true);
}
void Animatable::UnPause() {
    if (Figure()) Figure()->SetPaused(false);
}
void Animatable::ResetProgress() {
    if (Figure()) Figure()->State().Restart();
}
void Animatable::ForceUpdateAnimator() {
    if (Figure()) Figure()->Update();
}
void Animatable::Enable() {
    if (Figure()) Figure()->SetEnabled(true);
}
void Animatable::Disable() {
    if (Figure()) Figure()->SetEnabled(false);
}

float Animatable::GetAnimationSpeed() const { return Figure() ? Figure()->Speed() : 0; }
void Animatable::SetAnimationSpeed(float speed) {
    if (Figure()) Figure()->SetSpeed(speed);
}

void Animatable::ApplyCharacterMap(std::string_view name) {
    if (Figure()) Figure()->ApplyCharacterMap(name);
}
void Animatable::ApplyCharacterMapsInstantly(const std::vector<std::string>& names) {
    // The order of the names matters, since a later map wins over an earlier one for the same
    // sprite. One update after the loop is enough to show them all.
    for (const std::string& name : names) ApplyCharacterMap(name);
    ForceUpdateAnimator();
}

void Animatable::SetToSilhouette() {
    if (Figure()) Figure()->SetToSilhouette();
}
void Animatable::Flash() {
    if (Figure()) Figure()->Flash();
}
void Animatable::SetRenderersAlpha(float alpha) {
    if (Figure()) Figure()->SetAlpha(alpha);
}
void Animatable::SetMaterial(const std::shared_ptr<Engine::Material>& material) {
    if (Figure()) Figure()->SetMaterial(material);
}
Engine::Rect Animatable::Bounds() const { return Figure() ? Figure()->Bounds() : Engine::Rect(); }

void Animatable::SetAnimationLocalPosition(float x, float y, float z) {
    if (SceneObject* object = GetChildTransform()) object->SetLocalPosition({x, y, z});
}
void Animatable::SetFlipX(bool isFacingRight) {
    if (Figure()) Figure()->SetFlipX(isFacingRight);
}
// Without a figure the scale is 1, so that a caller who multiplies by it changes nothing.
float Animatable::GetScaleX() const { return Figure() ? Figure()->ScaleX() : 1; }

// The order of the list decides, not that of the entity: a figure with "fly" and "walk" gets
// "walk".
std::string Animatable::GetSuitableIdleAnimationName(const Engine::ScmlEntity& entity) {
    for (const char* name : {"idle", "walk", "fly", "float", "projectile", "loop"}) {
        if (entity.FindAnimation(name)) return name;
    }
    // A single animation leaves no choice, so this message is skipped for it, though the one below
    // is still logged.
    if (entity.animations.size() != 1) {
        Logging::LogError(
            "Idle animation is not found, fallback using first animation in skeletonData,consider adding animation "
            "name to supported animation list");
    }
    // A name that stands for no animation: there is none to be found, so PlayAnimation ignores it
    // and Show goes on.
    if (entity.animations.empty()) return "argh";
    const std::string& first = entity.animations.front().name;
    Logging::LogError("Using animation " + first);
    return first;
}

}  // namespace Qarn
