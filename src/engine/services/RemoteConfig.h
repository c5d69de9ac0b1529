#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/services/Service.h"

namespace Engine {

// Settings that can be changed on a server without a new version of the app. Keys and values are texts.
class RemoteConfig : public Service<RemoteConfig> {
public:
    using Values = OrderedMap<std::string, std::string>;

    // Values for keys that the service has no value for.
    virtual Promise<> SetDefaults(Values defaults) = 0;
    // None for an unknown key.
    virtual std::optional<std::string> GetText(std::string_view key) const = 0;

    // Fetch loads the current values from the service, without a cache. They are used once Activate is called, and then
    // also in later runs. Fails with one of the errors below or with others.
    virtual Promise<> Fetch() = 0;
    virtual Promise<> Activate() = 0;

    struct FetchThrottled : std::runtime_error {
        explicit FetchThrottled(DateTime end) : std::runtime_error("asked too often"), end(end) {}
        DateTime end;
    };
    struct FetchPending : std::runtime_error {
        FetchPending() : std::runtime_error("the last fetch hasn't ended") {}
    };
};

}  // namespace Engine
