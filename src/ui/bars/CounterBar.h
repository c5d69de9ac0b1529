#pragma once

#include <cstdint>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Engine {
class Label;
}

namespace Qarn {

// Base class of components that show an amount, which counts up and down to its new value.
class CounterBar : public Engine::Component {
public:
    static constexpr float TWEEN_DURATION = 1;

    void UpdateBar(std::int32_t newValue, bool animate = false);

    void Fields(Engine::FieldReader& f) override;

private:
    void Show(std::int32_t value);

    Engine::Ref<Engine::Label> barText_;
    std::int32_t shownValue_ = 0;
    Engine::Tween activeTween_;
};

}  // namespace Qarn
