/*
 * Owns the groups of remote values and decides when they are refreshed. A group gets its defaults
 * when it is added; later a fetch is followed by activation, and then every group reads its values
 * again. Startup begins the first fetch and subscribes to scene events, which lead to further
 * fetches once the cooldown has passed.
 */
#include "config/remote/RemoteConfigManager.h"

#include <exception>
#include <string>
#include <utility>

#include "data/json/JsonText.h"
#include "engine/services/RemoteConfig.h"
#include "framework/Logging.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Brimwick::Logging;

RemoteConfigManager::RemoteConfigManager() : defaults_(RequireJson("GameConfigs/RemoteConfigDefaults")) {}

void RemoteConfigManager::AddConfig(std::unique_ptr<BaseRemoteConfig> config, RemoteConfigType type) {
    if (!Engine::Enum::Has(type)) return Logging::LogError("The type of remote config is not supported");
    config->ReadDefaults(defaults_);
    config->UseDefaults();
    // A group with a missing default never gets here, because ReadDefaults throws first.
    configs_.Add(type, std::move(config));
}

void RemoteConfigManager::Init() {
    for (auto& [type, config] : configs_) config->Init();
}

void RemoteConfigManager::SetAllConfigValues() {
    for (auto& [type, config] : configs_) config->SetConfigValues();
}

Engine::Promise<> RemoteConfigManager::GetRemoteConfigValues(IRemoteConfigHost& host) {
    const Engine::Promise<> fetch = Engine::RemoteConfig::Instance().Fetch();
    // Called before the result is known, so a failed fetch starts the cooldown as well and the
    // next lobby visit doesn't retry at once.
    host.OnRemoteConfigFetched();  // also if the fetch fails
    return FetchResult(fetch, host);
}

Engine::Promise<> RemoteConfigManager::FetchResult(Engine::Promise<> fetch, IRemoteConfigHost& host) {
    const auto fail = [&host](std::string_view message) {
        Logging::LogError(message);
        host.SendEvent(CONFIG_FETECH_FAIL_EVENT);
    };
    try {
        co_await fetch;
        co_await Engine::RemoteConfig::Instance().Activate();
        // Must follow the activation, since the groups read their texts from the service and not
        // from the fetch result.
        SetAllConfigValues();
        host.SendEvent(CONFIG_FETECH_SUCCESS_EVENT);
    } catch (const Engine::RemoteConfig::FetchPending&) {
        // Neither event is sent here, as this call has neither succeeded nor failed.
        Logging::Log("Latest Fetch call still pending.");
    } catch (const Engine::RemoteConfig::FetchThrottled& error) {
        fail("Fetch throttled until " + error.end.ToText());
    } catch (const std::exception& error) {
        fail(std::string("Fetch failed for unknown reason: ") + error.what());
    }
}

void RemoteConfigManager::Startup(IRemoteConfigHost& host) {
    // The exchange stores the new host and tests the old one: a later call replaces the host but
    // doesn't fetch.
    const bool isFirstLogin = !std::exchange(host_, &host);
    slot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    slot_.SubscribeOn(this, &RemoteConfigManager::HandleGameStateSceneLoaded);
    if (isFirstLogin) GetRemoteConfigValues(host);
}

void RemoteConfigManager::Cleanup() { slot_.Dispose(); }

void RemoteConfigManager::HandleGameStateSceneLoaded(const GameStateSceneLoadedEvent& event) {
    if (event.SceneName() == "Lobby") TryFetchConfigs();
}

void RemoteConfigManager::TryFetchConfigs() {
    const Engine::DateTime lastFetch = host_->LastConfigFetchTimeStamp(), now = host_->CurrentTime();
    const bool clockWasAhead = lastFetch > now;  // and was corrected since
    // After a fetch at 10:00, a visit at 10:59 does nothing and one at 11:00 fetches. If the saved
    // time is 15:00 but it is now 12:00, the first condition avoids a wait until 16:00.
    if (clockWasAhead || lastFetch + FetchCooldown <= now) GetRemoteConfigValues(*host_);
}

}  // namespace Qarn
