/*
 * Slides a button in and out and draws the sign on it. Sliding moves the inner "Button" object
 * while pulsing scales the outer one, so the two don't disturb each other. Each has its own tween,
 * which is killed before another takes its place.
 */
#include "ui/panels/MenuBottomButton.h"

#include <cmath>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GameManager.h"
#include "shell/utils/TweenHelper.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

using Engine::Ease, Engine::RectTransform;

ENGINE_COMPONENT(MenuBottomButton);

void MenuBottomButton::OnCreate() {
    Button().Require<Engine::Button>().Clicked.Add(this, [this] { GameManager::Instance()->ChangeGameState(screen_); });
}

void MenuBottomButton::Show(bool animate) {
    Button().Require<Engine::Button>().SetInteractable(true);
    Slide(0, animate, Ease::OutBack);
}

float MenuBottomButton::Hide(bool animate) {
    // Taps are refused from the start of the slide, not just from its end.
    Button().Require<Engine::Button>().SetInteractable(false);
    // Moves down by the object's own height: at a height of 120, y becomes -120.
    return Slide(-Object().GetRectTransform().Size().y, animate, Ease::InBack);
}

// Each button takes a little longer or shorter.
float MenuBottomButton::Slide(float y, bool animate, Ease ease) {
    // A slide the other way may still be running, and both would set the same position.
    inOutTween_.Kill();
    auto& rect = Button().GetRectTransform();
    if (!animate) {
        rect.SetAnchoredPosition({0, y});
        return 0;
    }
    // Gives 0.125 to 0.25 seconds.
    const float duration = SLIDE_BASE_DURATION * Engine::Chance::Range(1.0f, 2.0f);
    inOutTween_ = Engine::Tween::AxisTo<1>(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                                           y, duration)
                      .SetEase(ease);
    return duration;
}

void MenuBottomButton::DrawSign(std::int32_t count, bool canUpgrade) {
    SetPulsing(count > 0 && screen_ != GameStateId::Cards);
    // The number goes first: with a count of 2 and a possible upgrade, only the 2 is shown.
    Part("Upgrade").SetActive(canUpgrade && count == 0);
    auto& badge = *Button().GetInChildren<UI::RedBadge>(Engine::Search::All);
    badge.Draw(count);
    // Stores the new number and compares it with the former one. From 2 to 3 the badge jumps; from
    // 3 to 3 or to 1 it doesn't. The first number above 0 counts as growth, too.
    if (count <= std::exchange(badgeCount_, count)) return;
    badge.Object().SetLocalScale(Engine::Vec3(1.6f));
    ScaleTo(badge.Object(), 1, 0.3f).SetEase(Ease::OutBack);
}

// All buttons follow the same clock, so that they pulse in step.
void MenuBottomButton::SetPulsing(bool isPulsing) {
    // Redrawing a button that already pulses must not start its pulse again.
    if (isPulsing == pulse_.IsAlive()) return;
    pulse_.Kill();
    // A pulse that is stopped midway would leave the button at an odd size.
    Object().SetLocalScale(Engine::Vec3(1));
    if (!isPulsing) return;
    constexpr double Period = 2 * TweenHelper::DEFAULT_THROB_DURATION;
    // How far the common clock is into the current period. If a period took 1 second, a button
    // that starts at 12.3 would begin 0.3 seconds into its pulse, level with the others.
    const double phase = std::fmod(Engine::Time::RealNow(), Period);
    pulse_ = TweenHelper::ThrobInfinite(Object(), static_cast<float>(phase));
}

Engine::SceneObject& MenuBottomButton::Button() const { return *Object().Find("Button"); }

void MenuBottomButton::Fields(Engine::FieldReader& f) { f("screen", screen_); }

}  // namespace Qarn
