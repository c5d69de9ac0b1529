#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Engine {
class Button;
class CanvasGroup;
class Image;
}  // namespace Engine

namespace Qarn {

class LocRichText;

// Component of the button that lets the next wave come at once. It fills up until the wave comes by itself.
class CallWaveButton final : public Engine::Component {
public:
    Engine::Event<> Clicked;

    static constexpr float SCALE_MIN = 0.95f, SCALE_MAX = 1.025f, SCALE_DURATION = 0.5f;
    static constexpr float FADEOUT_SCALE_MAX = 1.2f;
    static constexpr float FADEOUT_DURATION = 0.4f;  // until then, nobody can call the wave after it
    // The part of the picture that the button's frame leaves visible.
    static constexpr float NEXT_WAVE_FILL_MIN = 0.07f, NEXT_WAVE_FILL_MAX = 0.92f;

    // The first wave waits until the player calls it.
    void Init(bool isFirstWave);
    void SetFillPercent(float fillPercent);
    // Lets the button fade, and destroys it.
    void Kill();
    bool IsLeaving() const { return isLeaving_; }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Image> fillBarImage_;
    Engine::Ref<LocRichText> locText_;
    Engine::Ref<Engine::Button> button_;
    Engine::Ref<Engine::CanvasGroup> canvasGroup_;
    Engine::Tween callButtonScaleSequence_;
    bool isLeaving_ = false;
};

}  // namespace Qarn
