/*
 * Opens tooltips one at a time and watches the touches, the back key and the control that can
 * close them. Both text overloads end in Open, which closes the previous tooltip, then fills and
 * places the new one and starts CloseWithControl. Closing undoes what Open has registered,
 * whichever way it comes about. ConfirmToolTip builds on this: the first tap sets
 * buttonToConfirm_, HandlePressed turns a press on that button into secondTouch_, and the click
 * that follows is confirmed.
 */
#include "ui/tooltips/TooltipManager.h"

#include <utility>

#include "audio/AudioManager.h"
#include "engine/Time.h"
#include "engine/input/Touches.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipPlace.h"

namespace Qarn::UI {

using namespace Engine;

ENGINE_COMPONENT(TooltipManager);

namespace {

// An empty text hides its line. ConfirmToolTip relies on this, as it passes a title without a
// message.
void Show(SceneObject& line, const Brimwick::LocTextConfig& text) {
    line.SetActive(!text.textKey.empty());
    line.Require<Label>().SetKey({text.textKey}, text.textArgs);
}

void Show(SceneObject& line, const TextArgument& text) {
    line.SetActive(!text.ToText().empty());
    line.Require<Label>().SetMarkup(text.ToText());
}

}  // namespace

SceneObject& TooltipManager::OpenTooltipLayout(const TextMessageConfig& config, const RectTransform& control) {
    return Open(Template::Require("ui/TextTooltip"), control, Until::Press, [&](SceneObject& tooltip) {
        Show(*tooltip.Find("Title"), config.titleConfig);
        Show(*tooltip.Find("Text"), config.messageConfig);
    });
}

SceneObject& TooltipManager::OpenTooltipLayout(const RawTextMessageConfig& config, const RectTransform& control) {
    return Open(Template::Require("ui/TextTooltip"), control, Until::Press, [&](SceneObject& tooltip) {
        Show(*tooltip.Find("Title"), config.rawTitle);
        Show(*tooltip.Find("Text"), config.rawMessage);
    });
}

SceneObject& TooltipManager::Open(const Template& tooltip, const RectTransform& control, Until until,
                                  const std::function<void(SceneObject&)>& setUp) {
    CloseCurrentTooltipInstantly();
    Audio().PlaySfx(SFX::BUTTON3);
    SceneObject& object = Instantiate(tooltip, holder_ ? holder_.Get() : persistentHolder_.Get());
    setUp(object);
    PlaceTooltip(object.GetRectTransform(), control);
    currentTooltip_ = &object;
    openedAt_ = Time::RealNow();
    isSeen_ = false;
    GameManager::Instance()->EscManager()->PushProcessor(*this);
    // The touch that has opened the tooltip doesn't reach these handlers any more.
    if (until == Until::Press) {
        Touches::Pressed().Add(this, &TooltipManager::HandlePressed);
    } else {
        Touches::Released().Add(this, &TooltipManager::CloseCurrentTooltipInstantly);
    }
    StartRoutine(CloseWithControl(&control));
    return object;
}

Routine TooltipManager::CloseWithControl(Ref<const RectTransform> control) {
    while (control && control->Object().IsActive()) {
        co_await NextFrame();
        isSeen_ = true;
    }
    CloseCurrentTooltipInstantly();
}

bool TooltipManager::ConfirmToolTip(Button& button) {
    // The press that led to this click has usually closed the tooltip already, so secondTouch_
    // stands for it. A click that comes while the tooltip is still open counts too.
    if (buttonToConfirm_.Get() == &button && (currentTooltip_ || secondTouch_)) {
        CloseCurrentTooltipInstantly();
        return true;
    }
    OpenTooltipLayout(TextMessageConfig{{CONFIRM_ACTION_TOOLTIP_TITLE_KEY}, {}}, button.Object().GetRectTransform());
    // Set after opening, because Open clears the field when it closes the previous tooltip.
    buttonToConfirm_ = &button;
    return false;
}

void TooltipManager::HandlePressed(Touch& touch) {
    constexpr double DoubleTap = 0.2;  // who taps sooner hasn't seen yet that the button asks for a second tap
    // The moment when the finger came down. With a tooltip opened at 10.0 s, a press at 10.15 s is
    // too early and just closes it, while one at 10.3 s can be an answer.
    const double pressedAt = Time::RealNow() - touch.Seconds();
    const bool isAnswer = currentTooltip_ && isSeen_ && pressedAt - openedAt_ > DoubleTap;
    // Copied before closing, which clears the field.
    const Ref<Button> button = isAnswer ? buttonToConfirm_ : Ref<Button>();
    CloseCurrentTooltipInstantly();
    if (!button || !touch.Object() || !touch.Object()->IsChildOf(button->Object())) return;
    buttonToConfirm_ = button;
    secondTouch_ = &touch;  // becomes null when the finger is lifted, also if it has left the button
    // Closing has removed this handler. As no tooltip is open now, a further press can't be an
    // answer, and clears the pending confirmation.
    Touches::Pressed().Add(this, &TooltipManager::HandlePressed);  // for other fingers
}

void TooltipManager::CloseCurrentTooltipInstantly() {
    Touches::Pressed().Remove(this, &TooltipManager::HandlePressed);
    Touches::Released().Remove(this, &TooltipManager::CloseCurrentTooltipInstantly);
    GameManager::Instance()->EscManager()->PopProcessor(*this);
    StopRoutines();
    buttonToConfirm_ = nullptr;
    secondTouch_ = nullptr;
    // Emptied before the event is raised, so a handler of Closed can open the next tooltip. If
    // just a second touch was pending, there is no event.
    const Ref<SceneObject> tooltip = std::exchange(currentTooltip_, nullptr);
    if (!tooltip) return;
    Destroy(*tooltip);
    Closed(*tooltip);
}

void TooltipManager::Fields(FieldReader& f) { f("persistentHolder", persistentHolder_); }

}  // namespace Qarn::UI
