#include "shop/ads/OfferwallManager.h"

#include <gtest/gtest.h>

#include "engine/services/OfferwallStandIn.h"
#include "support/Await.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class OfferwallManagerTest : public SaveTest {
protected:
    Engine::OfferwallStandIn& service_ = Engine::Offerwall::Install<Engine::OfferwallStandIn>();
    OfferwallManager& offerwall_ = OfferwallManager::Instance();
};

TEST_F(OfferwallManagerTest, TurnsCreditsIntoGemsOnce) {
    service_.Earn(5);
    Engine::Await(app_, offerwall_.GetCredits());
    Engine::Await(app_, offerwall_.GetCredits());
    // Neither a negative amount nor a failed request may add a message or change the total of 5.
    service_.Earn(-3);
    Engine::Await(app_, offerwall_.GetCredits());
    service_.FailNext(std::runtime_error("no connection"));
    Engine::Await(app_, offerwall_.GetCredits());
    const auto& messages = Document().GetInboxSaveData().InboxMessages();
    ASSERT_EQ(messages.Size(), 1u);
    EXPECT_EQ(messages.begin()->second.rewardList, (RewardItemList{{RewardItemType::GEMS, 5, {}}}));
    EXPECT_EQ(Document().GetPlayerTracker().OfferwallTotalCredits(), 5);
}

TEST_F(OfferwallManagerTest, CreditsWaitForWhoHasEarnedThem) {
    const auto logIn = [](const char* account) {
        // Each login begins with a new save, so credits can't be waiting in the save object that
        // was replaced.
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        Document().SetAccountId(account);
    };
    logIn("ann");
    service_.Earn(5);
    const Engine::Promise<> credits = offerwall_.GetCredits();
    // The account changes while the request is still under way, so its answer arrives when bob is
    // playing.
    logIn("bob");
    Engine::Await(app_, credits);
    Engine::Await(app_, offerwall_.GetCredits());
    EXPECT_TRUE(Document().GetInboxSaveData().InboxMessages().IsEmpty());
    logIn("ann");
    Engine::Await(app_, offerwall_.GetCredits());
    EXPECT_EQ(Document().GetInboxSaveData().InboxMessages().Size(), 1u);
}

TEST_F(OfferwallManagerTest, CanBeOpenedWhileItHasOffers) {
    service_.Connect();
    offerwall_.Startup(*GameManager::Instance());
    EXPECT_FALSE(offerwall_.IsOfferwallAvailable());
    // Loading takes some steps, which is why the offerwall isn't available right after Startup.
    Engine::StepWhile(app_, [this] { return !offerwall_.IsOfferwallAvailable(); });
    Engine::Await(app_, offerwall_.ShowOfferwall());
    EXPECT_TRUE(offerwall_.IsOfferwallAvailable()) << "it is loaded again";
}

}  // namespace
}  // namespace Qarn
