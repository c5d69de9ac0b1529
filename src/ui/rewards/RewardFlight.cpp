/*
 * Makes pictures of currency rewards fly from their views to the bars of the top panel, one
 * shortly after the other. Each picture is a new object under the panel, and its own callback
 * destroys it on landing. The bars are told to thaw when the last picture arrives.
 */
#include "ui/rewards/RewardFlight.h"

#include "audio/AudioManager.h"
#include "cards/rewards/RewardKind.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/Game.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

void FlyToResourceBars(const std::vector<ResourceItemView*>& rewards) {
    constexpr float Duration = 0.5f, Interval = 0.06f;
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    Engine::Sequence flight;
    float start = 0;
    for (const ResourceItemView* reward : rewards) {
        const auto currency = RewardKind::Of(reward->Item().type).currency;
        const Engine::SceneObject* bar = currency ? panel.BarOf(*currency) : nullptr;
        // Rewards without a currency or an active bar are skipped before start moves on, so they
        // leave no gap between the flights.
        if (!bar || !bar->IsActive()) continue;
        Engine::SceneObject& picture = Instantiate(Engine::Template::Require("ui/FlyingReward"), &panel.Object());
        picture.Require<Engine::Image>().SetSprite(Engine::Sprite::Find(LookOf(reward->Item()).picture));
        picture.SetPosition(reward->Object().Position());
        const Engine::Vec3 end(bar->GetRectTransform().WorldBounds().Center(), 0);
        flight.Insert(start, MoveTo(picture, end, Duration).SetEase(Engine::Ease::InCubic));
        flight.InsertCallback(start + Duration, {&picture, [&picture] {
                                                     Audio().PlaySfx(SFX::COINS);
                                                     Destroy(picture);
                                                 }});
        start += Interval;
    }
    // Three flights start at 0, 0.06 and 0.12, and start ends at 0.18, so the delay is 0.62
    // seconds. Without a flight it is 0, and the bars still thaw.
    panel.ThawResourceBarsAfter(start > 0 ? start - Interval + Duration : 0);
}

}  // namespace Qarn
