/*
 * Grows a box from nothing to its full height and shrinks it back, so its size changes gradually.
 * Show marks the box present at once, while Hide leaves it present until Finish has run, either at
 * the end of the tween or directly when nothing is animated.
 */
#include "screens/dashboard/DashboardWidget.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardWidget);

using Engine::CanvasGroup, Engine::Sequence, Engine::Tween;

static Tween Resize(Engine::RectTransform& rect, float height, float duration) {
    const auto get = [](const Engine::RectTransform& rect) { return rect.Size().y; };
    const auto set = [](Engine::RectTransform& rect, float height) { rect.SetSize({rect.Size().x, height}); };
    return Tween::To(rect, get, set, height, duration);
}

// Kept because the tweens overwrite the size itself, and Show needs the full height to grow back
// to.
void DashboardWidget::OnCreate() { height_ = Object().GetRectTransform().Size().y; }

void DashboardWidget::Show(bool animate) {
    // A box that is still shrinking counts as present, so a Show during an animated Hide is
    // ignored.
    if (isPresent_) return;
    isPresent_ = true;
    Object().SetActive(true);
    auto& group = Object().Require<CanvasGroup>();
    Object().SetLocalScale(Engine::Vec3(animate ? 0 : 1));
    group.SetAlpha(animate ? 0 : 1);
    Object().GetRectTransform().SetSize({Object().GetRectTransform().Size().x, animate ? 0 : height_});
    if (!animate) return;
    moving_ =
        Sequence()
            .Insert(0, TweenHelper::ScaleFadeIn(group))
            .Insert(0, Resize(Object().GetRectTransform(), height_, TweenHelper::DEFAULT_FADE_OUT_DEFAULT_DURATION));
}

void DashboardWidget::Hide(bool animate) {
    if (!isPresent_ || isHiding_) return;
    // Ends a Show that is still running, so that two tweens don't resize the box against each
    // other.
    moving_.Complete();
    isHiding_ = true;
    if (!animate) return Finish();
    moving_ = Sequence()
                  .Insert(0, TweenHelper::ScaleFadeOut(Object().Require<CanvasGroup>()))
                  .Insert(0, Resize(Object().GetRectTransform(), 0, TweenHelper::DEFAULT_SCALE_OUT_DEFAULT_DURATION))
                  .AppendCallback({this, &DashboardWidget::Finish});
}

void DashboardWidget::Finish() {
    if (!isHiding_) return;
    // Both flags are cleared before the event is raised, so a listener can call Show from it.
    isHiding_ = isPresent_ = false;
    Object().SetActive(false);
    HideCompleteCallBack();
}

// The player leaves the screen.
void DashboardWidget::OnDisable() { moving_.Complete(); }

}  // namespace Qarn
