/*
 * Draws one cell of the calendar: its number, its reward and the marks of its state. Init has to
 * come first, because it keeps the label's colour, to which Draw returns. Draw can be repeated
 * whenever the state changes, while PlayStamp only animates a stamp that Draw has made visible.
 */
#include "screens/calendar/AttendanceDayItemView.h"

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(AttendanceDayItemView);

void AttendanceDayItemView::Init(std::int32_t dayNumber, const RewardItem& reward) {
    auto& day = Part<Engine::Label>("Day");
    day.SetKey({"APP_UI_ATTENDANCE_REWARDS_DAY"}, {dayNumber});
    // Has to be read before Draw, which may put another colour on the label.
    ink_ = day.GetColor();
    Part<ResourceItemView>("Item").Init(
        reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
}

void AttendanceDayItemView::Draw(CalendarDayState state) {
    Part("Stamp").SetActive(state == CalendarDayState::Claimed);
    Part<Engine::CanvasGroup>("Item").SetAlpha(state == CalendarDayState::Claimed ? 0.4f : 1);
    Part("Today").SetActive(state == CalendarDayState::Today);
    Part("Next").SetActive(state == CalendarDayState::Next);
    Part("Missed").SetActive(state == CalendarDayState::Missed);
    const bool isDark = state == CalendarDayState::Next || state == CalendarDayState::Missed;
    Part<Engine::Label>("Day").SetColor(isDark ? Engine::Color() : ink_);
}

void AttendanceDayItemView::PlayStamp() {
    Engine::SceneObject& stamp = Part("Stamp");
    // The stamp starts at 2.2 times its size and gathers speed until it lands after 0.16 seconds,
    // which is when the sound plays.
    stamp.SetLocalScale(Engine::Vec3(2.2f));
    ScaleTo(stamp, 1, 0.16f).SetEase(Engine::Ease::InQuad).OnComplete({this, [] { Audio().PlaySfx("stamp"); }});
}

}  // namespace Qarn
