#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/OrderedMap.h"
#include "engine/services/Ads.h"
#include "engine/services/StandIn.h"

namespace Engine {

// A stand-in for ads, which the app can replace by a video of its own.
class AdsStandIn final : public Ads, public StandIn {
public:
    using Video = std::function<Promise<AdResult>()>;
    void SetVideo(Video video) { video_ = std::move(video); }

    Promise<> Load(std::string unit) override;
    Promise<AdResult> Show(std::string unit) override;

private:
    OrderedSet<std::string> loaded_;
    Video video_ = [] { return Promise<AdResult>::Resolved(AdResult::Finished); };
};

// A stand-in where nobody has to be asked, until a test sets another status.
class AdConsentStandIn final : public AdConsent, public StandIn {
public:
    void SetStatus(Status status) { status_ = status; }

    Promise<Status> Update() override;
    Promise<> ShowForm() override;
    Status GetStatus() const override { return status_; }

private:
    Status status_ = Status::NotRequired;
};

}  // namespace Engine
