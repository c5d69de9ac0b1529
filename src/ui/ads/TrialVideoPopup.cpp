/*
 * Plays a timed popup in place of a real ad, and shows a message while an ad is being prepared.
 * ConnectVideoAds hooks both into the ad services, and PlayTrialVideo turns the closing of the
 * popup into an ad result. The countdown in the popup decides which result that is.
 */
#include "ui/ads/TrialVideoPopup.h"

#include <cmath>
#include <memory>
#include <string>

#include "engine/base/Numbers.h"
#include "engine/services/AdsStandIn.h"
#include "engine/text/Label.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(TrialVideoPopup);

void TrialVideoPopup::OnUpdate(float dt) {
    // Once the time is up, later updates must not call Close again.
    if (IsOver()) return;
    secondsLeft_ -= dt;
    // Rounds up, so 5.2 seconds left read as 6, and 0 appears when the time is over.
    Part<Engine::Label>("Left/Number").SetText(std::to_string(Engine::ToInt(std::ceil(secondsLeft_))));
    if (IsOver()) Close();
}

Engine::Promise<Engine::AdResult> PlayTrialVideo() {
    const Engine::Promise<Engine::AdResult> result;
    auto& popup = UI::PopupManager::Instance()->CreatePopup<TrialVideoPopup>();
    // Resolves when closing has finished, however the popup was closed. Time left on the countdown
    // means that the player closed it early, which gives Closed instead of Finished.
    popup.SetCloseFinished(
        [result, &popup] { result.Resolve(popup.IsOver() ? Engine::AdResult::Finished : Engine::AdResult::Closed); });
    popup.Open();
    return result;
}

void ConnectVideoAds(VideoAdManager& ads) {
    // Shared by both callbacks below, so that either can close the message which the other one
    // opened.
    const auto message = std::make_shared<Engine::Ref<UI::TextMessagePopup>>();
    const auto closeMessage = [message] {
        if (!*message) return;
        // The popup that offers energy closes right afterwards.
        const bool isForEnergy = VideoAdManager::Instance().PlayedType() == VideoAdType::ENERGY;
        isForEnergy ? (*message)->CloseInstantly() : (*message)->Close();
    };
    ads.PresentingChanged.Add([=](bool isPresenting) {
        // Runs for both changes, so an earlier message is closed before a new one opens.
        closeMessage();
        if (!isPresenting) return;
        *message = &UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_BATTLEDECKLAYER_VIDEO_AD_PRESENTING_TITLE"},
                                                                   {"UI_BATTLEDECKLAYER_VIDEO_AD_PRESENTING_TEXT"}});
    });
    if (auto* standIn = dynamic_cast<Engine::AdsStandIn*>(&Engine::Ads::Instance())) {
        // The message would show again while the video fades out.
        standIn->SetVideo([=] {
            closeMessage();
            return PlayTrialVideo();
        });
    }
}

}  // namespace Qarn
