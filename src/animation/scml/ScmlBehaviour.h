#pragma once

#include <memory>
#include <string>

#include "animation/scml/EngineAnimator.h"
#include "animation/scml/ScmlData.h"

namespace SpriteAnimIntegration {

// Base component of a figure whose parts are scene objects. Without data it does nothing.
class BaseScmlBehaviour : public Engine::Component {
public:
    // Number of the project's pixels in one unit of the scene.
    float PixelsPerUnit() const { return ppu_; }
    const Engine::ScmlEntity& Entity() const { return scmlData_->model->entities.at(entityIndex_); }
    // Null until the object is first active.
    BaseEngineAnimator* Animator() const { return animator_.get(); }

    float Alpha() const { return animator_->Alpha(); }
    void SetAlpha(float alpha) { animator_->SetAlpha(alpha); }
    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // Must be called before the object is first active.
    void Init(std::shared_ptr<const ScmlData> data, int entityIndex, ChildData childData, float ppu,
              bool useNativeTags);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

protected:
    virtual std::unique_ptr<BaseEngineAnimator> CreateAnimator(const Engine::ScmlEntity& entity) = 0;

    std::shared_ptr<const ScmlData> scmlData_;
    ChildData childData_;
    float ppu_ = 100;

private:
    int sortingLayer_ = 0, sortingOrder_ = 0;
    int entityIndex_ = 0;
    bool useNativeTags_ = false;  // sets the object's tag to that of the animation
    std::string defaultTag_;
    std::unique_ptr<BaseEngineAnimator> animator_;
};

// A figure in the world.
class ScmlBehaviour final : public BaseScmlBehaviour {
    std::unique_ptr<BaseEngineAnimator> CreateAnimator(const Engine::ScmlEntity& entity) override;
};

// A figure in the UI.
class ScmlUiBehaviour final : public BaseScmlBehaviour {
    std::unique_ptr<BaseEngineAnimator> CreateAnimator(const Engine::ScmlEntity& entity) override;
};

}  // namespace SpriteAnimIntegration
