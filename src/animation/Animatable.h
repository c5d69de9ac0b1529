#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "animation/scml/ScmlBehaviour.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/base/Event.h"

namespace Qarn {

// Whatever moves by animations: units, towers, projectiles and effects, in the battle and in the UI. There are two ways
// to show them: as a figure that draws all of its parts at once, which is what the game uses, or as one whose parts are
// objects of their own.
class Animatable : public Engine::Watched {
    using Behaviour = SpriteAnimIntegration::BaseScmlBehaviour;
    using SceneObject = Engine::SceneObject;

public:
    static constexpr float DEFAULT_ANIMATION_SPEED = 1;

    // Which of the two ways Init may use.
    static inline bool usesSpriteAnimation = false;
    static inline bool usesSkeletalAnimation = true;

    // The animation's name, at the end of each pass.
    Engine::Event<const std::string&> AnimationFinished;

    // Figures in the world and in the UI, by the paths of their data; an empty path makes nothing, and so does one
    // without data. Parts as objects are found at "unit/grunt.scml/grunt", and in the UI by project and entity.
    void Init(SceneObject& parent, const std::string& spriteAnimationPath, const std::string& spriteAnimationDataPath,
              const std::string& entityName, const std::string& skeletonDataPath2D,
              const std::string& skeletonDataPathUi, bool playIdle);
    void Init2D(SceneObject& parent, const std::string& spriteAnimationPath, const std::string& skeletonDataPath,
                bool playIdle = true) {
        Init(parent, spriteAnimationPath, {}, {}, skeletonDataPath, {}, playIdle);
    }
    void InitUi(SceneObject& parent, const std::string& spriteAnimationDataPath, const std::string& entityName,
                const std::string& skeletonDataPath) {
        Init(parent, {}, spriteAnimationDataPath, entityName, {}, skeletonDataPath, true);
    }
    // None without data.
    Engine::FigureRenderer* CreateSpine2D(const std::string& skeletonDataPath, SceneObject& parent, bool playIdle);
    Engine::FigureGraphic* CreateSpineUi(const std::string& skeletonDataPath, SceneObject& parent, bool playIdle);
    // Destroys what it shows.
    void Clear();

    std::string Name() const;
    Behaviour* MaybeGetSpriter() const { return spriteAnimation_.Get(); }
    Engine::FigureRenderer* MaybeGetSpine2D() const { return world_.Get(); }
    SceneObject* GetChildTransform() const;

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
    float GetCurrentAnimationDuration() const;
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
    // Figures that draw themselves at once stay as they are.
    void Disable();

    float GetAnimationSpeed() const;
    void SetAnimationSpeed(float speed);

    // On top of what it wears: the last map that names a drawing wins.
    void ApplyCharacterMap(std::string_view name);
    void ApplyCharacterMapsInstantly(const std::vector<std::string>& names);

    void SetToSilhouette();
    void SetRenderersAlpha(float alpha);
    // Throws for a figure in the UI, and so does Bounds.
    void SetMaterial(const std::shared_ptr<Engine::Material>& material);
    Engine::Rect Bounds() const;

    void SetAnimationLocalPosition(float x, float y, float z);
    // Figures are drawn facing left.
    void SetFlipX(bool isFacingRight);
    float GetScaleX() const;

    // The first of the usual names that the figure has, or else its first animation.
    static std::string GetSuitableIdleAnimationName(const Engine::SkeletonData& skeletonData);

private:
    // Calls it with those that there are.
    void ForSkeletons(const auto& call) const;
    Engine::AnimationState* State() const;
    const Engine::ScmlAnimation* FindAnimation(std::string_view name) const;
    void HandleAnimationFinished(const std::string& name) { AnimationFinished(name); }

    Engine::Ref<Behaviour> spriteAnimation_;
    Engine::Ref<Engine::FigureRenderer> world_;
    Engine::Ref<Engine::FigureGraphic> ui_;
    float savedTimeScale_ = -1;  // unless it is paused
};

}  // namespace Qarn
