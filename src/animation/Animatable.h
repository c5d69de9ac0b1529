#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "animation/AnimatedFigure.h"
#include "engine/base/Event.h"

namespace Engine {
class FigureRenderer;
}
namespace SpriteAnimIntegration {
class BaseScmlBehaviour;
}

namespace Qarn {

// Whatever moves by animations: units, towers, projectiles and effects, in the battle and in the UI. Before Init, and
// once its object has been destroyed, it shows nothing, and all calls do nothing.
class Animatable : public Engine::WeakTarget {
    using SceneObject = Engine::SceneObject;

public:
    static constexpr float DEFAULT_ANIMATION_SPEED = 1;

    // Whether each part is an object of its own, or the figure a skeleton that draws them all at once.
    static inline bool usesSpriteAnimation = false;

    // The animation's name, at the end of each pass.
    Engine::Event<const std::string&> AnimationFinished;

    // Shows a figure in the world or in the UI. Skeletons are found by the path of their data,
    // "unit/grunt.scml/grunt_grunt_SkeletonData"; parts as objects at "unit/grunt.scml/grunt", and in the UI by project
    // and entity. Without data there is nothing to show.
    void Init2D(SceneObject& parent, const std::string& spriteAnimationPath, const std::string& skeletonDataPath,
                bool playIdle = true);
    void InitUi(SceneObject& parent, const std::string& spriteAnimationDataPath, const std::string& entityName,
                const std::string& skeletonDataPath);
    // Destroys what it shows.
    void Clear();

    std::string Name() const;
    SceneObject* GetChildTransform() const;
    // None if it shows something else.
    SpriteAnimIntegration::BaseScmlBehaviour* MaybeGetSpriter() const;
    Engine::FigureRenderer* MaybeGetSpine2D() const;

    // Animations that it doesn't have change nothing.
    void PlayAnimation(std::string_view name, bool isLooping) {
        PlayAnimation(name, DEFAULT_ANIMATION_SPEED, isLooping);
    }
    void PlayAnimation(std::string_view name, float speed, bool isLooping);
    void QueueAnimation(std::string_view name, bool isLooping = false);
    bool IsAnimationQueueEmpty() const;

    bool HasAnimation(std::string_view name) const { return FindAnimation(name) != nullptr; }
    // In seconds; 0 if there is none.
    float GetAnimationDuration(std::string_view name) const;
    float GetCurrentAnimationDuration() const { return GetAnimationDuration(GetCurrentAnimationName()); }
    std::string GetCurrentAnimationName() const;
    bool IsCurrentAnimationLooping() const;

    // Pausing twice is pausing once.
    void Pause();
    void UnPause();
    void StopAllAnimations() { SetAnimationSpeed(0); }
    void ResetProgress();
    // Shows at once what has just been changed.
    void ForceUpdateAnimator();
    void Enable();
    void Disable();

    float GetAnimationSpeed() const;
    void SetAnimationSpeed(float speed);

    // On top of what it wears: the last map that names a drawing wins.
    void ApplyCharacterMap(std::string_view name);
    void ApplyCharacterMapsInstantly(const std::vector<std::string>& names);

    void SetToSilhouette();
    void SetRenderersAlpha(float alpha);
    // Throws for a skeleton in the UI, and so does Bounds.
    void SetMaterial(const std::shared_ptr<Engine::Material>& material);
    Engine::Rect Bounds() const;

    void SetAnimationLocalPosition(float x, float y, float z);
    // Figures are drawn facing left.
    void SetFlipX(bool isFacingRight);
    float GetScaleX() const;

    // The first of the usual names that the figure has, or else its first animation.
    static std::string GetSuitableIdleAnimationName(const Engine::ScmlEntity& entity);

private:
    void Show(std::unique_ptr<AnimatedFigure> figure, bool playIdle);
    // None if there is nothing to call.
    AnimatedFigure* Figure() const { return figure_ && figure_->Renderer() ? figure_.get() : nullptr; }
    const Engine::AnimationState::Entry* CurrentAnimation() const;
    const Engine::ScmlAnimation* FindAnimation(std::string_view name) const;
    void HandleAnimationFinished(const std::string& name) { AnimationFinished(name); }

    std::unique_ptr<AnimatedFigure> figure_;
};

}  // namespace Qarn
