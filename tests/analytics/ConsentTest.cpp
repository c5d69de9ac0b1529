/*
 * Runs the whole game through a player's answers to the consent form: none yet, yes, withdrawn,
 * and yes again. After each one it checks the logs of both analytics services, the user id in
 * crash reports, and whether video ads and the offerwall are available. SlowPlayer supplies the
 * answers; the test controls when the first one comes and what the later ones are.
 */
#include <gmock/gmock.h>

#include <string>

#include "analytics/AnalyticsManager.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/services/Ads.h"
#include "engine/services/AnalyticsStandIn.h"
#include "engine/services/CrashReportsStandIn.h"
#include "engine/services/OfferwallStandIn.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/ads/VideoAdManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

using testing::IsEmpty, testing::Not;

// A player who hasn't answered yet, and agrees at first.
class SlowPlayer final : public Engine::AdConsent {
public:
    // Pending until the test resolves it, which holds up the login. Later forms use the same
    // promise, so they needn't wait.
    Engine::Promise<> answer;
    Status nextAnswer = Status::Obtained;

    Engine::Promise<Status> Update() override { return Engine::Promise<Status>::Resolved(status_); }
    Engine::Promise<> ShowForm() override {
        // The status changes when the answer arrives, not when the form is shown, and takes the
        // value that nextAnswer has by then.
        return answer.Then([this] { status_ = nextAnswer; });
    }
    Status GetStatus() const override { return status_; }

private:
    Status status_ = Status::Required;
};

TEST(ConsentTest, ServicesRunOnlyWhileThePlayerAgrees) {
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
    // Must be installed before LoadPlayer, whose login waits for this player's answer.
    SlowPlayer& player = Engine::AdConsent::Install<SlowPlayer>();
    const Engine::Promise<> login = GameManager::Instance()->LoadPlayer();
    // Lets 400 steps of 0.05 s pass, 20 s in all, so that services have time to start and to send
    // what they would.
    const auto play = [&] {
        for (int i = 0; i < 400; ++i) app.Step(0.05f);
    };
    // References to the live logs, so later checks also see lines that are added after this point.
    const auto& statistics = dynamic_cast<Engine::AnalyticsStandIn&>(Engine::Analytics::Instance()).Log().Lines();
    const auto& attribution = dynamic_cast<Engine::AttributionStandIn&>(Engine::Attribution::Instance()).Log().Lines();
    const auto& reports = dynamic_cast<Engine::CrashReportsStandIn&>(Engine::CrashReports::Instance());
    dynamic_cast<Engine::OfferwallStandIn&>(Engine::Offerwall::Instance()).Connect();
    // The save is there before the login has finished, and hasFetchedSettings reads from it.
    Engine::StepWhile(app, [] { return !GameManager::PlayerSave(); });
    const auto hasFetchedSettings = [] { return GameManager::PlayerSave()->LastConfigFetchTimeStamp().IsSet(); };

    play();
    EXPECT_FALSE(login.IsSettled());
    EXPECT_THAT(statistics, IsEmpty());
    EXPECT_THAT(attribution, IsEmpty());
    EXPECT_FALSE(reports.FindValue("UserId"));
    EXPECT_FALSE(VideoAdManager::Instance().IsAdsReady(VideoAdType::ENERGY));
    EXPECT_FALSE(OfferwallManager::Instance().IsOfferwallAvailable());
    EXPECT_TRUE(hasFetchedSettings()) << "nothing about the player is sent for them";

    player.answer.Resolve();
    play();
    EXPECT_TRUE(login.IsResolved());
    EXPECT_THAT(statistics, Not(IsEmpty()));
    EXPECT_THAT(attribution, Not(IsEmpty()));
    EXPECT_TRUE(reports.FindValue("UserId"));
    EXPECT_TRUE(VideoAdManager::Instance().IsAdsReady(VideoAdType::ENERGY));
    EXPECT_TRUE(OfferwallManager::Instance().IsOfferwallAvailable());

    const auto isSilent = [&](auto&& act) {
        // The logs still hold what was sent with consent, so silence means that their total length
        // stays the same, not that they are empty.
        const std::size_t before = statistics.size() + attribution.size();
        act();
        return statistics.size() + attribution.size() == before;
    };
    const auto send = [] { GameManager::Instance()->AnalyticsManager()->SendEvent("secret"); };
    // The next form withdraws the consent. Sending an event and waiting must then add no line to
    // either log.
    player.nextAnswer = Engine::AdConsent::Status::Required;
    Engine::Await(app, VideoAdManager::Instance().UpdateGdprConsent());
    EXPECT_TRUE(isSilent([&] {
        send();
        play();
    }));
    EXPECT_FALSE(reports.FindValue("UserId"));
    EXPECT_FALSE(VideoAdManager::Instance().IsAdsReady(VideoAdType::ENERGY));
    EXPECT_FALSE(OfferwallManager::Instance().IsOfferwallAvailable());

    player.nextAnswer = Engine::AdConsent::Status::Obtained;
    Engine::Await(app, VideoAdManager::Instance().UpdateGdprConsent());
    play();
    // An event from the time without consent must not be delivered once the player agrees again.
    EXPECT_THAT(statistics, testing::Not(testing::Contains("secret")));
    // No step runs in between: with consent, the event is logged within the call.
    EXPECT_FALSE(isSilent(send));
    EXPECT_TRUE(VideoAdManager::Instance().IsAdsReady(VideoAdType::ENERGY));
    EXPECT_TRUE(OfferwallManager::Instance().IsOfferwallAvailable());
}

}  // namespace
}  // namespace Qarn
