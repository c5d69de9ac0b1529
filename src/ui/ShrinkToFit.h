#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

// Component that makes its object smaller while it is wider than its parent.
class ShrinkToFit final : public Engine::Component {
public:
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    float margin_ = 0;  // that it keeps at the left and right
};

}  // namespace Qarn
