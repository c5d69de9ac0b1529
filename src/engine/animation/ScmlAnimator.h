#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimationState.h"
#include "engine/animation/ScmlPose.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Plays one entity of a project and hands each frame, piece by piece, to a class that shows it.
class ScmlAnimator {
public:
    ScmlAnimator(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity);
    virtual ~ScmlAnimator() = default;

    const ScmlEntity& Entity() const { return entity_; }
    // What ends, in which speed it runs, and what follows.
    AnimationState& State() { return state_; }

    // Which asset stands for a file of the project.
    void SetSprite(int folderId, int fileId, Sprite sprite);
    void SetSound(int folderId, int fileId, std::string sound);

    // Unknown animations and maps change nothing.
    void Play(std::string_view animation);
    void Queue(std::string_view animation);
    void ApplyCharacterMap(std::string_view name);

    void Pause() { isPaused_ = true; }
    void Unpause() { isPaused_ = false; }

    // Lets time pass and shows the frame: its sprites, the sounds that fell due, points, boxes. Events come last.
    void Update(float milliseconds);
    Event<const std::string&> EventTriggered;

    // Of the frame that is shown; none if it has no tags.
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
    std::vector<Sprite> sprites_;  // as the project's files
    std::vector<std::string> sounds_;
    ScmlSkins skins_;
    std::vector<ScmlCue> cues_;  // of this frame
    ScmlPose pose_;
};

}  // namespace Engine
