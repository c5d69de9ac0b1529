/*
 * Checks how AnalyticsManager holds back, routes and retries events for a statistics and an
 * attribution service. The fixture installs test services that log what arrives. The tests send
 * through the manager, let time pass with Step, and compare the logged lines.
 */
#include "analytics/AnalyticsManager.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/AnalyticsStandIn.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::IsEmpty;

struct RoutineHolder final : Engine::Component {};

class AnalyticsManagerTest : public testing::Test {
protected:
    // Goes past the given time, so that a retry due at that moment has run. Step(1) makes six
    // steps, 1.5 s in all, and Step() makes two.
    void Step(double seconds = 0) {
        for (double time = 0; time <= seconds; time += 0.25) app_.Step(0.25f);
        app_.Step(0.25f);
    }
    const auto& Statistics() { return analytics_.Log().Lines(); }
    const auto& Ads() { return attribution_.Log().Lines(); }

    // Declared first, so that it exists before the services and the manager, and is destroyed
    // after them.
    Engine::App app_;
    Engine::AnalyticsStandIn& analytics_ = Engine::Analytics::Install<Engine::AnalyticsStandIn>();
    Engine::AttributionStandIn& attribution_ = Engine::Attribution::Install<Engine::AttributionStandIn>();
    AnalyticsManager manager_{Engine::SceneObject::Create().Add<RoutineHolder>()};
};

TEST_F(AnalyticsManagerTest, EachServiceGetsItsEventsOnceItHasStarted) {
    manager_.SendEvent("opened", {{"chest", "golden"}});
    manager_.SendEvent("won", ProviderId::AnalyticsSdk);
    manager_.SetProperty("payer", "yes");
    Step();
    EXPECT_THAT(Statistics(), IsEmpty()) << "the player hasn't consented";

    manager_.SetPlayer("ann");
    // Hits the first start of the attribution service. Its events must wait for the retry without
    // holding up the statistics.
    attribution_.FailNext(std::runtime_error("no connection"));
    manager_.Start();
    Step();
    EXPECT_THAT(Statistics(), ElementsAre("[player] ann", "opened chest=golden", "won", "[property] payer=yes"));
    EXPECT_THAT(Ads(), IsEmpty());

    Step(AnalyticsManager::RetrySeconds);
    // The retry delivers what has waited, without the event that was addressed to the statistics
    // alone, and without the property.
    EXPECT_THAT(Ads(), ElementsAre("[player] ann", "opened chest=golden"));
}

TEST_F(AnalyticsManagerTest, EventsStayWithTheirPlayer) {
    manager_.SetPlayer("ann");
    analytics_.FailNext(std::runtime_error("no connection"));
    manager_.Start();
    manager_.SendEvent("ann_won");
    Step();
    // The statistics service hasn't started for ann, so her event must be dropped there and not be
    // sent under bob's name.
    manager_.SetPlayer("bob");
    manager_.SendEvent("bob_won");
    Step(AnalyticsManager::RetrySeconds);
    EXPECT_THAT(Statistics(), IsEmpty()) << "bob hasn't consented";
    // Setting the same player again must keep the event that waits for consent.
    manager_.SetPlayer("bob");  // is logged in again
    manager_.Start();
    Step();
    EXPECT_THAT(Statistics(), ElementsAre("[player] bob", "bob_won"));
    EXPECT_THAT(Ads(), ElementsAre("[player] ann", "ann_won", "[player] bob", "bob_won"));
}

TEST_F(AnalyticsManagerTest, OnlyTheLatestEventsWait) {
    struct Names final : Engine::Analytics {
        Engine::Promise<> Start(std::string) override { return Engine::Promise<>::Resolved(); }
        void Stop() override {}
        void SendEvent(const std::string& name, const Engine::EventData&) override { sent.push_back(name); }
        void SetProperty(const std::string&, const std::string&) override {}
        std::vector<std::string> sent;
    };
    Names& service = Engine::Analytics::Install<Names>();
    for (int i = 0; i < 1500; ++i) manager_.SendEvent("e" + std::to_string(i));
    manager_.Start();
    Step();
    ASSERT_EQ(service.sent.size(), 1000);
    // Of e0 to e1499 the last 1000 are kept, so the oldest one left is e500.
    EXPECT_EQ(service.sent.front(), "e500");
}

}  // namespace
}  // namespace Qarn
