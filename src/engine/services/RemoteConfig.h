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

// Values that can change without a new version of the app: texts under keys.
class RemoteConfig : public Service<RemoteConfig> {
public:
    using Values = OrderedMap<std::string, std::string>;

    // What the keys read as while the service has nothing for them.
    virtual Promise<> SetDefaults(Values defaults) = 0;
    // None for a key that nobody knows.
    virtual std::optional<std::string> GetText(std::string_view key) const = 0;

    // Asks the service, however recent the last answer is. What it says counts once it is activated; then it stays,
    // also in later runs. Fails with one of the errors below, or any other.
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
