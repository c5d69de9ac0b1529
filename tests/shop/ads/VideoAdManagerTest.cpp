#include "shop/ads/VideoAdManager.h"

#include <gmock/gmock.h>

#include <vector>

#include "config/remote/RemoteConfigManager.h"
#include "engine/services/AdsStandIn.h"
#include "support/Await.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum VideoAdType;
using Engine::AdConsent, Engine::AdResult, Engine::AdsStandIn, Engine::Promise;
using testing::ElementsAre;

class VideoAdManagerTest : public SaveTest {
protected:
    VideoAdManagerTest() {
        Configure(Configuration::CONSTANTS_DATA_FILE,
                  R"({"VideoAdsData": {"EnergyVideoAdQuota": 2, "EnergyVideoAdRewardAmount": 5}})");
        auto owned = std::make_unique<VideoAdRemoteConfig>();
        // The reference is taken before ownership moves to the manager, since owned is null
        // afterwards.
        VideoAdRemoteConfig& config = *owned;
        RemoteConfigManager::Instance().AddConfig(std::move(owned), RemoteConfigType::VideoAd);
        config.ReadDefaults(ParseJson(R"({"MaxAdsPerDay": 2, "AdCooldown": 1800, "ClanQuestArenaMaxAdsPerDay": 1,
            "BattleDeckMaxAdsPerDay": 0, "GdprPrivacyPolicyUrl": "", "ReduceEnemyStrengthMaxAdsPerDay": 1,
            "ReduceEnemyStrengthDuration": 60, "ReduceEnemyStrengthToPercentage": 80})"));
        config.UseDefaults();
        // The callback writes into successes_, a member of this fixture.
        ads_.onAdSuccess.Add([this](VideoAdType type) { successes_.push_back(type); });
    }

    void Start() {
        Engine::Await(app_, ads_.Init(*GameManager::Instance()));
        Engine::StepWhile(app_, [this] { return !ads_.IsAdsReady(BATTLE_DECK); });  // which is loaded last
    }
    void Play(VideoAdType type) {
        Engine::Await(app_, ads_.PlayAd(type));
        // Waiting for the type to be ready again also proves that another video is loaded after
        // one that failed.
        Engine::StepWhile(app_, [&] { return !ads_.IsAdsReady(type); });
    }

    AdsStandIn& service_ = Engine::Ads::Install<AdsStandIn>();
    Engine::AdConsentStandIn& consent_ = AdConsent::Install<Engine::AdConsentStandIn>();
    VideoAdManager& ads_ = VideoAdManager::Instance();
    std::vector<VideoAdType> successes_;
};

TEST_F(VideoAdManagerTest, EachTypeHasItsLimits) {
    EXPECT_FALSE(ads_.IsQualified(ENERGY)) << "nothing is loaded";
    Start();
    // The ad is loaded, but its limit is 0 a day.
    EXPECT_FALSE(ads_.IsQualified(BATTLE_DECK));
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(ads_.IsQualified(ENERGY));
        Play(ENERGY);
    }
    // Two videos at 5 energy each use up the daily quota of 2.
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Energy), 10);
    EXPECT_FALSE(ads_.IsQualified(ENERGY));
    Wait(Engine::TimeSpan::FromHours(12));  // it is midnight
    EXPECT_TRUE(ads_.IsQualified(ENERGY));

    Play(VIDEO_CHEST);
    EXPECT_EQ(Document().GetChestsSaveData().GetChestCount(ChestId::VIDEO), 1);
    // One of two daily ads is left, so it is the cooldown of 1800 seconds that holds the player
    // back; 31 minutes are just enough.
    EXPECT_FALSE(ads_.IsQualified(VIDEO_CHEST));
    Wait(Engine::TimeSpan::FromMinutes(31));
    EXPECT_TRUE(ads_.IsQualified(VIDEO_CHEST));
    // A cooldown far longer than the configured one can't be real, so it is ignored instead of
    // locking the player out.
    Document().GetVideoAdData().BeginCooldown(1e6f);
    EXPECT_TRUE(ads_.IsQualified(VIDEO_CHEST)) << "the clock was wrong when the cooldown began";
    EXPECT_THAT(successes_, ElementsAre(ENERGY, ENERGY, VIDEO_CHEST));
}

TEST_F(VideoAdManagerTest, OnlyAWholeVideoIsRewarded) {
    Start();
    for (const AdResult result : {AdResult::Closed, AdResult::Failed}) {
        service_.SetVideo([=] { return Promise<AdResult>::Resolved(result); });
        Play(ENERGY);
    }
    // A service that throws must end like one that reports a failure, without a reward and without
    // an exception that reaches the player.
    service_.SetVideo([]() -> Promise<AdResult> { throw std::runtime_error("no video"); });
    Play(ENERGY);
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Energy), 0);
    EXPECT_TRUE(successes_.empty());
}

TEST_F(VideoAdManagerTest, TheRewardWaitsForWhoWatched) {
    const auto logIn = [this](const char* account) {
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        Document().SetAccountId(account);
        // A reward that was kept for this account is paid during the start, so the energy is read
        // after it.
        Start();
        return Document().GetCurrency(CurrencyType::Energy);
    };
    logIn("ann");
    // The promise stays open until the test resolves it. The copy in the lambda shares its state,
    // so resolving this one ends the video.
    const Promise<AdResult> end;
    service_.SetVideo([end] { return end; });
    const Promise<> ad = ads_.PlayAd(ENERGY);
    // The account changes in the middle of the video, without a new start of the ads.
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
    Document().SetAccountId("bob");
    end.Resolve(AdResult::Finished);
    Engine::Await(app_, ad);
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Energy), 0);
    EXPECT_EQ(logIn("bob"), 0);
    // The reward was kept for ann and is found although her save is a new one.
    EXPECT_EQ(logIn("ann"), 5);
    EXPECT_EQ(logIn("ann"), 0) << "is given once";
}

TEST_F(VideoAdManagerTest, WeakensTheLevelThatThePlayerLooksAt) {
    Start();
    Play(REDUCE_ENEMY_STRENGTH);
    EXPECT_TRUE(ads_.IsQualified(REDUCE_ENEMY_STRENGTH)) << "without a level it doesn't count";
    MapNodeProgress& level = Document()
                                 .GetCampaignModeProgress()
                                 .GetOrCreateCampaignProgress("meadow")
                                 .worldProgress.GetOrCreateMapNodeProgress(1);
    // The lambda refers to the local level, so it must not be called after this test has ended.
    ads_.SetViewingLevel([&] { return &level; });
    Play(REDUCE_ENEMY_STRENGTH);
    // The configured duration of 60 is in seconds.
    EXPECT_EQ(level.ReducedEnemyStrengthValidUntil(), clock_.CurrentTime() + Engine::TimeSpan::FromMinutes(1));
    EXPECT_FALSE(ads_.IsQualified(REDUCE_ENEMY_STRENGTH));
}

TEST_F(VideoAdManagerTest, ServicesThatAreSilentOrFailLetThePlayerIn) {
    consent_.FailNext(std::runtime_error("no connection"));
    Engine::Await(app_, ads_.Init(*GameManager::Instance()));
    // The delay is far longer than the manager is willing to wait.
    consent_.DelayNext(1000);
    const Promise<> start = ads_.Init(*GameManager::Instance());
    // 19 steps of 0.25 seconds make 4.75 seconds and two more make 5.25, so the start gives up
    // waiting in between, at about 5 seconds.
    for (int i = 0; i < 19; ++i) app_.Step(0.25f);
    EXPECT_FALSE(start.IsSettled());
    for (int i = 0; i < 2; ++i) app_.Step(0.25f);
    EXPECT_TRUE(start.IsSettled());
}

TEST_F(VideoAdManagerTest, AsksForConsentWhereItIsRequired) {
    EXPECT_FALSE(ads_.ShowGdprButton());
    consent_.SetStatus(AdConsent::Status::Required);
    Engine::Await(app_, ads_.Init(*GameManager::Instance()));
    // Initializing alone takes the player through the consent form, and the button appears because
    // consent was required.
    EXPECT_EQ(consent_.GetStatus(), AdConsent::Status::Obtained);
    EXPECT_TRUE(ads_.ShowGdprButton());
}

}  // namespace
}  // namespace Qarn
