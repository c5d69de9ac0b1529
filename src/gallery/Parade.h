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

// All figures of the game, in rows in the world, and one of them large in the UI.
class Parade final : public Engine::Component {
public:
    void Next();
    void GiveHint();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Marcher {
        std::string dataPath;
        std::unique_ptr<Qarn::Animatable> animatable;
    };

    void Summon(const std::string& project);
    void ShowPortrait();
    void FitPortrait();
    Engine::FigureGraphic& PortraitFigure();
    // Everybody, and the portrait.
    void ForAll(const std::function<void(Qarn::Animatable&)>& call);
    void Turn(bool on);
    void Fade(bool on);
    void Dress(bool on);

    std::vector<Marcher> marchers_;
    std::size_t chosen_ = 0;
    std::size_t hints_ = 0;  // that were given
    Qarn::Animatable portrait_;

    Engine::Ref<Engine::SceneObject> frame_;  // of the portrait
    Engine::Ref<Qarn::AvailableAnimationLister> lister_;
    Engine::Ref<Engine::Toggle> turn_, faded_, dressed_;
};

}  // namespace Gallery
