#pragma once

#include <limits>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "data/json/Json.h"
#include "engine/async/Promise.h"

namespace Qarn {

template <class T>
class RemoteValue;

// Base class of a group of values from the remote configuration service, which can change without an update of the app.
class BaseRemoteConfig {
public:
    BaseRemoteConfig() = default;
    BaseRemoteConfig(const BaseRemoteConfig&) = delete;
    virtual ~BaseRemoteConfig() = default;

    // Reads the default values from a JSON object that has the same keys as the service. Throws if one is missing.
    void ReadDefaults(const Json& defaults);
    void UseDefaults();
    // Sets the values from the service. One that can't be parsed is set to its default.
    virtual void SetConfigValues();

    // Sends the default values to the service.
    Engine::Promise<> SetDefaultsAsync() const;
    // Sends the default values, then sets the values that the service has kept from earlier runs.
    Engine::Promise<> Init();

protected:
    // Sets the values from the service. One that can't be parsed doesn't change.
    void GetValues();

private:
    template <class T>
    friend class RemoteValue;
    using AnyValue =
        std::variant<RemoteValue<bool>*, RemoteValue<int>*, RemoteValue<float>*, RemoteValue<std::string>*>;

    template <class Function>
    void ForEach(Function function) const {
        for (const AnyValue& any : values_) std::visit([&](auto* value) { function(*value); }, any);
    }

    std::vector<AnyValue> values_;
};

// A remote configuration value, which adds itself to its group. It is read like a property: config.MaxAdsPerDay().
template <class T>
class RemoteValue {
public:
    static constexpr const char* DefaultErrorFormat = "{0} remote value error, falling back to default values";

    // The error is logged for a text that can't be parsed: {0} is the key, {1} the text. Values below `min` are
    // ignored.
    RemoteValue(BaseRemoteConfig& group, const char* key, const char* errorFormat = DefaultErrorFormat,
                T min = std::numeric_limits<T>::lowest())
        : key_(key), errorFormat_(errorFormat), min_(std::move(min)) {
        group.values_.push_back(this);
    }
    RemoteValue(const RemoteValue&) = delete;

    const T& operator()() const { return value_; }

private:
    friend class BaseRemoteConfig;

    void Set(const T& value) {
        if (value >= min_) value_ = value;
    }

    const char* key_;
    const char* errorFormat_;
    T min_;
    T default_{};
    T value_{};
};

}  // namespace Qarn
