#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/base/TimeSpan.h"
#include "framework/Singleton.h"
#include "shop/ads/MediationAdProvider.h"
#include "shop/ads/VideoAdType.h"

namespace Qarn {

class MapNodeProgress;

// Video ads for a reward, each type a few times a day. A screen shows its button while IsQualified is true, calls
// PlayAd, and listens to onAdSuccess to show the reward: the player has it by then, even if the screen is gone.
class VideoAdManager final : public Brimwick::Singleton<VideoAdManager>, public Engine::WeakTarget {
public:
    // Services that don't answer hold the player up for so many seconds at most.
    static constexpr double LongestStart = 5;

    // Asks the player for consent where that is required, and then starts to load ads. Resolves when the lobby can
    // open.
    Engine::Promise<> Init(Engine::Component& routineHolder);

    // Whether the player can watch an ad of this type now.
    bool IsQualified(VideoAdType type) const;
    // The same, without the limits for each day.
    bool IsAdsReady(VideoAdType type) const;
    // How long the player waits for the next chest. Zero or less if they don't.
    static Engine::TimeSpan ChestCooldown();
    // How many ads of this type the player can still watch today.
    std::int32_t GetRemainingAds(VideoAdType type) const;
    // Resolves when the ad has gone. Does nothing if there is none.
    Engine::Promise<> PlayAd(VideoAdType type);
    // The type of the last ad that was played.
    VideoAdType PlayedType() const { return playedType_; }

    // The level for which the player is offered weaker enemies. The function returns null if it is gone.
    void SetViewingLevel(std::function<MapNodeProgress*()> findLevel) { findLevel_ = std::move(findLevel); }

    // An ad was watched to its end, and its reward is in the player's save.
    Engine::Event<VideoAdType> onAdSuccess;
    // An ad was loaded, so that IsQualified may be true now.
    Engine::Event<> AdLoaded;
    // True while the game waits for an ad to begin and end.
    Engine::Event<bool> PresentingChanged;

    // The settings have a button with which players change their consent.
    bool ShowGdprButton() const;
    Engine::Promise<> UpdateGdprConsent();
    // The player has logged in or answered, and services may learn who they are.
    Engine::Event<> ConsentGiven;
    // The player has taken it back, and these services have to stop.
    Engine::Event<> ConsentWithdrawn;

private:
    Engine::Promise<> HandleGdprConsent();
    void UseConsent();
    Engine::Routine StopWaiting(Engine::Promise<> started);
    struct Watched {
        VideoAdType type;
        std::string accountId;  // of who has watched it
    };
    // If the player is logging in, they get the reward afterwards.
    void Reward(Watched ad);
    void GiveVideoAdReward(VideoAdType type);

    Engine::Ref<Engine::Component> routineHolder_;
    std::optional<MediationAdProvider> provider_;
    bool isPresenting_ = false, isAskingForConsent_ = false;
    VideoAdType playedType_{};
    std::function<MapNodeProgress*()> findLevel_;
    std::vector<Watched> unpaid_;
};

}  // namespace Qarn
