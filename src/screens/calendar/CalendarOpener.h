#pragma once

#include <memory>

#include "engine/async/Promise.h"
#include "engine/scene/Component.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

// Component of the scene "Bootstrap". Opens the calendar by itself when a reward waits: after a start of the game, and
// when a new day begins while the player looks at the home screen. All other prompts come first.
class CalendarOpener final : public Engine::Component {
public:
    void OnCreate() override;

private:
    void HandleTransitionFinished(const LoadingScreenTransitionFinishedEvent& event);
    void OpenAfterPrompts();
    static bool IsWanted();
    static Engine::Promise<> Open();

    Brimwick::Events::Slot slot_;
    std::weak_ptr<void> waiting_;  // belongs to the prompt, which ends with a login
};

}  // namespace Qarn
