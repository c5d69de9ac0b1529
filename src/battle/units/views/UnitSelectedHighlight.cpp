/*
 * Grows a ring from nothing to a target scale and later fades it out. A single tween drives it, so
 * each animation kills the one before it. Show stores the target scale, which the confirming and
 * hiding animations use again.
 */
#include "battle/units/views/UnitSelectedHighlight.h"

#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(UnitSelectedHighlight);

void UnitSelectedHighlight::ShowAsHeroHighlight(float effectScale, const Vec2& center) {
    Show(center, effectScale * HERO_END_SCALE_FACTOR);
}

void UnitSelectedHighlight::Show(const Vec2& position, float scale) {
    tween_.Kill();
    scale_ = scale;
    // An earlier fade may have left the ring transparent.
    SetAlpha(*renderer_, 1);
    Object().SetLocalPosition(Vec3(position, 0));
    Object().SetLocalScale({0, 0, 1});
    tween_ = ScaleTo(Object(), scale, SCALE_DURATION);
}

void UnitSelectedHighlight::ConfirmEnemySelectedHighlight() {
    tween_.Kill();
    // The player may have let go while the ring was still growing.
    Sequence sequence;
    sequence.Append(ScaleTo(Object(), scale_, SCALE_DURATION));
    // The time counts from the start of the sequence: growth ends at 0.2 s, the ring rests, and
    // the fade begins at 0.5 s.
    sequence.Insert(ENEMY_HIGHLIGHT_CONFIRM_DELAY, TweenHelper::ScaleFadeOutTo(*renderer_, scale_));
    tween_ = sequence;
}

void UnitSelectedHighlight::Hide() {
    tween_.Kill();
    tween_ = TweenHelper::ScaleFadeOutTo(*renderer_, scale_);
}

void UnitSelectedHighlight::Fields(FieldReader& f) { f("renderer", renderer_); }

}  // namespace Qarn
