#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"

namespace Engine {
class Label;
}

namespace Qarn {

// Component that shows the mana for an enemy where it fell. Its clip destroys it.
class ManaReward final : public Engine::Component {
public:
    void Init(std::int32_t mana, const Engine::Vec2& position);

    void Destroy() { Engine::Destroy(Object()); }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> text_;
};

}  // namespace Qarn
