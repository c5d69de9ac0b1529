#pragma once

#include "engine/async/Routine.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/services/Ads.h"
#include "shop/ads/VideoAdType.h"

namespace Qarn {

// Keeps an ad of each type loaded. If the service has none, it is asked again after 2 seconds, then 4, 8 and so on up
// to 64.
class MediationAdProvider final : public Engine::WeakTarget {
public:
    // Loads the types one after another.
    explicit MediationAdProvider(Engine::Component& routineHolder);

    bool IsAvailable(VideoAdType type) const { return loaded_.Contains(type); }
    Engine::Event<> Loaded;  // an ad has become available
    // The ad must be available.
    Engine::Promise<Engine::AdResult> Play(VideoAdType type);

private:
    Engine::Routine LoadAll();
    Engine::Routine Reload(VideoAdType type);
    // Tries again until there is an ad.
    Engine::Routine Retry(VideoAdType type);
    Engine::Promise<bool> TryToLoad(VideoAdType type);

    Engine::Component& routineHolder_;
    Engine::OrderedSet<VideoAdType> loaded_;
    int failures_ = 0;  // since any ad was loaded
};

}  // namespace Qarn
