#include "screens/calendar/AttendanceDayItemView.h"

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/GameManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Brimwick::Extensions::RequireBelow;

ENGINE_COMPONENT(AttendanceDayItemView);

void AttendanceDayItemView::Init(std::int32_t dayNumber, const RewardItem& reward) {
    auto& day = RequireBelow(Object(), "Day").Require<Engine::Label>();
    day.SetKey({"APP_UI_ATTENDANCE_REWARDS_DAY"}, {dayNumber});
    ink_ = day.GetColor();
    RequireBelow(Object(), "Item")
        .Require<ResourceItemView>()
        .Init(reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
}

void AttendanceDayItemView::Draw(CalendarDayState state) {
    RequireBelow(Object(), "Stamp").SetActive(state == CalendarDayState::Claimed);
    RequireBelow(Object(), "Item")
        .Require<Engine::CanvasGroup>()
        .SetAlpha(state == CalendarDayState::Claimed ? 0.4f : 1);
    RequireBelow(Object(), "Today").SetActive(state == CalendarDayState::Today);
    RequireBelow(Object(), "Next").SetActive(state == CalendarDayState::Next);
    RequireBelow(Object(), "Missed").SetActive(state == CalendarDayState::Missed);
    const bool isDark = state == CalendarDayState::Next || state == CalendarDayState::Missed;
    RequireBelow(Object(), "Day").Require<Engine::Label>().SetColor(isDark ? Engine::Color() : ink_);
}

void AttendanceDayItemView::PlayStamp() {
    Engine::SceneObject& stamp = RequireBelow(Object(), "Stamp");
    stamp.SetLocalScale(Engine::Vec3(2.2f));
    ScaleTo(stamp, 1, 0.16f)
        .SetEase(Engine::Ease::InQuad)
        .OnComplete({this, [] { GameManager::Instance()->AudioManager()->PlaySfx("stamp"); }});
}

}  // namespace Qarn
