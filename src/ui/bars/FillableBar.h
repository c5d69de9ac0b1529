#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

// Base class of components that show a part of a maximum, such as "18 / 20".
class FillableBar : public Engine::Component {
public:
    // Without a maximum only the value is shown.
    void UpdateBar(std::int32_t newValue, std::int32_t newMaxValue);
    std::int32_t MaxValue() const { return maxValue_; }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> barText_;
    Engine::Ref<Engine::Image> fillBar_;
    std::int32_t maxValue_ = 0;
};

}  // namespace Qarn
