#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/input/Touch.h"
#include "framework/SceneSingleton.h"
#include "shell/input/EscManager.h"

namespace Engine {
class Button;
class RectTransform;
class Template;
}  // namespace Engine

namespace Qarn::UI {

struct RawTextMessageConfig;
struct TextMessageConfig;

// Shows a small panel beside a control that the player has tapped. There is at most one, which takes no touches. It
// closes at the next touch, with the back key, or when its control is hidden or destroyed.
class TooltipManager final : public Brimwick::SceneSingleton<TooltipManager>, public IEscProcessor {
public:
    static constexpr const char* CONFIRM_ACTION_TOOLTIP_TITLE_KEY = "UI_TOWERUPGRADEBOX_TAP_CONFIRM";

    // When a tooltip closes: a text when a finger comes down, the details of a held card when the finger is lifted.
    enum class Until { Press, Release };

    // Raised with the tooltip, which is destroyed at the end of the frame.
    Engine::Event<Engine::SceneObject&> Closed;

    // Shows a title and a text. Either may be empty.
    Engine::SceneObject& OpenTooltipLayout(const TextMessageConfig& config, const Engine::RectTransform& control);
    Engine::SceneObject& OpenTooltipLayout(const RawTextMessageConfig& config, const Engine::RectTransform& control);
    // Shows any template. `setUp` fills it before it is measured and placed.
    Engine::SceneObject& Open(const Engine::Template& tooltip, const Engine::RectTransform& control, Until until,
                              const std::function<void(Engine::SceneObject&)>& setUp);

    // Asks for a second tap on a button that spends or destroys something. Returns true for the second one, and shows a
    // tooltip at the first. Any other touch takes the first tap back, and a double tap is only a first one.
    bool ConfirmToolTip(Engine::Button& button);

    void CloseCurrentTooltipInstantly();

    // The parent object of new tooltips. The current menu can replace the persistent one, as with popups.
    void SetTooltipHolder(Engine::SceneObject& holder) { holder_ = &holder; }
    void ResetTooltipHolder() { holder_ = nullptr; }

    void HandleEscKey() override { CloseCurrentTooltipInstantly(); }
    void Fields(Engine::FieldReader& f) override;

private:
    void HandlePressed(Engine::Touch& touch);
    Engine::Routine CloseWithControl(Engine::Ref<const Engine::RectTransform> control);

    Engine::Ref<Engine::SceneObject> persistentHolder_, holder_;
    Engine::Ref<Engine::SceneObject> currentTooltip_;
    double openedAt_ = 0;                          // in real time
    bool isSeen_ = false;                          // the frame that draws the tooltip has ended
    Engine::Ref<Engine::Button> buttonToConfirm_;  // was tapped once
    Engine::Ref<Engine::Touch> secondTouch_;       // has come down on that button while the tooltip was visible
};

}  // namespace Qarn::UI
