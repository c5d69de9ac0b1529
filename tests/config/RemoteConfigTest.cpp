/*
 * Drives RemoteConfigManager against a service whose answers the tests publish, delay or let fail.
 * The fixture is also the manager's host: it supplies the current time and that of the last fetch,
 * and records the calls and events that come back. Published values reach the config objects
 * through a fetch, or through Init if an earlier run has activated them. The tests then look at
 * the values, the log and the events together, because a value that can't be used must not disturb
 * the others.
 */
#include <gmock/gmock.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "config/remote/RemoteConfigManager.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "shell/GlobalNotifier.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using testing::ElementsAre;

class RemoteConfigTest : public testing::Test, public IRemoteConfigHost {
protected:
    RemoteConfigTest() {
        // The manager is a shared instance, so each test gives it new config objects instead of
        // relying on those of the test before.
        manager.AddConfig(std::make_unique<VideoAdRemoteConfig>(), RemoteConfigType::VideoAd);
        manager.AddConfig(std::make_unique<EnergyRegenRemoteConfig>(), RemoteConfigType::EnergyRegen);
        manager.AddConfig(std::make_unique<PromotionRemoteConfig>(), RemoteConfigType::Promotions);
        manager.AddConfig(std::make_unique<PredictionRemoteConfig>(), RemoteConfigType::Predictions);
        manager.AddConfig(std::make_unique<DailyQuotaRemoteConfig>(), RemoteConfigType::DailyQuota);
        manager.AddConfig(std::make_unique<IdfaFlowRemoteConfig>(), RemoteConfigType::IdfaFlow);
    }

    // Publishes the values, then runs the app until the manager's fetch has ended, with or without
    // success. What was published earlier stays in the service.
    void Fetch(std::initializer_list<std::pair<const char*, const char*>> values) {
        for (const auto& [key, value] : values) service.Publish(key, value);
        Await(app, manager.GetRemoteConfigValues(*this));
    }

    int EnergyRechargeAmount() const { return manager.EnergyRegenRemoteConfig().EnergyRechargeAmount(); }

    Engine::DateTime CurrentTime() const override { return now; }
    Engine::DateTime LastConfigFetchTimeStamp() const override { return lastFetch; }
    void OnRemoteConfigFetched() override { ++fetches; }
    void SendEvent(std::string_view name) override { events.emplace_back(name); }

    Engine::App app;
    Engine::CapturedLog log;
    // Members are initialized in the order of their declaration, so the service is installed
    // before the fixture asks for the manager.
    Engine::RemoteConfigStandIn& service = Engine::RemoteConfig::Install<Engine::RemoteConfigStandIn>();
    RemoteConfigManager& manager = RemoteConfigManager::Instance();
    Engine::DateTime now{2024, 5, 1, 12};
    Engine::DateTime lastFetch;
    int fetches = 0;
    std::vector<std::string> events;
};

TEST_F(RemoteConfigTest, SetsValuesThatCanBeParsed) {
    manager.Init();
    const auto& quota = manager.DailyQuotaRemoteConfig();
    const auto& flow = manager.IdfaFlowRemoteConfig();
    const int defaultAmount = EnergyRechargeAmount();
    const bool defaultOdds = flow.ShouldShowOdds();
    Fetch({{"EnergyRechargeAmount", "50"},
           {"OfferwallPromotion", "maybe"},
           {"UpgradeCardsWithGems", "70"},
           {"UpgradeCardsWithGemsMultiplier", "0.1"},
           {"ShowOdds", defaultOdds ? "False" : "True"}});
    EXPECT_EQ(EnergyRechargeAmount(), 50);
    EXPECT_EQ(quota.UpgradeCardWithGems(), 70);
    EXPECT_EQ(quota.UpgradeCardWithGemsMultiplier(), 0.1f);
    EXPECT_EQ(flow.ShouldShowOdds(), !defaultOdds);
    EXPECT_EQ(log.Take(), "OfferwallPromotion remote value error, falling back to default values\n");
    EXPECT_THAT(events, ElementsAre("config_fetch_success"));

    // Configs differ in what they do with a bad value. The energy amount and the odds flag return
    // to their defaults, while the quotas keep what the first fetch set: 70 stays after "many",
    // and 0.05 doesn't bring the multiplier below 0.1. The first fetch set the flag to the
    // opposite of its default, so that its return can be seen.
    Fetch({{"EnergyRechargeAmount", "abc"},
           {"UpgradeCardsWithGems", "many"},
           {"UpgradeCardsWithGemsMultiplier", "0.05"},
           {"ShowOdds", "1"}});
    EXPECT_EQ(EnergyRechargeAmount(), defaultAmount);
    EXPECT_EQ(quota.UpgradeCardWithGems(), 70);
    EXPECT_EQ(quota.UpgradeCardWithGemsMultiplier(), 0.1f);
    EXPECT_EQ(flow.ShouldShowOdds(), defaultOdds);
}

TEST_F(RemoteConfigTest, StartsWithTheValuesOfEarlierRuns) {
    service.Publish("EnergyRechargeAmount", "50");
    Await(app, service.Fetch());
    Await(app, service.Activate());
    EXPECT_NE(EnergyRechargeAmount(), 50);
    manager.Init();
    // Init takes over the activated values without a new fetch, but may need some steps of the app
    // for it.
    StepWhile(app, [&] { return EnergyRechargeAmount() != 50; });
    EXPECT_EQ(log.Take(), "");
}

TEST_F(RemoteConfigTest, FetchesAgainInTheLobbyAfterAnHour) {
    const auto enter = [&](const char* scene, int minutesAfterFetch) {
        fetches = 0;
        lastFetch = now - TimeSpan::FromMinutes(minutesAfterFetch);
        GlobalNotifier::Instance().Trigger(GameStateSceneLoadedEvent(scene));
        // Read without a step of the app in between, so the host has to be told while the event is
        // being handled.
        return fetches;
    };
    manager.Startup(*this);
    manager.Startup(*this);  // after another login
    EXPECT_EQ(enter("Lobby", 59), 0);
    // A single call shows that the second Startup didn't subscribe again.
    EXPECT_EQ(enter("Lobby", 60), 1);
    // The last fetch lies 100,000 minutes ahead of now, so the time since then is negative.
    // Waiting for it to reach an hour would hold back fetches for about 69 days.
    EXPECT_EQ(enter("Lobby", -100'000), 1) << "after the server's clock was corrected";
    EXPECT_EQ(enter("Battle", 60), 0);
    manager.Cleanup();
    EXPECT_EQ(enter("Lobby", 60), 0);
}

TEST_F(RemoteConfigTest, KeepsItsValuesWhenAFetchFails) {
    const int amount = EnergyRechargeAmount();
    service.FailNext(Engine::RemoteConfig::FetchThrottled(now));
    // The 50 is published although this fetch fails. It stays in the service, where the slow fetch
    // below finds it.
    Fetch({{"EnergyRechargeAmount", "50"}});
    EXPECT_EQ(EnergyRechargeAmount(), amount);
    EXPECT_EQ(fetches, 1);
    EXPECT_EQ(log.Take(), "Fetch throttled until 2024-05-01T12:00:00.0000000\n");
    EXPECT_THAT(events, ElementsAre("config_fetch_fail"));

    service.DelayNext(0.01);
    const auto slow = manager.GetRemoteConfigValues(*this);
    // The slow fetch is still under way, so this one ends early with a message and sends no event.
    // The one event counted is that of the earlier failure.
    Fetch({});
    EXPECT_EQ(log.Take(), "Latest Fetch call still pending.\n");
    EXPECT_EQ(events.size(), 1);
    Await(app, slow);
    EXPECT_EQ(EnergyRechargeAmount(), 50);
}

}  // namespace
}  // namespace Qarn
