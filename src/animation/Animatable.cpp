#include "animation/Animatable.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "animation/AtlasAssetEngineSprites.h"
#include "animation/ScmlUiManager.h"
#include "animation/SpriterCharmapSupportInSpine.h"
#include "animation/scml/ScmlUiBuilder.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/GameManager.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::AnimationState;
using Engine::Figure;
using Engine::FigureGraphic;
using Engine::FigureRenderer;
using Engine::SceneObject;
using Engine::Vec3;
using SpriteAnimIntegration::ScmlUiBuilder;

namespace {

constexpr float WORLD_SCALE = 50, UI_SCALE = 0.5f;
constexpr float NOT_PAUSED = -1;

constexpr std::array IDLE_NAMES{"idle", "walk", "fly", "float", "projectile", "loop"};

// None without data.
template <class Component>
Component* CreateSkeleton(const std::string& dataPath, SceneObject& parent, float scale, bool playIdle) {
    const auto data = ResourcesCache::GetOrCreateSkeletonDataAsset(dataPath);
    if (!data) return nullptr;
    SceneObject& object = SceneObject::Create(data->Entity().name, &parent);
    object.SetLocalScale({scale, scale, 1});
    auto& skeleton = object.Add<Component>();
    skeleton.SetData(data);
    SpriterCharmapSupportInSpine::ApplyDefaultGeneratedSkins(skeleton);
    if (playIdle) skeleton.Play(Animatable::GetSuitableIdleAnimationName(*data));
    return &skeleton;
}

void FailInUi(const char* operation) {
    throw std::logic_error(std::string(operation) + " isn't implemented for figures in the UI");
}

}  // namespace

void Animatable::Init(SceneObject& parent, const std::string& spriteAnimationPath,
                      const std::string& spriteAnimationDataPath, const std::string& entityName,
                      const std::string& skeletonDataPath2D, const std::string& skeletonDataPathUi, bool playIdle) {
    if (usesSpriteAnimation && !spriteAnimationPath.empty()) {
        const auto data = SpriteAnimIntegration::ScmlData::Load(spriteAnimationPath);
        if (!data) return Logging::LogErrorFormat("There is no sprite animation {0}", spriteAnimationPath);
        const std::string entity = spriteAnimationPath.substr(spriteAnimationPath.rfind('/') + 1);
        spriteAnimation_ = &ScmlUiBuilder::CreateScmlObject(data, entity, FigureRenderer::PixelsPerUnit / WORLD_SCALE);
    }
    if (usesSpriteAnimation && !spriteAnimationDataPath.empty()) {
        const ScmlUiManager& manager = *GameManager::Instance()->ScmlUiManager();
        spriteAnimation_ = &manager.CreateScmlUiObject(spriteAnimationDataPath, entityName);
    }
    if (spriteAnimation_) spriteAnimation_->Object().SetParent(&parent, Engine::Keep::Local);

    if (usesSkeletalAnimation && !skeletonDataPath2D.empty()) CreateSpine2D(skeletonDataPath2D, parent, playIdle);
    if (usesSkeletalAnimation && !skeletonDataPathUi.empty()) CreateSpineUi(skeletonDataPathUi, parent, playIdle);
    if (AnimationState* state = State()) state->Completed.Add(this, &Animatable::HandleAnimationFinished);
}

FigureRenderer* Animatable::CreateSpine2D(const std::string& skeletonDataPath, SceneObject& parent, bool playIdle) {
    world_ = CreateSkeleton<FigureRenderer>(skeletonDataPath, parent, WORLD_SCALE, playIdle);
    return world_.Get();
}

FigureGraphic* Animatable::CreateSpineUi(const std::string& skeletonDataPath, SceneObject& parent, bool playIdle) {
    ui_ = CreateSkeleton<FigureGraphic>(skeletonDataPath, parent, UI_SCALE, playIdle);
    return ui_.Get();
}

void Animatable::Clear() {
    if (AnimationState* state = State()) state->Completed.Remove(this, &Animatable::HandleAnimationFinished);
    if (spriteAnimation_) Engine::Destroy(spriteAnimation_->Object());
    if (world_) Engine::Destroy(world_->Object());
    if (ui_) Engine::Destroy(ui_->Object());
    spriteAnimation_ = nullptr;
    world_ = nullptr;
    ui_ = nullptr;
    savedTimeScale_ = NOT_PAUSED;
}

void Animatable::ForSkeletons(const auto& call) const {
    if (world_) call(static_cast<Figure&>(*world_));
    if (ui_) call(static_cast<Figure&>(*ui_));
}

AnimationState* Animatable::State() const {
    if (spriteAnimation_) return &spriteAnimation_->Animator()->State();
    if (ui_) return &ui_->State();
    return world_ ? &world_->State() : nullptr;
}

const Engine::ScmlAnimation* Animatable::FindAnimation(std::string_view name) const {
    if (spriteAnimation_) return spriteAnimation_->Entity().FindAnimation(name);
    if (ui_) return ui_->Data()->Entity().FindAnimation(name);
    return world_ ? world_->Data()->Entity().FindAnimation(name) : nullptr;
}

SceneObject* Animatable::GetChildTransform() const {
    if (spriteAnimation_) return &spriteAnimation_->Object();
    if (ui_) return &ui_->Object();
    return world_ ? &world_->Object() : nullptr;
}

std::string Animatable::Name() const {
    if (ui_) return ui_->Object().Name();
    const SceneObject* object = world_ ? &world_->Object() : GetChildTransform();
    return object ? object->Name() : "<unknown>";
}

void Animatable::PlayAnimation(std::string_view name, float speed, bool isLooping) {
    const Engine::ScmlAnimation* animation = FindAnimation(name);
    if (!animation) return;
    SetAnimationSpeed(speed);
    if (spriteAnimation_) spriteAnimation_->Animator()->State().Set(*animation, isLooping);
    ForSkeletons([&](Figure& skeleton) { skeleton.Play(name, isLooping); });
}

void Animatable::QueueAnimation(std::string_view name, bool isLooping) {
    if (const auto* animation = FindAnimation(name)) State()->Add(*animation, isLooping);
}

bool Animatable::IsAnimationQueueEmpty() const { return State() && !State()->Next(); }

float Animatable::GetAnimationDuration(std::string_view name) const {
    const auto* animation = FindAnimation(name);
    return animation ? animation->length / 1000 : 0;
}

float Animatable::GetCurrentAnimationDuration() const { return GetAnimationDuration(GetCurrentAnimationName()); }

std::string Animatable::GetCurrentAnimationName() const {
    const auto* current = State() ? State()->Current() : nullptr;
    return current ? current->animation->name : "";
}

bool Animatable::IsCurrentAnimationLooping() const {
    const auto* current = State() ? State()->Current() : nullptr;
    return current && current->loops;
}

void Animatable::Pause() {
    if (spriteAnimation_) return spriteAnimation_->Animator()->Pause();
    if (!State() || savedTimeScale_ != NOT_PAUSED) return;
    savedTimeScale_ = State()->TimeScale();
    State()->SetTimeScale(0);
}

void Animatable::UnPause() {
    if (spriteAnimation_) return spriteAnimation_->Animator()->Unpause();
    if (State() && savedTimeScale_ != NOT_PAUSED) State()->SetTimeScale(savedTimeScale_);
    savedTimeScale_ = NOT_PAUSED;
}

void Animatable::ResetProgress() {
    if (spriteAnimation_) spriteAnimation_->Animator()->State().Restart();
    ForSkeletons([](Figure& skeleton) { skeleton.State().Restart(); });
}

void Animatable::ForceUpdateAnimator() {
    if (spriteAnimation_) spriteAnimation_->Animator()->Update(0);
}

void Animatable::Enable() {
    if (spriteAnimation_) spriteAnimation_->SetEnabled(true);
    if (world_) world_->SetEnabled(true);
    if (ui_) ui_->SetEnabled(true);
}

void Animatable::Disable() {
    if (spriteAnimation_) spriteAnimation_->SetEnabled(false);
}

float Animatable::GetAnimationSpeed() const {
    if (spriteAnimation_) return spriteAnimation_->Animator()->State().TimeScale();
    if (world_) return world_->TimeScale();
    return ui_ ? ui_->TimeScale() : 0;
}

void Animatable::SetAnimationSpeed(float speed) {
    if (spriteAnimation_) spriteAnimation_->Animator()->State().SetTimeScale(speed);
    ForSkeletons([&](Figure& skeleton) { skeleton.SetTimeScale(speed); });
}

void Animatable::ApplyCharacterMap(std::string_view name) {
    if (spriteAnimation_) spriteAnimation_->Animator()->ApplyCharacterMap(name);
    ForSkeletons([&](Figure& skeleton) { SpriterCharmapSupportInSpine::ApplySkinByName(skeleton, name); });
}

void Animatable::ApplyCharacterMapsInstantly(const std::vector<std::string>& names) {
    for (const std::string& name : names) ApplyCharacterMap(name);
    ForceUpdateAnimator();
}

void Animatable::SetToSilhouette() {
    constexpr Engine::Color Black{0, 0, 0, 1};
    if (spriteAnimation_) spriteAnimation_->Animator()->SetColor(Black);
    if (world_) world_->SetColor({0, 0, 0, world_->GetColor().a});
    if (ui_) ui_->SetColor(Black);
}

void Animatable::SetRenderersAlpha(float alpha) {
    if (spriteAnimation_) spriteAnimation_->Animator()->SetAlpha(alpha);
    if (world_) Brimwick::Extensions::SetAlpha(*world_, alpha);
    if (ui_) Brimwick::Extensions::SetAlpha(*ui_, alpha);
}

void Animatable::SetMaterial(const std::shared_ptr<Engine::Material>& material) {
    if (spriteAnimation_) spriteAnimation_->Animator()->SetMaterial(material);
    if (world_) AtlasAssetEngineSprites::CloneAnimationMaterials(*material, *world_);
    if (ui_) FailInUi("SetMaterial");
}

Engine::Rect Animatable::Bounds() const {
    if (spriteAnimation_) return spriteAnimation_->Animator()->GetBounds();
    if (ui_) FailInUi("Bounds");
    return world_ ? world_->Bounds() : Engine::Rect();
}

void Animatable::SetAnimationLocalPosition(float x, float y, float z) {
    if (SceneObject* object = GetChildTransform()) object->SetLocalPosition({x, y, z});
}

void Animatable::SetFlipX(bool isFacingRight) {
    const float sign = isFacingRight ? -1 : 1;
    if (spriteAnimation_) {
        SceneObject& object = spriteAnimation_->Object();
        object.SetLocalScale({sign * std::abs(object.LocalScale().x), object.LocalScale().y, object.LocalScale().z});
    }
    const auto flip = [&](Figure& skeleton, SceneObject& object) {
        skeleton.SetScale({sign, skeleton.Scale().y});
        const Vec3 position = object.LocalPosition();
        object.SetLocalPosition({sign * std::abs(position.x), position.y, position.z});
    };
    if (world_) flip(*world_, world_->Object());
    if (ui_) flip(*ui_, ui_->Object());
}

float Animatable::GetScaleX() const {
    if (spriteAnimation_) return spriteAnimation_->Object().LocalScale().x;
    if (world_) return world_->Scale().x;
    return ui_ ? ui_->Scale().x : 1;
}

std::string Animatable::GetSuitableIdleAnimationName(const Engine::SkeletonData& skeletonData) {
    const Engine::ScmlEntity& entity = skeletonData.Entity();
    for (const char* name : IDLE_NAMES) {
        if (entity.FindAnimation(name)) return name;
    }
    if (entity.animations.size() != 1) {
        Logging::LogError(
            "Idle animation is not found, fallback using first animation in skeletonData,consider adding animation "
            "name to supported animation list");
    }
    if (entity.animations.empty()) return "argh";
    const std::string& first = entity.animations.front().name;
    Logging::LogError("Using animation " + first);
    return first;
}

}  // namespace Qarn
