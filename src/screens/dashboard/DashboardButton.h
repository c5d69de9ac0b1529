#pragma once

#include "engine/scene/Component.h"
#include "screens/dashboard/DashboardMode.h"

namespace Qarn {

// Component of a button at the side of the home screen, which leads to a game mode.
class DashboardButton final : public Engine::Component {
public:
    void Init(DashboardMode mode);
    // Shows how much time is left. Returns whether it has run out, which makes another button necessary.
    bool DrawTime();

    void OnCreate() override;

private:
    DashboardMode mode_;
};

}  // namespace Qarn
