#pragma once

#include <cstdint>
#include <string>

#include "engine/async/Promise.h"
#include "engine/async/Routine.h"
#include "engine/base/OrderedMap.h"
#include "framework/Singleton.h"

namespace Qarn {

// Offers of partners, for which players earn gems.
class OfferwallManager final : public Brimwick::Singleton<OfferwallManager>, public Engine::WeakTarget {
public:
    // Loads the offers, and asks for credits every five minutes. Does nothing if it has started already.
    void Startup(Engine::Component& routineHolder);
    // The player has taken their consent back.
    void Stop();

    // Whether the list of offers can be opened now.
    bool IsOfferwallAvailable() const { return isLoaded_; }
    // Does nothing if it isn't available.
    Engine::Promise<> ShowOfferwall();
    // Sends a gem to the player's inbox for each credit that they have earned. Screens call it when they open.
    Engine::Promise<> GetCredits();

private:
    Engine::Routine GetCreditsForever();
    Engine::Promise<> Load();

    bool hasStarted_ = false, isStopped_ = false, isLoaded_ = false;
    Engine::Ref<Engine::RoutineRun> gettingCredits_;
    // By account: the player was logged in again while the service answered.
    Engine::OrderedMap<std::string, std::int32_t> unpaidCredits_;
};

}  // namespace Qarn
