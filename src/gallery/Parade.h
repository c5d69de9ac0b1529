#pragma once

#include <memory>
#include <string>
#include <vector>

#include "animation/Animatable.h"

namespace Engine {
class FigureGraphic;
class Toggle;
}  // namespace Engine
namespace Qarn {
class AvailableAnimationLister;
}

namespace Gallery {

// Page that shows all figures of the game in rows, and a large portrait of one of them.
class Parade final : public Engine::Component {
public:
    void Next();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct ParadeFigure {
        std::string dataPath;
        std::unique_ptr<Qarn::Animatable> animatable;
    };

    void AddFigures(const std::string& project);
    void ShowPortrait();
    void FitPortrait();
    Engine::FigureGraphic& PortraitFigure();
    void Turn(bool on);
    void Fade(bool on);
    void ApplySkins(bool on);

    std::vector<ParadeFigure> figures_;
    std::size_t chosen_ = 0;
    Qarn::Animatable portrait_;

    Engine::Ref<Engine::SceneObject> frame_;  // parent of the portrait
    Engine::Ref<Qarn::AvailableAnimationLister> lister_;
    Engine::Ref<Engine::Toggle> turn_, faded_, dressed_;
};

}  // namespace Gallery
