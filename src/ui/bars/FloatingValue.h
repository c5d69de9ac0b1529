#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Qarn {

ENGINE_ENUM(FloatingValueType, std::int32_t, SPENT_MANA, BONUS_MANA, GAINED_RESULTS)

// Component of a number that appears beside a bar, and goes by itself.
class FloatingValue final : public Engine::Component {
public:
    // Positive numbers get a plus sign. The position is relative to the parent's centre.
    void Init(std::int32_t value, FloatingValueType type, const Engine::Vec2& startPosition);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> text_;
};

}  // namespace Qarn
