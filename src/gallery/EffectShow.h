#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class Toggle;
}
namespace Qarn {
struct EffectData;
class UnitModel;
}  // namespace Qarn

namespace Gallery {

// Page that plays each effect of the battle again and again, on a unit of its own, and the marks of units.
class EffectShow final : public Engine::Component {
public:
    void OnStart() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowFirst();
    void ShowByNight(bool isNight);

    static constexpr float Interval = 3;  // between two shows, in seconds

    struct Act {
        const Qarn::EffectData* effect;
        Qarn::UnitModel* unit;
    };
    Engine::Ref<Engine::Toggle> night_;
    std::vector<Act> acts_;
    float timeLeft_ = 0;  // until the next show
};

}  // namespace Gallery
