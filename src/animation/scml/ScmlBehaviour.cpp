/*
 * Connects a scene object to the animator that shows its figure. The data comes from Init or from
 * the serialized fields and must be there when OnCreate runs, which builds the animator, gives it
 * the project's sprites and sounds and shows the first pose. OnUpdate then advances it. The
 * derived classes decide which kind of animator is built.
 */
#include "animation/scml/ScmlBehaviour.h"

#include <utility>

#include "engine/templates/FieldReader.h"

namespace SpriteAnimIntegration {

ENGINE_COMPONENT(ScmlBehaviour);
ENGINE_COMPONENT(ScmlUiBehaviour);

void BaseScmlBehaviour::Init(std::shared_ptr<const ScmlData> data, int entityIndex, ChildData childData, float ppu,
                             bool useNativeTags) {
    scmlData_ = std::move(data);
    entityIndex_ = entityIndex;
    childData_ = std::move(childData);
    ppu_ = ppu;
    useNativeTags_ = useNativeTags;
}

void BaseScmlBehaviour::OnCreate() {
    // Leaves animator_ null, which OnUpdate checks for.
    if (!scmlData_) return;
    animator_ = CreateAnimator(Entity());
    for (const ScmlFileEntry& entry : scmlData_->fileEntries) {
        if (entry.sprite) {
            animator_->SetSprite(entry.folderId, entry.fileId, entry.sprite);
        } else {
            animator_->SetSound(entry.folderId, entry.fileId, entry.sound);
        }
    }
    // Saved before OnUpdate first replaces the tag, to be restored while an animation has no tags.
    if (useNativeTags_) defaultTag_ = Object().Tag();
    // Comes after the loop, so that the first pose already finds its sprites.
    animator_->Update(0);
}

void BaseScmlBehaviour::OnUpdate(float dt) {
    if (!animator_) return;
    // Copied before the update, because the animator reads them while it places the sprites. A
    // change through the setters shows from the next update on.
    animator_->SetSortingLayer(sortingLayer_);
    animator_->SetSortingOrder(sortingOrder_);
    animator_->State().SetRealTime(Object().FollowsRealTime());
    // The animator counts in milliseconds: a dt of 0.016 becomes 16.
    animator_->Update(dt * 1000);
    if (!useNativeTags_) return;
    const auto* tags = animator_->AnimationTags();
    Object().SetTag(tags && !tags->empty() ? tags->front() : defaultTag_);
}

void BaseScmlBehaviour::Fields(Engine::FieldReader& f) {
    f("sortingLayer", sortingLayer_)("sortingOrder", sortingOrder_)("ppu", ppu_)("childData", childData_);
    f("entityIndex", entityIndex_)("scmlData", scmlData_)("useNativeTags", useNativeTags_);
}

std::unique_ptr<BaseEngineAnimator> ScmlBehaviour::CreateAnimator(const Engine::ScmlEntity& entity) {
    return std::make_unique<EngineAnimator>(scmlData_->model, entity, childData_, ppu_);
}

std::unique_ptr<BaseEngineAnimator> ScmlUiBehaviour::CreateAnimator(const Engine::ScmlEntity& entity) {
    return std::make_unique<EngineUiAnimator>(scmlData_->model, entity, childData_, ppu_);
}

}  // namespace SpriteAnimIntegration
