/*
 * Shows what a unit says in a bubble that pops up, stays for a given time, fades and destroys
 * itself. Init sets the size and the side once, and UpdateTick then drives scale, alpha and
 * position from the elapsed time, following the unit throughout.
 */
#include "battle/hud/scenes/ChatBubble.h"

#include <algorithm>

#include "battle/hud/BattleOverlay.h"
#include "battle/units/UnitModel.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"

namespace Qarn {

using Engine::RectTransform, Engine::Vec2;

ENGINE_COMPONENT(ChatBubble);

static constexpr float TailHeight = 34;

// The bubble is above the unit and extends towards the middle of the screen.
void ChatBubble::Init(const BattleOverlay& overlay, const UnitModel& unit, const std::string& textKey, float duration) {
    constexpr float MaxTextWidth = 640, Tail = 0.2f;  // where the tail is, as a part of the width
    overlay_ = &overlay;
    trackingUnit_ = &unit;
    duration_ = duration;
    text_->SetKey({textKey});
    RectTransform& text = text_->Object().GetRectTransform();
    // Short texts get a narrower bubble: a preferred width of 300 is kept, but 900 becomes 640.
    text.SetSize({std::min(text_->Measure(0).preferred, MaxTextWidth), text.Size().y});

    const bool flipX = overlay.LevelToUi(unit.LevelPosition()).x > 0;
    const float tail = flipX ? 1 - Tail : Tail;
    // Pivot and tail share one value, so the bubble is placed by its tail and also grows from
    // there. Right of the middle it is 0.8, which leaves most of the width to the left of the
    // unit.
    Object().GetRectTransform().SetPivot({tail, 0});
    tail_->GetRectTransform().SetAnchors({tail, 0}, {tail, 0});
    // UpdateTracking reads the height of the bubble, so the layout has to be done before the first
    // tick.
    Engine::Layout::ArrangeNow(Object());
    UpdateTick(0);
}

void ChatBubble::UpdateTick(float dt) {
    time_ += dt;
    const float end = SCALE_DURATION + duration_, appeared = std::min(time_ / SCALE_DURATION, 1.0f);
    if (time_ >= end + FADE_DURATION) return Destroy(Object());
    // Until `end` the second term is at least 1 and the appearance decides. After that it falls,
    // to 0.5 halfway through the fade.
    canvasGroup_->SetAlpha(std::min(appeared, 1 - (time_ - end) / FADE_DURATION));
    // OutBack goes a little beyond 1 before it settles, which gives the bubble its bounce.
    Object().SetLocalScale(Engine::Vec3(Engine::Vec2(Engine::Eased(Engine::Ease::OutBack, appeared)), 1));
    UpdateTracking();
}

void ChatBubble::UpdateTracking() {
    const UnitModel& unit = *trackingUnit_;
    const Vec2 head = unit.LevelPosition() + Vec2(0, unit.Type().hpBarOffsetY);
    Vec2 point(Object().Parent()->ToLocal({overlay_->LevelToUi(head), 0}));
    RectTransform& rect = Object().GetRectTransform();
    // The parent leaves out the parts of the screen where a scene has black bars.
    const float highest = Object().Parent()->GetRectTransform().Rect().max.y - rect.Size().y;
    // The pivot is at the bottom, so the height is taken off the upper limit. With a top of 400
    // and a height of 120, a head at 260 gives 294, which is lowered to 280.
    point.y = std::min(point.y + TailHeight, highest);
    rect.SetAnchoredPosition(point);
}

void ChatBubble::Fields(Engine::FieldReader& f) { f("text", text_)("canvasGroup", canvasGroup_)("tail", tail_); }

}  // namespace Qarn
