/*
 * Fills the saved inbox, directly or through InboxManager, then claims, expires or reloads
 * messages and looks at what is left and how many gems the player has. A gift can be claimed once:
 * after that a message without a text is gone, while one with a text stays and is marked as
 * claimed. CheckMessages removes what is too old, and ClaimSurplusGems takes daily gems out of an
 * inbox that is too full. The fixture counts the events that report a change.
 */
#include "inbox/InboxManager.h"

#include <gmock/gmock.h>

#include "network/AccountEvents.h"
#include "shell/GlobalNotifier.h"
#include "support/CapturedLog.h"
#include "support/ShopTest.h"
#include "ui/prompts/WaitingRewards.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

class InboxManagerTest : public ShopTest {
protected:
    InboxManagerTest() {
        Connect(std::make_unique<LocalRequestExecutor>(nullptr));
        slot_.SubscribeOn(InboxMessagesModifiedEvent::Name, [this](const Brimwick::Events::Event&) { ++changes_; });
    }

    static InboxSaveData& Inbox() { return Document().GetInboxSaveData(); }
    // Returns the id.
    static std::string Add(InboxMessageType type, std::optional<RewardItemList> rewards, std::string letter = "") {
        InboxMessage message(type);
        message.rewardList = std::move(rewards);
        message.parameters.message = std::move(letter);
        Inbox().AddMessage(std::move(message));
        std::string id;
        // The loop stops at the last entry, so this is the id of the new message only as long as
        // new messages sort behind the older ones.
        for (const auto& entry : Inbox().InboxMessages()) id = entry.first;
        return id;
    }
    static std::string AddProduct(std::string id) {
        InboxMessage message(InboxMessageType::AdminCommand);
        message.parameters.productId = std::move(id);
        Inbox().AddMessage(std::move(message));
        return Inbox().InboxMessages().begin()->first;
    }
    static RewardItemList SomeGems(int count) { return {{RewardItemType::GEMS, count, {}}}; }
    static std::size_t Count() { return Inbox().InboxMessages().Size(); }

    Brimwick::Events::Slot slot_{GlobalNotifier::Instance()};
    int changes_ = 0;
};

TEST_F(InboxManagerTest, GivesEachGiftOnce) {
    const std::string gems = Add(InboxMessageType::AdminCommand, SomeGems(5));
    const std::string letter = Add(InboxMessageType::Dev, SomeGems(7), "with a text to keep");
    AddProduct("gems_100");
    AddProduct("of a newer version");
    // The repeated id and the unknown one are passed over, so the 5 gems come once and the call
    // doesn't fail.
    EXPECT_EQ(InboxManager::ClaimRewards({gems, gems, "no such message"}).rewards, SomeGems(5));
    EXPECT_FALSE(Inbox().GetMessage(gems));

    const InboxManager::Gifts gifts = InboxManager::ClaimRewards(InboxManager::ClaimableMessages());
    EXPECT_EQ(gifts.rewards, SomeGems(7));
    EXPECT_EQ(gifts.products.size(), 1u);
    // An account starts without gems here, so the last 1 comes from the product gems_100.
    EXPECT_EQ(Gems(), 5 + 7 + 1);
    EXPECT_TRUE(Inbox().GetMessage(letter)->isClaimed);
    EXPECT_EQ(Count(), 2u) << "the letter, and the product that the game doesn't know";
    EXPECT_THAT(InboxManager::DeletableMessages(), ElementsAre(letter));
    // The letter is still in the inbox, but its 7 gems must not come a second time.
    InboxManager::ClaimRewards({letter});
    EXPECT_EQ(Gems(), 13);
}

TEST_F(InboxManagerTest, DeletesWhatHasExpired) {
    InboxManager::AddMessage(InboxMessageType::DailyVip, SomeGems(1));
    InboxManager::AddMessage(InboxMessageType::Offerwall, SomeGems(1));
    Wait(Engine::TimeSpan::FromDays(1));
    InboxManager::CheckMessages();
    // An age of exactly one day is still allowed; the second that follows is what ends a message.
    EXPECT_EQ(Count(), 2u);
    Wait(Engine::TimeSpan::FromSeconds(1));
    changes_ = 0;
    InboxManager::CheckMessages();
    // This check finds nothing more to delete, so it must not send the event again.
    InboxManager::CheckMessages();
    // One of the two types ends after a day, the other stays.
    EXPECT_EQ(Count(), 1u);
    EXPECT_EQ(changes_, 1);
}

TEST_F(InboxManagerTest, OnlyDailyGemsLeaveAFullInboxByThemselves) {
    // Of these letters 51 are read and 50 are not. Neither kind may be deleted or claimed to make
    // room.
    for (int i = 0; i < 101; ++i) {
        const std::string news = Add(InboxMessageType::Dev, std::nullopt, "with a text to keep");
        if (i % 2 == 0) Inbox().MarkMessageAsRead(news);
    }
    InboxManager::CheckMessages();
    EXPECT_FALSE(ClaimSurplusGems(Document()));
    EXPECT_EQ(Count(), 101u);

    Add(InboxMessageType::DailyGems, SomeGems(30));
    // The second in between makes the 30 gems the older gift, which has to be claimed first. Each
    // call takes one gift.
    Wait(Engine::TimeSpan::FromSeconds(1));
    Add(InboxMessageType::DailyGems, SomeGems(1));
    EXPECT_EQ(ClaimSurplusGems(Document()).value().rewards, SomeGems(30));
    EXPECT_EQ(ClaimSurplusGems(Document()).value().rewards, SomeGems(1));
    EXPECT_FALSE(ClaimSurplusGems(Document()));
    EXPECT_EQ(Gems(), 31);
}

TEST_F(InboxManagerTest, NamesTheDaysOfASubscription) {
    // The day is totalDays - daysLeft, counted from 1 within each subscription of length days. In
    // the second case that is 33, so day 3 of the second of 60 / 30 = 2 subscriptions; as three
    // days are delivered at once, the range takes two arguments, 1 and 3. In the last case day 30
    // still belongs to the first subscription and doesn't start another.
    struct {
        InboxManager::GemsDelivery delivery;
        std::vector<std::string> arguments;
    } const cases[] = {
        {{.days = 1, .daysLeft = 59, .totalDays = 60, .length = 30}, {"1", "2", "1", "30"}},
        {{.days = 3, .daysLeft = 27, .totalDays = 60, .length = 30}, {"2", "2", "1", "3", "30"}},
        {{.days = 1, .daysLeft = 0, .totalDays = 30, .length = 30}, {"1", "1", "30", "30"}},
    };
    for (const auto& [delivery, arguments] : cases) {
        InboxManager::AddMessage(delivery, SomeGems(1));
        const auto& messages = Inbox().InboxMessages();
        EXPECT_EQ(std::prev(messages.end())->second.parameters.descriptionArgs, arguments);
    }
}

TEST_F(InboxManagerTest, KeepsWhatOnlyOtherVersionsCanRead) {
    const Engine::CapturedLog log;
    // The DailyVip message has a type that the game knows, yet it isn't shown with a part of its
    // rewards: it is set aside whole, like the entry that isn't even an object.
    const char* saved = R"({"Messages":{
        "2":{"MessageId":"2","Type":"DailyVip","RewardItemList":{"RewardItems":[{"Type":"GOLD","Count":5,"Params":{}},
             {"Type":"MATERIAL","Count":1,"Params":{"MaterialId":"MOON_DUST_9"}}]}},
        "3":{"MessageId":"3","Type":"GetSocial","Params":{"NotificationId":"n"}},
        "4":{"MessageId":"4","Type":"Telegram","Wire":[1,2]},
        "5":"damaged"}})";
    const SkipUnknownNames asInASave;
    Inbox().Load(ParseJson(saved));
    EXPECT_EQ(Count(), 0u);
    // Parsing and printing the original first evens out its spaces and line breaks, so that the
    // content alone is compared.
    EXPECT_EQ(PrintJson(Inbox().Save()), PrintJson(ParseJson(saved)));
}

}  // namespace
}  // namespace Qarn
