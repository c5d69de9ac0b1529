/*
 * Keeps the units with a loaded ad in a set, from which Show takes one before it plays the video.
 */
#include "engine/services/AdsStandIn.h"

#include <stdexcept>

namespace Engine {

Promise<> AdsStandIn::Load(std::string unit) {
    return Answer([this, unit = std::move(unit)] { loaded_.Add(unit); });
}

Promise<AdResult> AdsStandIn::Show(std::string unit) {
    // Removed before the video starts, so a second Show without another Load fails even while the
    // first still plays.
    if (!loaded_.Remove(unit)) throw std::logic_error("no ad is loaded for " + unit);
    const AdResult result = co_await video_();
    co_return co_await Answer([result] { return result; });
}

Promise<AdConsent::Status> AdConsentStandIn::Update() {
    return Answer([this] { return status_; });
}

Promise<> AdConsentStandIn::ShowForm() {
    return Answer([this] { status_ = Status::Obtained; });
}

}  // namespace Engine
