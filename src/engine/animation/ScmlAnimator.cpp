/*
 * Plays an entity's animations and hands each frame to virtual functions. Update advances the
 * state, which reports the cues it passes, then samples the pose with the current skins, and
 * Animate passes on the result. Sprites and sounds are kept in arrays parallel to the project's
 * files, so a file index of the pose or of a cue finds its asset directly.
 */
#include "engine/animation/ScmlAnimator.h"

#include <algorithm>
#include <utility>

namespace Engine {

ScmlAnimator::ScmlAnimator(std::shared_ptr<const ScmlProject> project, const ScmlEntity& entity)
    : project_(std::move(project)), entity_(entity), sprites_(project_->files.size()), sounds_(project_->files.size()) {
    // Cues are only stored while the state advances, so that Update can handle them once the new
    // pose is known.
    state_.CueReached.Add([this](const ScmlCue& cue) { cues_.push_back(cue); });
    if (!entity_.animations.empty()) state_.Set(entity_.animations[0], entity_.animations[0].loops);
}

int ScmlAnimator::FileOf(int folderId, int fileId) const {
    const auto file = std::ranges::find_if(
        project_->files, [&](const ScmlFile& file) { return file.folder == folderId && file.id == fileId; });
    return file == project_->files.end() ? -1 : static_cast<int>(file - project_->files.begin());
}

void ScmlAnimator::SetSprite(int folderId, int fileId, Sprite sprite) {
    if (const int file = FileOf(folderId, fileId); file >= 0) sprites_[file] = std::move(sprite);
}

void ScmlAnimator::SetSound(int folderId, int fileId, std::string sound) {
    if (const int file = FileOf(folderId, fileId); file >= 0) sounds_[file] = std::move(sound);
}

void ScmlAnimator::Play(std::string_view name) {
    if (const ScmlAnimation* animation = entity_.FindAnimation(name)) state_.Set(*animation, animation->loops);
}

void ScmlAnimator::Queue(std::string_view name) {
    if (const ScmlAnimation* animation = entity_.FindAnimation(name)) state_.Add(*animation, animation->loops);
}

void ScmlAnimator::ApplyCharacterMap(std::string_view name) {
    const auto map = std::ranges::find(entity_.characterMaps, name, &ScmlCharacterMap::name);
    if (map != entity_.characterMaps.end()) skins_.Apply(*project_, *map);
}

void ScmlAnimator::Update(float milliseconds) {
    // A paused figure is still sampled and shown, so new sprites or character maps take effect.
    if (!isPaused_) state_.Advance(milliseconds / 1000);
    const auto* entry = state_.Current();
    if (!entry) return;
    // Sample takes times up to the length, so a later time shows the end of the animation.
    pose_.Sample(*project_, *entry->animation, std::min(state_.Time(), entry->animation->length), skins_.Shown());
    Animate();
    // The list is emptied before the handlers run, so the next frame doesn't repeat its cues.
    for (const ScmlCue& cue : std::exchange(cues_, {})) {
        if (cue.file < 0) EventTriggered(cue.name);
    }
}

void ScmlAnimator::Animate() {
    for (const ScmlSprite& sprite : pose_.sprites) ApplySpriteTransform(sprites_[sprite.file], sprite);
    for (const ScmlCue& cue : cues_) {
        if (cue.file >= 0) PlaySound(sounds_[cue.file], cue);
    }
    for (const ScmlObject& point : pose_.points) ApplyPointTransform(point.timeline->name, point.transform);
    for (const ScmlObject& box : pose_.boxes) {
        // Boxes without an object info have no size to pass on and are skipped.
        if (box.timeline->objectInfo >= 0) ApplyBoxTransform(entity_.objects[box.timeline->objectInfo], box);
    }
}

const std::vector<std::string>* ScmlAnimator::AnimationTags() const {
    const auto* entry = state_.Current();
    return entry ? entry->animation->TagsAt(state_.Time()) : nullptr;
}

}  // namespace Engine
