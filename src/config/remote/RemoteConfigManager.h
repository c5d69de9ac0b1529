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

// What fetching needs of the rest of the game. It lives as long as the app.
class IRemoteConfigHost {
public:
    virtual Engine::DateTime CurrentTime() const = 0;
    // When values were last fetched, as the player's save knows it.
    virtual Engine::DateTime LastConfigFetchTimeStamp() const = 0;
    // Sets that to the current time, if there is a save yet.
    virtual void OnRemoteConfigFetched() = 0;
    // Sends an event to the analytics SDK alone.
    virtual void SendEvent(std::string_view name) = 0;

protected:
    ~IRemoteConfigHost() = default;
};

// Holds the values that can change without a new version of the app. New ones are fetched when the app starts and then,
// once an hour at most, when the player enters the lobby.
class RemoteConfigManager final : public Brimwick::Singleton<RemoteConfigManager>, public Engine::WeakTarget {
public:
    static constexpr Engine::TimeSpan FetchCooldown{Engine::TimeSpan::TicksPerHour};
    static constexpr const char* CONFIG_FETECH_SUCCESS_EVENT = "config_fetch_success";
    static constexpr const char* CONFIG_FETECH_FAIL_EVENT = "config_fetch_fail";

    RemoteConfigManager();

    // Each group is added once, when the app starts. Its values are the defaults at first.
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

    // Fetches values and puts them in force. Errors end in the log.
    Engine::Promise<> GetRemoteConfigValues(IRemoteConfigHost& host);

    // From now on, entering the lobby may fetch. Starting anew is fine.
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
    IRemoteConfigHost* host_ = nullptr;  // while started
    Brimwick::Events::Slot slot_;
};

}  // namespace Qarn
