#pragma once

#include <memory>
#include <string>

#include "animation/scml/EngineAnimator.h"
#include "animation/scml/ScmlData.h"

namespace SpriteAnimIntegration {

// A figure whose parts are objects of their own. It stands still without data.
class BaseScmlBehaviour : public Engine::Component {
public:
    // Pixels of the project for a unit of the scene.
    float PixelsPerUnit() const { return ppu_; }
    const Engine::ScmlEntity& Entity() const { return scmlData_->model->entities.at(entityIndex_); }
    // None before the object is first active.
    BaseEngineAnimator* Animator() const { return animator_.get(); }

    float Alpha() const { return animator_->Alpha(); }
    void SetAlpha(float alpha) { animator_->SetAlpha(alpha); }
    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // Before the object is first active.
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
    bool useNativeTags_ = false;  // the object has the tag of the animation
    std::string defaultTag_;
    std::unique_ptr<BaseEngineAnimator> animator_;
};

// In the world.
class ScmlBehaviour final : public BaseScmlBehaviour {
    std::unique_ptr<BaseEngineAnimator> CreateAnimator(const Engine::ScmlEntity& entity) override;
};

// In the UI.
class ScmlUiBehaviour final : public BaseScmlBehaviour {
    std::unique_ptr<BaseEngineAnimator> CreateAnimator(const Engine::ScmlEntity& entity) override;
};

}  // namespace SpriteAnimIntegration
