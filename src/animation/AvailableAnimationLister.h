#pragma once

#include <string>
#include <vector>

#include "engine/animation/FigureRenderer.h"

namespace Engine {
class Dropdown;
}

namespace Qarn {

// A tool that lists the animations of a figure and plays the one that is chosen.
class AvailableAnimationLister final : public Engine::Component {
public:
    // Either may be missing.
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
