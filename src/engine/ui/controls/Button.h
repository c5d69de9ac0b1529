#pragma once

#include "engine/base/Event.h"
#include "engine/templates/Operation.h"
#include "engine/ui/controls/Control.h"

namespace Engine {

// A control that does something when it is tapped.
class Button final : public Control {
public:
    Event<> Clicked;

    void Fields(FieldReader& f) override;

private:
    void OnTap() override;

    Operation onClick_;
};

}  // namespace Engine
