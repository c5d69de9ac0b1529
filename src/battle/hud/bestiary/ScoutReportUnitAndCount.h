#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Qarn {

struct UnitType;

// Component of battle/EnemyCount: an enemy that will come in a battle, and how many there will be. Those that the
// player has never met are black.
class ScoutReportUnitAndCount final : public Engine::Component {
public:
    Engine::Event<const UnitType&> Clicked;

    void Init(const UnitType& type, std::int32_t count);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    const UnitType* unitType_ = nullptr;
    Engine::Ref<Engine::SceneObject> scmlRoot_;
    Engine::Ref<Engine::Label> unitCountText_;
};

}  // namespace Qarn
