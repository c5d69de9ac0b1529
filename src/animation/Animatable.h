#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "animation/AnimatedFigure.h"
#include "engine/async/Promise.h"
#include "engine/base/Event.h"

namespace Engine {
class FigureRenderer;
}
namespace SpriteAnimIntegration {
class BaseScmlBehaviour;
}

namespace Qarn {

// An animated figure, such as a unit, a tower, a projectile or an effect, in the battle or in the UI. Before Init, and
// after its object has been destroyed, all calls do nothing.
class Animatable : public Engine::WeakTarget {
    using SceneObject = Engine::SceneObject;

public:
    static constexpr float DEFAULT_ANIMATION_SPEED = 1;

    // Whether each part of a figure is a scene object. Otherwise the figure is a skeleton, which draws all parts at
    // once.
    static inline bool usesSpriteAnimation = false;

    // Raised with the animation's name each time that it ends, also if it loops.
    Engine::Event<const std::string&> AnimationFinished;

    // Loads a figure before it is needed, and keeps it until ResourcesCache::ResetSkeletonDataAsset.
    static Engine::Promise<> Load(const std::string& scmlFile, const std::string& entity);

    // These create the figure in the world or in the UI. `skeletonDataPath` is the path of a skeleton's data:
    // "unit/grunt.scml/grunt_grunt_SkeletonData". The other path is used if parts are scene objects:
    // "unit/grunt.scml/grunt". If there is no such data, nothing is shown.
    void Init2D(SceneObject& parent, const std::string& spriteAnimationPath, const std::string& skeletonDataPath,
                bool playIdle = true);
    void InitUi(SceneObject& parent, const std::string& spriteAnimationDataPath, const std::string& entityName,
                const std::string& skeletonDataPath, bool playIdle = true);
    // The same for the entity "grunt" of the project "unit/grunt.scml".
    void Init2DEntity(SceneObject& parent, const std::string& scmlFile, const std::string& entity,
                      bool playIdle = true);
    void InitUiEntity(SceneObject& parent, const std::string& scmlFile, const std::string& entity,
                      bool playIdle = true);
    // Destroys the figure's object.
    void Clear();

    std::string Name() const;
    SceneObject* GetChildTransform() const;
    // Return null if the figure is of the other kind.
    SpriteAnimIntegration::BaseScmlBehaviour* MaybeGetSpriter() const;
    Engine::FigureRenderer* MaybeGetSpine2D() const;

    // What the figure shows, with its animations. Null if it shows nothing.
    const Engine::ScmlEntity* Entity() const { return Figure() ? &Figure()->Entity() : nullptr; }

    // These do nothing if the figure has no such animation.
    void PlayAnimation(std::string_view name, bool isLooping) {
        PlayAnimation(name, DEFAULT_ANIMATION_SPEED, isLooping);
    }
    void PlayAnimation(std::string_view name, float speed, bool isLooping);
    void QueueAnimation(std::string_view name, bool isLooping = false);
    bool IsAnimationQueueEmpty() const;

    bool HasAnimation(std::string_view name) const { return FindAnimation(name) != nullptr; }
    // Returns the duration in seconds, or 0 if there is no such animation.
    float GetAnimationDuration(std::string_view name) const;
    float GetCurrentAnimationDuration() const { return GetAnimationDuration(GetCurrentAnimationName()); }
    std::string GetCurrentAnimationName() const;
    bool IsCurrentAnimationLooping() const;

    // Calls aren't counted: after two calls of Pause one of UnPause is enough.
    void Pause();
    void UnPause();
    void StopAllAnimations() { SetAnimationSpeed(0); }
    void ResetProgress();
    // Applies changes at once instead of in the next frame.
    void ForceUpdateAnimator();
    void Enable();
    void Disable();

    float GetAnimationSpeed() const;
    void SetAnimationSpeed(float speed);

    // Applies a character map, which replaces sprites, in addition to earlier ones. If several replace the same sprite,
    // the last one counts.
    void ApplyCharacterMap(std::string_view name);
    void ApplyCharacterMapsInstantly(const std::vector<std::string>& names);

    void SetToSilhouette();
    // Shows the figure reddened for a moment, because it was hit.
    void Flash();
    void SetRenderersAlpha(float alpha);
    // SetMaterial and Bounds throw for a skeleton in the UI.
    void SetMaterial(const std::shared_ptr<Engine::Material>& material);
    Engine::Rect Bounds() const;

    void SetAnimationLocalPosition(float x, float y, float z);
    // Mirrors the figure if it should face right, because figures are drawn facing left.
    void SetFlipX(bool isFacingRight);
    float GetScaleX() const;

    // Returns the first of the common idle animations that the figure has, or else its first animation.
    static std::string GetSuitableIdleAnimationName(const Engine::ScmlEntity& entity);

private:
    void Show(std::unique_ptr<AnimatedFigure> figure, bool playIdle);
    // Returns null if there is no figure or its object has been destroyed.
    AnimatedFigure* Figure() const { return figure_ && figure_->Renderer() ? figure_.get() : nullptr; }
    const Engine::AnimationState::Entry* CurrentAnimation() const;
    const Engine::ScmlAnimation* FindAnimation(std::string_view name) const;
    void HandleAnimationFinished(const std::string& name) { AnimationFinished(name); }

    std::unique_ptr<AnimatedFigure> figure_;
};

}  // namespace Qarn
