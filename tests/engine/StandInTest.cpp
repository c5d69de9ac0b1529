#include "engine/services/StandIn.h"

#include <gmock/gmock.h>

#include "engine/base/Event.h"
#include "engine/files/PlayerFiles.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

struct Store : Service<Store> {
    virtual Promise<int> Buy(int price) = 0;
    Event<int> Paid;
};

struct StoreStandIn final : Store, StandIn {
    // The lambda is the purchase itself: `paid` and the event show how often it was carried out,
    // whatever the caller gets to see.
    Promise<int> Buy(int price) override {
        return Answer([this, price] {
            Paid(price);
            return paid += price;
        });
    }
    int paid = 0;
};

TEST(StandIn, LetsTestsControlTheNextCall) {
    App app;
    auto& store = Store::Install<StoreStandIn>();
    const auto buy = [&] { return Await(app, Store::Instance().Buy(5)); };
    int news = 0;
    store.Paid.Add([&](int) { ++news; });

    store.FailNext(std::runtime_error("no money"));
    EXPECT_THAT(buy, testing::ThrowsMessage<std::runtime_error>("no money"));
    // The failed call never ran the lambda, so `paid` still was 0 and this purchase gives 5.
    EXPECT_EQ(buy(), 5);
    EXPECT_EQ(news, 1);

    store.RepeatNext();
    // One call carried out twice: `paid` goes from 5 over 10 to 15, and the event is raised each
    // time.
    EXPECT_EQ(buy(), 15);
    EXPECT_EQ(news, 3);

    store.DelayNext(0.2);
    // Only the first call takes the delay, so the second overtakes it.
    const auto slow = store.Buy(1), fast = store.Buy(2);
    EXPECT_FALSE(fast.IsSettled());
    app.Step(0.1f);
    EXPECT_TRUE(fast.IsSettled());
    EXPECT_FALSE(slow.IsSettled());
    app.Step(0.1f);
    app.Step(0.1f);
    EXPECT_TRUE(slow.IsSettled());
}

TEST(Service, LivesUntilTheAppEnds) {
    {
        App app;
        Store::Install<StoreStandIn>();
        const auto answer = Store::Instance().Buy(5);
        // Replaces the service while its answer is pending. The old one must still give 5, and the
        // new one counts from 0.
        Store::Install<StoreStandIn>();
        EXPECT_EQ(Await(app, answer), 5);
        EXPECT_EQ(Await(app, Store::Instance().Buy(1)), 1);
    }
    EXPECT_THROW(Store::Instance(), std::logic_error);
}

TEST(RemoteConfigStandIn, KeepsActivatedValues) {
    const TemporaryFolder player;
    {
        App app({.playerFolder = player.Path()});
        auto& service = RemoteConfig::Install<RemoteConfigStandIn>();
        Await(app, service.SetDefaults({{"energy", "1"}, {"url", "a"}}));
        service.Publish("energy", "2 < 3\n");

        const auto fetch = service.Fetch();
        // A second fetch is refused while the first is pending, without disturbing the first.
        EXPECT_THROW(Await(app, service.Fetch()), RemoteConfig::FetchPending);
        Await(app, fetch);
        EXPECT_EQ(service.GetText("energy"), "1");
        Await(app, service.Activate());
        EXPECT_EQ(service.GetText("energy"), "2 < 3\n");
        EXPECT_EQ(service.GetText("url"), "a");
        EXPECT_EQ(service.GetText("other"), std::nullopt);
    }
    App app({.playerFolder = player.Path()});
    EXPECT_EQ(RemoteConfig::Install<RemoteConfigStandIn>().GetText("energy"), "2 < 3\n");

    player.Write("services/RemoteConfig.xml", "<values><value");
    EXPECT_THROW(Await(app, RemoteConfig::Instance().Fetch()), std::runtime_error);
    Await(app, RemoteConfig::Instance().Activate());  // activates the old values again
    EXPECT_EQ(RemoteConfig::Instance().GetText("energy"), "2 < 3\n");
}

TEST(RemoteConfigStandIn, StartsWithoutDamagedValues) {
    const TemporaryFolder player;
    player.Write("services/RemoteConfig.active.xml", "<values><value");
    App app({.playerFolder = player.Path()});
    CapturedLog log;
    // Installing already reads the active values, so the damage shows here; GetText then acts as
    // if nothing had been activated.
    EXPECT_EQ(RemoteConfig::Install<RemoteConfigStandIn>().GetText("energy"), std::nullopt);
    EXPECT_THAT(log.Take(), testing::HasSubstr("services/RemoteConfig.active.damaged.xml"));
    EXPECT_EQ(player.Read("services/RemoteConfig.active.damaged.xml"), "<values><value");
    EXPECT_FALSE(PlayerFiles::Exists("services/RemoteConfig.active.xml"));
}

}  // namespace
}  // namespace Engine
