/*
 * Shows the offer of energy for a video ad and starts the ad on a click. The result doesn't come
 * back through the click: VideoAdManager announces each success to its listeners, and the handler
 * here filters by type, raises its own event and redraws.
 */
#include "ui/ads/EnergyVideoAd.h"

#include <fmt/format.h>

#include "config/LibConstantsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/Game.h"
#include "shop/ads/VideoAdManager.h"

namespace Qarn {

ENGINE_COMPONENT(EnergyVideoAd);

void EnergyVideoAd::OnCreate() {
    VideoAdManager::Instance().onAdSuccess.Add(this, &EnergyVideoAd::HandleVideoAdSuccess);
    videoAdButton_->Clicked.Add([] { VideoAdManager::Instance().PlayAd(VideoAdType::ENERGY); });
}

void EnergyVideoAd::Draw() {
    const VideoAdManager& ads = VideoAdManager::Instance();
    // Switches the whole group, while the texts below are set even if it is hidden.
    videoAdsGroup_->SetActive(ads.IsQualified(VideoAdType::ENERGY));
    const auto& energy = Configuration().ConstantsData().LibVideoAdData();
    amount_->SetText(fmt::format("+{}", energy.EnergyVideoAdRewardAmount()));
    remaining_->SetText(fmt::format("{} / {}", ads.GetRemainingAds(VideoAdType::ENERGY), energy.EnergyVideoAdQuota()));
}

void EnergyVideoAd::HandleVideoAdSuccess(VideoAdType type) {
    // Successes of other ad types also arrive here, and they lead to a redraw but not to the
    // event.
    if (type == VideoAdType::ENERGY) OnVideoAdSuccess();
    Draw();
}

void EnergyVideoAd::Fields(Engine::FieldReader& f) {
    f("videoAdsGroup", videoAdsGroup_)("amount", amount_)("remaining", remaining_)("videoAdButton", videoAdButton_);
}

}  // namespace Qarn
