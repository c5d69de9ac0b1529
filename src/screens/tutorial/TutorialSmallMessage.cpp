/*
 * Shows and hides a message with one tween at a time and keeps it within the width of the canvas.
 * The wanted position is stored unclamped and clamped anew in each late update, so the message
 * follows changes of its own size and of the canvas.
 */
#include "screens/tutorial/TutorialSmallMessage.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(TutorialSmallMessage);

void TutorialSmallMessage::SetText(const std::string& textKey) { Part<Engine::Label>("Text").SetKey({textKey}); }

void TutorialSmallMessage::SetOffset(const Engine::Vec2& offset) {
    position_ = Object().GetRectTransform().AnchoredPosition() + offset;
}

void TutorialSmallMessage::OnLateUpdate(float) {
    if (!position_) return;
    constexpr float Margin = 40;
    Engine::RectTransform& rect = Object().GetRectTransform();
    // A canvas of 1000 and a message of 600 give a reach of 160. For a message wider than 920, the
    // lower limit of 0 keeps the bounds of the clamp in order.
    const float reach = std::max(0.0f, (Engine::Canvas::Area().Size().x - rect.Size().x) / 2 - Margin);
    rect.SetAnchoredPosition({std::clamp(position_->x, -reach, reach), position_->y});
}

void TutorialSmallMessage::Show(float delay) {
    showTween_.Kill();
    Object().SetActive(true);
    Object().SetLocalScale(Engine::Vec3(0));
    Object().Require<Engine::CanvasGroup>().SetAlpha(0);
    showTween_ = TweenHelper::ScaleFadeIn(Object().Require<Engine::CanvasGroup>(), delay);
}

void TutorialSmallMessage::Hide() {
    showTween_.Kill();
    showTween_ = TweenHelper::ScaleFadeOut(Object().Require<Engine::CanvasGroup>());
}

void TutorialSmallMessage::SetVisible(bool isVisible) {
    // A running tween keeps control of the alpha, and the call is ignored.
    if (!showTween_.IsAlive()) Object().Require<Engine::CanvasGroup>().SetAlpha(isVisible ? 1 : 0);
}

void TutorialSmallMessage::HideAtOnce() {
    showTween_.Kill();
    Object().SetActive(false);
}

}  // namespace Qarn
