#pragma once

#include "battle/units/views/UnitUiView.h"
#include "engine/templates/Template.h"

namespace Engine {
class Button;
}

namespace Qarn {

// Component of a button with the picture of an enemy that the player hasn't met before.
class NewEnemyIndicator final : public Engine::Component {
public:
    Engine::Event<NewEnemyIndicator&> Clicked;

    void Init(const UnitType& type);
    const UnitType& Type() const { return *unitType_; }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    const UnitType* unitType_ = nullptr;
    Engine::TemplateOf<UnitUiView> unitViewPrefab_;
    Engine::Ref<Engine::SceneObject> unitViewParent_;
    Engine::Ref<Engine::Button> iconButton_;
};

}  // namespace Qarn
