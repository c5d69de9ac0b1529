#pragma once

#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/services/Service.h"

namespace Engine {

using EventData = OrderedMap<std::string, std::string>;

// Collects statistics of what players do. The player must have consented before it starts.
class Analytics : public Service<Analytics> {
public:
    // Is called again when another player has logged in.
    virtual Promise<> Start(std::string playerId) = 0;
    // The player has taken their consent back.
    virtual void Stop() = 0;
    virtual void SendEvent(const std::string& name, const EventData& data) = 0;
    // Something that holds for all events of the player from now on.
    virtual void SetProperty(const std::string& key, const std::string& value) = 0;
};

// Finds out which ads and links bring players. The same holds for consent.
class Attribution : public Service<Attribution> {
public:
    virtual Promise<> Start(std::string playerId) = 0;
    virtual void Stop() = 0;
    virtual void SendEvent(const std::string& name, const EventData& data) = 0;

    // The player has tapped a link to the game, which has these parameters. The link may have led them to install it.
    Event<const EventData&> LinkOpened;
};

}  // namespace Engine
