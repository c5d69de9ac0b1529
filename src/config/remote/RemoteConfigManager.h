#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "config/remote/RemoteConfigs.h"
#include "engine/async/Promise.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"
#include "engine/base/TimeSpan.h"
#include "framework/Singleton.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

ENGINE_ENUM(RemoteConfigType, std::int32_t, VideoAd, EnergyRegen, Promotions, Predictions, DailyQuota, IdfaFlow)

// Interface through which the remote configuration uses the rest of the game. The host must live as long as the app.
class IRemoteConfigHost {
public:
    virtual Engine::DateTime CurrentTime() const = 0;
    // The time of the last fetch, from the player's save.
    virtual Engine::DateTime LastConfigFetchTimeStamp() const = 0;
    // Sets the time of the last fetch to the current time, if a save is loaded.
    virtual void OnRemoteConfigFetched() = 0;
    // Sends an event to the analytics SDK only.
    virtual void SendEvent(std::string_view name) = 0;

protected:
    ~IRemoteConfigHost() = default;
};

// The remote configuration: all values that can change without an update of the app. They are fetched when the app
// starts, and when the player enters the lobby, at most once an hour.
class RemoteConfigManager final : public Brimwick::Singleton<RemoteConfigManager>, public Engine::WeakTarget {
public:
    static constexpr Engine::TimeSpan FetchCooldown{Engine::TimeSpan::TicksPerHour};
    static constexpr const char* CONFIG_FETECH_SUCCESS_EVENT = "config_fetch_success";
    static constexpr const char* CONFIG_FETECH_FAIL_EVENT = "config_fetch_fail";

    RemoteConfigManager();

    // Adds a group when the app starts. Its values are the defaults until Init.
    void AddConfig(std::unique_ptr<BaseRemoteConfig> config, RemoteConfigType type);
    void Init();

    const auto& VideoAdRemoteConfig() const { return Get<Qarn::VideoAdRemoteConfig>(RemoteConfigType::VideoAd); }
    const auto& EnergyRegenRemoteConfig() const {
        return Get<Qarn::EnergyRegenRemoteConfig>(RemoteConfigType::EnergyRegen);
    }
    const auto& PromotionRemoteConfig() const { return Get<Qarn::PromotionRemoteConfig>(RemoteConfigType::Promotions); }
    const auto& PredictionRemoteConfig() const {
        return Get<Qarn::PredictionRemoteConfig>(RemoteConfigType::Predictions);
    }
    const auto& DailyQuotaRemoteConfig() const {
        return Get<Qarn::DailyQuotaRemoteConfig>(RemoteConfigType::DailyQuota);
    }
    const auto& IdfaFlowRemoteConfig() const { return Get<Qarn::IdfaFlowRemoteConfig>(RemoteConfigType::IdfaFlow); }

    // Fetches and applies the values. Errors are logged.
    Engine::Promise<> GetRemoteConfigValues(IRemoteConfigHost& host);

    // Fetches now, and from then on when the player enters the lobby. May be called again after another login.
    void Startup(IRemoteConfigHost& host);
    void Cleanup();

private:
    template <class Config>
    const Config& Get(RemoteConfigType type) const {
        return dynamic_cast<const Config&>(*configs_.At(type));
    }

    Engine::Promise<> FetchResult(Engine::Promise<> fetch, IRemoteConfigHost& host);
    void HandleGameStateSceneLoaded(const GameStateSceneLoadedEvent& event);
    void TryFetchConfigs();
    void SetAllConfigValues();

    const Json defaults_;
    Engine::OrderedMap<RemoteConfigType, std::unique_ptr<BaseRemoteConfig>> configs_;
    IRemoteConfigHost* host_ = nullptr;  // set by Startup
    Brimwick::Events::Slot slot_;
};

}  // namespace Qarn
