#pragma once

#include "shop/ads/VideoAdType.h"
#include "ui/cards/deck/LockableCardSlot.h"

namespace Qarn {

// Component of ui/VideoAdCardSlot, an additional slot of the battle deck, which the player opens for one battle by
// watching an ad. It is locked until the avatar has reached a level.
class VideoAdCardSlot final : public LockableCardSlot {
public:
    bool IsInsertable(const Card& card) const override {
        return !isVideoAdLocked_ && LockableCardSlot::IsInsertable(card);
    }
    // The save remembers the card.
    void InsertCard(const Card& card) override;

    // Shows what the player's save says.
    void InitLock();
    bool IsVideoAdLocked() const { return isVideoAdLocked_; }
    // Plays an ad, or explains why there is none. To be called when the slot is tapped.
    void WatchAds();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleAdSuccess(VideoAdType type);

    Engine::Ref<Engine::SceneObject> videoAdLock_;
    bool isVideoAdLocked_ = false;
};

}  // namespace Qarn
