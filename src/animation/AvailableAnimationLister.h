#pragma once

#include <string>
#include <vector>

#include "engine/animation/FigureRenderer.h"

namespace Engine {
class Dropdown;
}

namespace Qarn {

// Component with a dropdown of a figure's animations, which plays the selected one. A tool for developers.
class AvailableAnimationLister final : public Engine::Component {
public:
    // One of the two may be null.
    void Init(Engine::FigureRenderer* world, Engine::FigureGraphic* ui);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void DropdownValueChanged();

    Engine::Ref<Engine::Dropdown> dropdown_;
    std::vector<std::string> animationsAvailable_;
    Engine::Ref<Engine::FigureRenderer> world_;
    Engine::Ref<Engine::FigureGraphic> ui_;
};

}  // namespace Qarn
