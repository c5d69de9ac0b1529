#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a box at the side of the home screen. Boxes come and go softly, and those below move up.
class DashboardWidget final : public Engine::Component {
public:
    // The box has gone.
    Engine::Event<> HideCompleteCallBack;

    // False only once it has gone.
    bool IsPresent() const { return isPresent_; }
    void Show(bool animate);
    void Hide(bool animate);

    void OnCreate() override;
    void OnDisable() override;

private:
    void Finish();

    float height_ = 0;
    bool isPresent_ = true, isHiding_ = false;
    Engine::Tween moving_;
};

}  // namespace Qarn
