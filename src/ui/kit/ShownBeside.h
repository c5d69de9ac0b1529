#pragma once

#include "engine/scene/Component.h"

namespace Qarn::UI {

// Component that shows figures only while there is room for them at the right of a board, whose width depends on what
// the player has.
class ShownBeside final : public Engine::Component {
public:
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> figures_, board_;
    float room_ = 550;  // in units
};

}  // namespace Qarn::UI
