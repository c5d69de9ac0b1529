#pragma once

#include <cstdint>

#include "engine/async/Promise.h"
#include "engine/services/Service.h"

namespace Engine {

// A list of partners' offers, such as to install an app, for which the player earns credits.
class Offerwall : public Service<Offerwall> {
public:
    // Connects and loads the offers. Fails if there are none.
    virtual Promise<> Load() = 0;
    // Resolves when the player has closed the list. It must be loaded again then.
    virtual Promise<> Show() = 0;
    // Returns the credits that the player has earned since the last call.
    virtual Promise<std::int32_t> TakeCredits() = 0;
};

}  // namespace Engine
