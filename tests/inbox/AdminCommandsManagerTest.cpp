/*
 * Plays the part of the server: answers in JSON become commands, AddAdminCommands takes them in,
 * and ProcessAdminCommands turns them into inbox messages. The player tracker keeps the last
 * sequence number that was handled, which stops a repeated answer from giving a gift twice. A
 * command that the game can't read waits in the tracker's save, and Initialize tries it again at
 * each login.
 */
#include "inbox/AdminCommandsManager.h"

#include <gmock/gmock.h>

#include "analytics/AnalyticsManager.h"
#include "network/PingMessage.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class AdminCommandsManagerTest : public SaveTest {
protected:
    AdminCommandsManagerTest() {
        commands_.CommandsAdded.Add([this] { ++additions_; });
    }
    void Receive(const char* answer) {
        commands_.AddAdminCommands(PingMessage::CreateFromJson(ParseJson(answer))->Commands());
    }
    static const auto& Messages() { return Document().GetInboxSaveData().InboxMessages(); }

    AdminCommandsManager& commands_ = AdminCommandsManager::Instance();
    int additions_ = 0;
};

TEST_F(AdminCommandsManagerTest, EachCommandBecomesOneMessage) {
    const Engine::CapturedLog log;
    Document().GetPlayerTracker().AdminCommandSeqReport(7);
    // Number 7 is already reported, so 5 and 6 are dropped and 8 and 9 are left. The global
    // command has the number 9 as well, but its sequence is counted apart, so it isn't taken for a
    // duplicate.
    const char* answer = R"({"Type": "AdminCommandMessage",
        "Commands": [
            {"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 9, "SequenceNumber": 9},
            {"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 5, "SequenceNumber": 5},
            {"Type": "GIVE_WINGS", "SequenceNumber": 6},
            {"Type": "GIVE_IAP", "ProductIdentifier": "of a newer version", "SequenceNumber": 8}],
        "GlobalCommands": [{"Type": "GIVE_VIP", "Count": 3, "SequenceNumber": 9, "IsGlobal": true}]})";
    Receive(answer);
    Receive(answer);
    // The second, equal answer arrives before anything is processed and must not raise the event
    // again.
    EXPECT_EQ(additions_, 1);
    commands_.ProcessAdminCommands();
    ASSERT_EQ(Messages().Size(), 3u);
    auto message = Messages().begin();
    // Messages follow the sequence numbers, not the order of the answer: 8, then 9, then the
    // global one. A product that the game doesn't know still gets its message.
    EXPECT_EQ(message->second.parameters.productId, "of a newer version");
    EXPECT_EQ((++message)->second.rewardList, (RewardItemList{{RewardItemType::GEMS, 9, {}}}));
    EXPECT_EQ((++message)->second.rewardList, (RewardItemList{{RewardItemType::VIP, 3, {}}}));
    EXPECT_EQ(Document().GetPlayerTracker().AdminCommandSeq(), 9);
    EXPECT_EQ(Document().GetPlayerTracker().GlobalAdminCommandSeq(), 9);

    Receive(answer);
    commands_.ProcessAdminCommands();
    EXPECT_EQ(Messages().Size(), 3u) << "the server didn't know yet";
}

TEST_F(AdminCommandsManagerTest, AnUpdateOfTheGameBringsGiftsThatItCouldNotRead) {
    const Engine::CapturedLog log;
    Receive(R"({"Type": "AdminCommandMessage", "Commands": [
        {"Type": "GIVE_WINGS", "Count": 3, "SequenceNumber": 1}, {"Type": "GIVE_VIP", "Count": 4, "SequenceNumber": 2},
        "damaged"]})");
    commands_.ProcessAdminCommands();
    EXPECT_EQ(Messages().Size(), 1u);
    EXPECT_EQ(Document().GetPlayerTracker().AdminCommandSeq(), 2) << "the server deletes both";
    commands_.Initialize();
    EXPECT_EQ(Messages().Size(), 1u);

    // Changing the name in the saved text makes the kept command readable, as an updated game
    // would find it. Its count of 3 must have been saved along with it.
    std::string saved = PrintJson(Document().GetPlayerTracker().Save());
    saved.replace(saved.find("GIVE_WINGS"), 10, "GIVE_VIP");
    Document().GetPlayerTracker().Load(ParseJson(saved));
    // The second login must not give the same gift again.
    for (int login = 0; login < 2; ++login) commands_.Initialize();
    ASSERT_EQ(Messages().Size(), 2u);
    EXPECT_EQ(std::prev(Messages().end())->second.rewardList, (RewardItemList{{RewardItemType::VIP, 3, {}}}));
}

TEST_F(AdminCommandsManagerTest, LinkingAWalletIsReportedOnce) {
    GameManager::Instance()->AnalyticsManager.Build(*GameManager::Instance());
    Receive(R"({"Type": "AdminCommandMessage", "Commands": [
        {"Type": "GIVE_VIP", "Count": 3, "SequenceNumber": 1, "CustomAttribute": "WalletLinked"}]})");
    commands_.ProcessAdminCommands();
    // The CustomAttribute sets this flag in addition to the gift, which still gets its message.
    EXPECT_TRUE(Document().GetPlayerTracker().WalletLinkRewardReceived());
    EXPECT_EQ(Messages().Size(), 1u);
}

}  // namespace
}  // namespace Qarn
