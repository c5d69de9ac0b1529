#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimationState.h"
#include "engine/animation/ScmlPose.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Plays an entity of an SCML project. Derived classes get the sprites, sounds, points and boxes of each frame and show
// them.
class ScmlAnimator {
public:
    ScmlAnimator(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity);
    virtual ~ScmlAnimator() = default;

    const ScmlEntity& Entity() const { return entity_; }
    // The current animation, its speed and the queue.
    AnimationState& State() { return state_; }

    // Sets the asset to use for a file of the project.
    void SetSprite(int folderId, int fileId, Sprite sprite);
    void SetSound(int folderId, int fileId, std::string sound);

    // Unknown names are ignored.
    void Play(std::string_view animation);
    void Queue(std::string_view animation);
    void ApplyCharacterMap(std::string_view name);

    void Pause() { isPaused_ = true; }
    void Unpause() { isPaused_ = false; }

    // Advances the animation, and passes the new frame to the functions below: sprites, sounds, points, then boxes.
    // EventTriggered is raised last.
    void Update(float milliseconds);
    Event<const std::string&> EventTriggered;

    // Tags of the current time; null if there are none.
    const std::vector<std::string>* AnimationTags() const;

protected:
    virtual void Animate();
    virtual void ApplySpriteTransform(const Sprite& drawing, const ScmlSprite& sprite) = 0;
    virtual void PlaySound(const std::string& sound, const ScmlCue& cue) = 0;
    virtual void ApplyPointTransform(const std::string& name, const ScmlTransform& transform) = 0;
    virtual void ApplyBoxTransform(const ScmlObjectInfo& info, const ScmlObject& box) = 0;

private:
    int FileOf(int folderId, int fileId) const;

    std::shared_ptr<const ScmlProject> project_;
    const ScmlEntity& entity_;
    AnimationState state_;
    bool isPaused_ = false;
    std::vector<Sprite> sprites_;      // one for each file of the project
    std::vector<std::string> sounds_;  // one for each file of the project
    ScmlSkins skins_;
    std::vector<ScmlCue> cues_;  // reached in this frame
    ScmlPose pose_;
};

}  // namespace Engine
