#include "ui/ads/TrialVideoPopup.h"

#include <cmath>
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
    if (IsOver()) return;
    secondsLeft_ -= dt;
    Part<Engine::Label>("Left/Number").SetText(std::to_string(Engine::ToInt(std::ceil(secondsLeft_))));
    if (IsOver()) Close();
}

Engine::Promise<Engine::AdResult> PlayTrialVideo() {
    const Engine::Promise<Engine::AdResult> result;
    auto& popup = UI::PopupManager::Instance()->CreatePopup<TrialVideoPopup>();
    popup.SetCloseFinished(
        [result, &popup] { result.Resolve(popup.IsOver() ? Engine::AdResult::Finished : Engine::AdResult::Closed); });
    popup.Open();
    return result;
}

void ConnectVideoAds(VideoAdManager& ads) {
    ads.PresentingChanged.Add([message = Engine::Ref<UI::TextMessagePopup>()](bool isPresenting) mutable {
        if (message) message->Close();
        message =
            isPresenting
                ? &UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_BATTLEDECKLAYER_VIDEO_AD_PRESENTING_TITLE"},
                                                                  {"UI_BATTLEDECKLAYER_VIDEO_AD_PRESENTING_TEXT"}})
                : nullptr;
    });
    if (auto* standIn = dynamic_cast<Engine::AdsStandIn*>(&Engine::Ads::Instance())) {
        standIn->SetVideo(&PlayTrialVideo);
    }
}

}  // namespace Qarn
