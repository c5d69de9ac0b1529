#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "framework/events/Slot.h"
#include "shell/GameStateId.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class MenuBottomButton;

// The buttons at the lower edge of the lobby that lead to other screens. PanelsManager lends them to screens.
class BottomButtonsPanel final : public Engine::Component {
public:
    // Shows the buttons of all screens that the player can open.
    void Show(bool animate = true);
    void Hide(bool animate = true);

    // The button that leads to a screen, for rewards to fly there. Returns null if the player doesn't see it.
    Engine::SceneObject* ButtonOf(GameStateId screen) const;

    void OnCreate() override;

private:
    void HandleTransitionStarted(const TransitionStartedEvent& event);
    std::vector<MenuBottomButton*> Buttons() const;
    // Shows the button if the player can open its screen, and what there is to do.
    void Redraw(MenuBottomButton& button) const;

    Brimwick::Events::Slot evtSlot_;
    Engine::Tween delayedHideTween_;
    GameStateId screen_ = GameStateId::Bootstrap;  // where the player is
};

}  // namespace Qarn
