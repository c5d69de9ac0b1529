#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shop/ads/VideoAdType.h"

namespace Qarn {

// Offers energy for a video ad. It is hidden while there is none, and after the last one of the day.
class EnergyVideoAd final : public Engine::Component {
public:
    // The player has watched a video and got the energy.
    Engine::Event<> OnVideoAdSuccess;

    void Draw();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleVideoAdSuccess(VideoAdType type);

    Engine::Ref<Engine::SceneObject> videoAdsGroup_;
    Engine::Ref<Engine::Label> amount_, remaining_;
    Engine::Ref<Engine::Button> videoAdButton_;
};

}  // namespace Qarn
