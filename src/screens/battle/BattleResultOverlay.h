#pragma once

#include <vector>

#include "battle/states/BattleResultController.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

class FloatingValue;

// Component that shows over the battlefield how the battle ended, and what it has brought.
class BattleResultOverlay final : public Engine::Component {
public:
    Engine::Event<> AgainClicked, LeaveClicked;

    void Show(const BattleResult& result);
    // Shows what the player has. To be called again when another screen has borrowed the panel meanwhile.
    void ShowTopPanel();

    void Again() { AgainClicked(); }
    void Leave() { LeaveClicked(); }

    void Fields(Engine::FieldReader& f) override;

private:
    void ShowGain(Engine::SceneObject* bar, std::int32_t amount) const;

    Engine::Ref<Engine::Image> ribbon_;
    Engine::Ref<Engine::Label> title_, gold_, experience_;
    Engine::Ref<Engine::SceneObject> victory_;  // what is only shown after a victory
    std::vector<Engine::Ref<Engine::SceneObject>> stars_;
    Engine::TemplateOf<FloatingValue> floatingValuePrefab_;
};

}  // namespace Qarn
