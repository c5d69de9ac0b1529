/*
 * Shows the box while chest videos remain, either ready to watch or with a countdown to the next
 * one. Update decides between the two and stores it in isReady_, which DrawTimer and IsWaitOver go
 * by. A successful chest video sends a chest flying from the picture to the shop's button.
 */
#include "screens/dashboard/VideoAdBox.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "screens/dashboard/DashboardWidget.h"
#include "shell/utils/TweenHelper.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {

ENGINE_COMPONENT(VideoAdBox);

bool VideoAdBox::IsPresent() const { return Object().Require<DashboardWidget>().IsPresent(); }

void VideoAdBox::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this,
                                                   [] { VideoAdManager::Instance().PlayAd(VideoAdType::VIDEO_CHEST); });
    // The event covers other types of ad too, so the type is checked, and an inactive box starts
    // no flight.
    VideoAdManager::Instance().onAdSuccess.Add(this, [this](VideoAdType type) {
        if (type == VideoAdType::VIDEO_CHEST && Object().IsActive()) PlayAdSuccessAnimation();
    });
}

void VideoAdBox::Update(bool animate) {
    const VideoAdManager& ads = VideoAdManager::Instance();
    auto& widget = Object().Require<DashboardWidget>();
    if (ads.GetRemainingAds(VideoAdType::VIDEO_CHEST) <= 0) return widget.Hide(animate);
    widget.Show(animate);
    const bool isReady = ads.IsQualified(VideoAdType::VIDEO_CHEST);
    // The old value shows whether the box has just become ready. Only that change makes the
    // picture grow; a repeated Update sets its scale directly.
    const bool wasReady = std::exchange(isReady_, isReady);
    Object().Require<Engine::Button>().SetInteractable(isReady);
    Part("Play").SetActive(isReady);
    Engine::SceneObject& picture = Part("Picture");
    picture.Require<Engine::Image>().SetSprite(Engine::Sprite::Find(isReady ? "ui/chest" : "ui/glyph_video"));
    // A tween left running would go on changing the scale that is set below.
    growing_.Kill();
    if (isReady && !wasReady && animate) {
        growing_ = ScaleTo(picture, Engine::Vec3(1), 1);
    } else {
        picture.SetLocalScale(Engine::Vec3(isReady ? 1 : 0.85f));
    }
    if (isReady) return Part<Engine::Label>("Text").SetKey({"UI_MAPPLAYARENA_WATCH"});
    DrawTimer();
}

void VideoAdBox::DrawTimer() {
    if (isReady_) return;
    const Engine::TimeSpan left = VideoAdManager::ChestCooldown();
    isCoolingDown_ = left > Engine::TimeSpan();
    auto& text = Part<Engine::Label>("Text");
    if (!isCoolingDown_) return text.SetText("");
    // The time has a line of its own.
    text.SetKey({"UI_VIDEO_AD_NEXT"}, {Engine::Markup{"<br>" + FormatUtils::FormatTimeSpan(left).text}});
}

// Needs a cooldown that DrawTimer saw running, so a box that isn't ready for another reason
// doesn't report an end. Ask this before DrawTimer, which clears isCoolingDown_ once the time is
// up.
bool VideoAdBox::IsWaitOver() const {
    return IsPresent() && !isReady_ && isCoolingDown_ && VideoAdManager::ChestCooldown() <= Engine::TimeSpan();
}

void VideoAdBox::PlayAdSuccessAnimation() {
    constexpr float ScaleTime = 0.5f, MoveTime = 0.7f;
    const Engine::SceneObject* shop = PanelsManager::Instance()->BottomButtonsPanel().ButtonOf(GameStateId::Shop);
    if (!shop) return;
    // The chest hangs two levels above the box, so it isn't deactivated with the box if that hides
    // during the flight.
    Engine::SceneObject& chest =
        Instantiate(Engine::Template::Require("screens/Dashboard/WonChest"), Object().Parent()->Parent());
    chest.SetPosition(Part("Picture").Position());
    // Shrinking, turning and moving start together. The fade is appended, so it begins when the
    // longest of them ends, after 0.7 seconds.
    Engine::Sequence flying;
    flying.Insert(0, ScaleTo(chest, 0.75f, ScaleTime).SetEase(Engine::Ease::OutSine));
    flying.Insert(0, RotateLocalBy(chest, 270, MoveTime));
    flying.Insert(0, MoveTo(chest, shop->Position(), MoveTime).SetEase(Engine::Ease::InSine));
    flying.Append(TweenHelper::FadeOutRemove(chest.Require<Engine::Image>()));
    flying_ = flying;
}

}  // namespace Qarn
