#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

// Component that keeps the object away from the left and right edges of the screen. Wide phones have a camera and round
// corners there.
class ScreenEdges final : public Engine::Component {
public:
    void OnEnable() override { Fit(); }
    void OnUpdate(float) override { Fit(); }

private:
    void Fit();

    float margin_ = -1;
};

}  // namespace Qarn
