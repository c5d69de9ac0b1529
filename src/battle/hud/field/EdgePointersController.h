#pragma once

#include <cstdint>
#include <vector>

#include "battle/hud/field/EdgePointer.h"
#include "engine/templates/Template.h"

namespace Qarn {

class FightController;

// Component that points at what the player should see, but is off the screen or behind the UI: where the next wave
// enters the field, before the first one what has to be defended, and enemies that will soon arrive there. The pointers
// are below its object.
class EdgePointersController final : public Engine::Component {
public:
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Pointers of one kind. Those that aren't needed now are hidden.
    struct Pointers {
        Engine::TemplateOf<EdgePointer> prefab;
        std::vector<EdgePointer*> pointers;
        std::size_t shown = 0;
    };
    struct Hazard {
        std::int32_t node;  // of the walk graph, where the enemy arrives
        Engine::Vec2 position;
    };

    // Finds, for each point where enemies will soon arrive, the last one of those that the player doesn't see.
    void FindHazards(const FightController& fight);
    void PointAt(Pointers& pointers, const BattleOverlay& overlay, const Engine::Vec2& levelPoint);
    static void HideRest(Pointers& pointers);

    Pointers wavePointers_, defendPointers_, hazardIndicators_;
    std::vector<Hazard> hazards_;
};

}  // namespace Qarn
