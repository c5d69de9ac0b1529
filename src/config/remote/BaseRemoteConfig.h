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

// A group of values that can change without a new version of the app, through the remote-configuration service.
class BaseRemoteConfig {
public:
    BaseRemoteConfig() = default;
    BaseRemoteConfig(const BaseRemoteConfig&) = delete;
    virtual ~BaseRemoteConfig() = default;

    // From an object that has them under the same keys as the service. Throws if it lacks one.
    void LoadDefaults(const Json& defaults);
    void UseDefaults();
    // Takes what the service has. A value that can't be read becomes its default.
    virtual void SetConfigValues();

    // Tells the service the defaults.
    Engine::Promise<> SetDefaultsAsync() const;
    // Does that, then takes what the service knows from earlier runs.
    Engine::Promise<> Init();

protected:
    // Takes what the service has. A value that can't be read stays as it is.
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

// A value of such a group, which lists itself there. It is read like a property: config.MaxAdsPerDay().
template <class T>
class RemoteValue {
public:
    static constexpr const char* Complaint = "{0} remote value error, falling back to default values";

    // The complaint is about a text that can't be read: {0} is the key, {1} the text. Setting less than the least does
    // nothing.
    RemoteValue(BaseRemoteConfig& group, const char* key, const char* complaint = Complaint,
                T least = std::numeric_limits<T>::lowest())
        : key_(key), complaint_(complaint), least_(std::move(least)) {
        group.values_.push_back(this);
    }
    RemoteValue(const RemoteValue&) = delete;

    const T& operator()() const { return value_; }

private:
    friend class BaseRemoteConfig;

    void Set(const T& value) {
        if (value >= least_) value_ = value;
    }

    const char* key_;
    const char* complaint_;
    T least_;
    T default_{};
    T value_{};
};

}  // namespace Qarn
