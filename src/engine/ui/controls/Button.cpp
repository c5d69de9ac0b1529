#include "engine/ui/controls/Button.h"

#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(Button);

void Button::OnTap() {
    const Operation onClick = onClick_;  // a handler may destroy the button
    Clicked();
    onClick();
}

void Button::Fields(FieldReader& f) {
    Control::Fields(f);
    f("onClick", onClick_);
}

}  // namespace Engine
