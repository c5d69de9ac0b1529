#pragma once

#include "engine/scene/Component.h"
#include "engine/templates/TextKey.h"

namespace Qarn::UI {

// Component of a button that explains itself when it is tapped.
class TooltipButton final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TextKey title_, text_;
};

}  // namespace Qarn::UI
