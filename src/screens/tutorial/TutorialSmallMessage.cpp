#include "screens/tutorial/TutorialSmallMessage.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(TutorialSmallMessage);

void TutorialSmallMessage::SetText(const std::string& textKey) { Part<Engine::Label>("Text").SetKey({textKey}); }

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
    if (!showTween_.IsAlive()) Object().Require<Engine::CanvasGroup>().SetAlpha(isVisible ? 1 : 0);
}

void TutorialSmallMessage::HideAtOnce() {
    showTween_.Kill();
    Object().SetActive(false);
}

}  // namespace Qarn
