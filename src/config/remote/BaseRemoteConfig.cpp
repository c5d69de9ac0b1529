/*
 * Fills a group of registered values from two sources: a JSON object of defaults and the texts
 * that the remote service holds. ReadDefaults has to run first, because UseDefaults copies what it
 * stored and SetDefaultsAsync sends the same defaults to the service. The steps share one list,
 * walked through ForEach, to which the values added themselves.
 */
#include "config/remote/BaseRemoteConfig.h"

#include <concepts>
#include <optional>

#include "data/json/JSONObjectUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/services/RemoteConfig.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

template <class T>
std::optional<T> Parse(const std::string& text) {
    if constexpr (std::same_as<T, std::string>) {
        return text;
    } else if constexpr (std::same_as<T, bool>) {
        const bool isTrue = Engine::EqualIgnoringCase(text, "true");
        // "TRUE" is accepted, but "1" or "yes" gives no value instead of false, so GetValues logs
        // it as an error.
        return isTrue || Engine::EqualIgnoringCase(text, "false") ? std::optional(isTrue) : std::nullopt;
    } else {
        return Engine::ParseNumber<T>(text);
    }
}

}  // namespace

void BaseRemoteConfig::ReadDefaults(const Json& defaults) {
    ForEach([&](auto& value) {
        // A null default counts as missing too, since GetField returns false for it.
        const bool found = JSONObjectUtils::GetField(defaults, value.default_, value.key_);
        if (!found) throw JsonError(std::string(value.key_) + " has no default");
    });
}

void BaseRemoteConfig::UseDefaults() {
    ForEach([](auto& value) { value.Set(value.default_); });
}

void BaseRemoteConfig::SetConfigValues() {
    UseDefaults();
    GetValues();
}

void BaseRemoteConfig::GetValues() {
    const auto& service = Engine::RemoteConfig::Instance();
    ForEach([&]<class T>(RemoteValue<T>& value) {
        const auto text = service.GetText(value.key_);
        if (const auto parsed = text ? Parse<T>(*text) : std::nullopt) {
            // Set ignores a number below the minimum without logging: with a minimum of 0.1, the
            // text "0.05" leaves the current value in place.
            value.Set(*parsed);
        } else {
            // Also reached when the service has no text for the key; {1} is then empty.
            Logging::LogErrorFormat(value.errorFormat_, value.key_, text.value_or(""));
        }
    });
}

Engine::Promise<> BaseRemoteConfig::SetDefaultsAsync() const {
    Engine::RemoteConfig::Values defaults;
    ForEach([&](const auto& value) { defaults.Add(value.key_, Engine::Format("{0}", value.default_)); });
    return Engine::RemoteConfig::Instance().SetDefaults(std::move(defaults));
}

Engine::Promise<> BaseRemoteConfig::Init() {
    co_await SetDefaultsAsync().WhenSettled();
    SetConfigValues();
}

}  // namespace Qarn
