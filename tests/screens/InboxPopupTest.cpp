/*
 * Opens the inbox in a running lobby and checks that its rows and buttons agree with the save.
 * Messages are added through InboxManager or put into the save directly, and the popup shows them
 * after some frames. Claiming is checked on both sides, by the currency in the save and by the
 * rows that are left.
 */
#include "screens/inbox/InboxPopup.h"

#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "inbox/InboxManager.h"
#include "network/NetworkTimeManager.h"
#include "screens/inbox/InboxMessagePopup.h"
#include "screens/inbox/InboxMessageView.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

class InboxPopupTest : public LobbyTest {
protected:
    static InboxSaveData& Inbox() { return Save().GetInboxSaveData(); }
    static void Tap(const Engine::Component& popup, std::string_view button) {
        popup.Part<Engine::Button>(button).Tap();
    }
    static bool IsShown(const Engine::Component& popup, std::string_view part) { return popup.Part(part).IsActive(); }
    // Counts the rows that were built, not the messages in the save. The inbox has to be open, as
    // the result of Shown is dereferenced.
    static std::size_t CountRows() { return Shown<InboxPopup>()->Object().GetAllInChildren<InboxMessageView>().size(); }
};

TEST_F(InboxPopupTest, FollowsWhatBecomesOfTheMessages) {
    Step(1);
    EXPECT_EQ(Inbox().InboxMessages().Size(), 1u) << "the welcome";
    UI::OpenPopup("InboxPopup");
    Step(1);
    auto& inbox = *Shown<InboxPopup>();
    EXPECT_FALSE(IsShown(inbox, "ClaimAll"));
    EXPECT_FALSE(IsShown(inbox, "DeleteRead"));

    // Twenty messages with one gem each, which makes 21 rows with the welcome.
    for (int i = 0; i < 20; ++i) InboxManager::AddMessage(InboxMessageType::Offerwall, {{RewardItemType::GEMS, 1, {}}});
    Step(1);
    EXPECT_EQ(CountRows(), 21u);
    const int gems = Save().GetCurrency(CurrencyType::Gems);
    Tap(*Shown<InboxMessageView>(), "Claim");
    Step(0.5f);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 1);
    EXPECT_EQ(CountRows(), 20u);
    // Closed first, so that the loot popup found after ClaimAll is the one it opened.
    Shown<GainedLootPopup>()->CloseInstantly();
    Tap(inbox, "ClaimAll");
    Step(0.5f);
    Shown<GainedLootPopup>()->CloseInstantly();
    // One gem came from the single claim and 19 from ClaimAll. The welcome has nothing to claim
    // and stays as the last row.
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 20);
    EXPECT_EQ(CountRows(), 1u);

    Tap(*Shown<InboxMessageView>(), "Read");
    Step(1);
    EXPECT_TRUE(IsShown(*Shown<InboxMessagePopup>(), "Delete"));
    Tap(*Shown<InboxMessagePopup>(), "Delete");
    Step(1);
    EXPECT_FALSE(Shown<InboxMessagePopup>());
    // Deleting the last message must reach the inbox behind the popup, which then shows its empty
    // state.
    EXPECT_TRUE(IsShown(inbox, "Empty"));
}

TEST_F(InboxPopupTest, GiftsLookLikeRewardsUnlessTheyGoOn) {
    for (const char* product : {"gems_100", "credits_500", "shards_rare", "gems_daily"}) {
        InboxMessage message(InboxMessageType::AdminCommand);
        message.parameters.productId = product;
        Inbox().AddMessage(std::move(message));
        ClaimMessages(InboxManager::ClaimableMessages());
        const bool isSubscription = product == std::string_view("gems_daily");
        EXPECT_EQ(Shown<GainedLootPopup>() != nullptr, !isSubscription) << product;
        EXPECT_EQ(Shown<UI::TextMessagePopup>() != nullptr, isSubscription) << product;
        // Otherwise the popup of one product would still be found when the next one is checked.
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        Step(0.1f);
    }
}

// Messages that arrive together have equal or slightly different dates. The last one comes from a clock that was ahead.
TEST_F(InboxPopupTest, ListsEveryMessageTheNewestFirst) {
    Step(1);
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    int count = 0;
    // The descriptions number the messages from 0 to 8 in order of arrival. The last is dated two
    // hours and 30 seconds ahead.
    for (const int milliseconds : {0, 0, 0, 1, 1, 2, 2, 2, 7'230'000}) {
        InboxMessage message(InboxMessageType::Dev);
        message.createdDate = now + Engine::TimeSpan::FromMilliseconds(milliseconds);
        message.description = std::to_string(count++);
        Inbox().AddMessage(std::move(message));
    }
    UI::OpenPopup("InboxPopup");
    Step(1);

    std::vector<std::string> shown;
    float end = 0;
    // Offsets are negative below the top, so the negated values grow downwards. Each row has to
    // begin at or below the end of the one before.
    for (const InboxMessageView* row : Shown<InboxPopup>()->Object().GetAllInChildren<InboxMessageView>()) {
        shown.push_back(row->Part<Engine::Label>("Title").Text());
        const Engine::RectTransform& rect = row->Object().GetRectTransform();
        EXPECT_GE(-rect.OffsetMax().y, end) << shown.back() << " covers the row above";
        end = -rect.OffsetMin().y;
        // A date in the future must not turn into a negative age.
        EXPECT_FALSE(row->Part<Engine::Label>("Sent").Text().starts_with('-')) << shown.back();
    }
    // Message 8 has the latest date. Those with equal dates keep their order of arrival, so 5, 6
    // and 7 at two milliseconds come before 3 and 4 at one. The welcome was there before the clock
    // was read.
    EXPECT_THAT(shown, testing::ElementsAre("8", "5", "6", "7", "3", "4", "0", "1", "2", "Welcome!"));
}

}  // namespace
}  // namespace Qarn
