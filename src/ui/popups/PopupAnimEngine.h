#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brimwick::UI::QuorlPopups {

// Moves a popup in and out.
class IPopupAnimEngine {
public:
    Engine::Event<> OnOpenAnimationFinished;
    Engine::Event<> OnCloseAnimationFinished;

    virtual void PlayOpenAnimation() = 0;
    virtual void PlayCloseAnimation() = 0;
    virtual void SetPlaybackSpeed(float speed) = 0;

protected:
    ~IPopupAnimEngine() = default;
};

// Plays two states of the animator beside it, whose clips tell when they have ended: with an event at their end that
// calls HandleOpenAnimationEvent or HandleCloseAnimationEvent.
class MecanimPopupAnimEngine final : public Engine::Component, public IPopupAnimEngine {
public:
    void PlayOpenAnimation() override;
    void PlayCloseAnimation() override;
    void SetPlaybackSpeed(float speed) override;

    void HandleOpenAnimationEvent() { OnOpenAnimationFinished(); }
    void HandleCloseAnimationEvent() { OnCloseAnimationFinished(); }

    void Fields(Engine::FieldReader& f) override;

private:
    std::string openStateName_ = "Open";
    std::string closeStateName_ = "Close";
};

}  // namespace Brimwick::UI::QuorlPopups
