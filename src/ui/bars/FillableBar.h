#pragma once

#include <cstdint>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

// Base class of components that show an amount, such as "120", or a part of a maximum, such as "18 / 20". Animated, the
// amount counts up or down to its new value.
class FillableBar : public Engine::Component {
public:
    static constexpr float TWEEN_DURATION = 1;

    // Without a maximum only the value is shown.
    void UpdateBar(std::int32_t newValue, std::int32_t newMaxValue = 0, bool animate = false);
    std::int32_t MaxValue() const { return maxValue_; }

    void Fields(Engine::FieldReader& f) override;

protected:
    // The running count of UpdateBar.
    Engine::Tween& Counting() { return counting_; }

private:
    void Show(double value);

    Engine::Ref<Engine::Label> barText_;  // may be null
    Engine::Ref<Engine::Image> fillBar_;
    std::int32_t maxValue_ = 0;
    double shownValue_ = 0;
    Engine::Tween counting_;
};

}  // namespace Qarn
