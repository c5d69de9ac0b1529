#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brimwick::UI::QuorlPopups {

// Interface of components that animate the opening and closing of a popup.
class IPopupAnimEngine {
public:
    Engine::Event<> OnOpenAnimationFinished;
    Engine::Event<> OnCloseAnimationFinished;

    virtual void PlayOpenAnimation() = 0;
    virtual void PlayCloseAnimation() = 0;

protected:
    ~IPopupAnimEngine() = default;
};

// Animates a popup with two states of the Animator on the same object. At its end, each clip must have an event that
// calls HandleOpenAnimationEvent or HandleCloseAnimationEvent.
class MecanimPopupAnimEngine final : public Engine::Component, public IPopupAnimEngine {
public:
    void PlayOpenAnimation() override;
    void PlayCloseAnimation() override;

    void HandleOpenAnimationEvent() { OnOpenAnimationFinished(); }
    void HandleCloseAnimationEvent() { OnCloseAnimationFinished(); }

    void Fields(Engine::FieldReader& f) override;

private:
    std::string openStateName_ = "Open";
    std::string closeStateName_ = "Close";
};

}  // namespace Brimwick::UI::QuorlPopups
