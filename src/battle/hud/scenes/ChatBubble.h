#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
class Label;
}  // namespace Engine

namespace Qarn {

class BattleOverlay;
class UnitModel;

// Component of a speech bubble, which follows the unit that speaks. If the unit has gone, it stays where that was last.
class ChatBubble final : public Engine::Component {
public:
    static constexpr float SCALE_DURATION = 0.3f, FADE_DURATION = 0.2f;

    void Init(const BattleOverlay& overlay, const UnitModel& unit, const std::string& textKey, float duration);
    // `dt` is the battle's time, though the bubble is part of the UI.
    void UpdateTick(float dt);

    void Fields(Engine::FieldReader& f) override;

private:
    void UpdateTracking();

    Engine::Ref<Engine::Label> text_;
    Engine::Ref<Engine::CanvasGroup> canvasGroup_;
    Engine::Ref<Engine::SceneObject> tail_;
    const BattleOverlay* overlay_ = nullptr;
    const UnitModel* trackingUnit_ = nullptr;  // exists until the battle is reset, and so does the bubble
    float duration_ = 0, time_ = 0;
};

}  // namespace Qarn
