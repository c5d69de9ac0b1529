#pragma once

#include "engine/scene/Component.h"

namespace Qarn::UI {

// Component that shows figures only while there is room for them at the right of a board, whose width depends on what
// the player has. Where the screen is too narrow for them, they move towards its middle.
class ShownBeside final : public Engine::Component {
public:
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> figures_, board_;
    float room_ = 550;  // in units
    float reach_ = 0;   // how far they reach to the right of the middle, in units; 0 if they don't move
};

}  // namespace Qarn::UI
