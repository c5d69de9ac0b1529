/*
 * Plays the clan quests with a player who has just founded a clan: fighting for a board, claiming
 * rewards, buying in the shop, and losing the clan or the server on the way. The fixture ends its
 * setup on the open screen with touches accepted, and each test goes on from there. Answers come
 * with a delay, so the helpers step the app until a part or popup is there before they touch it.
 * Managers are reset or paused on purpose to bring about states that a player meets when data
 * arrives late.
 */
#include <algorithm>
#include <memory>

#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsSituation.h"
#include "engine/text/Label.h"
#include "network/DefaultApiServer.h"
#include "notifications/BadgeUtils.h"
#include "screens/clanquests/ClanQuestsGameStateController.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/shop/NewShopGameStateController.h"
#include "screens/shop/ShopClanShopSection.h"
#include "shop/NewShopGameStateData.h"
#include "support/CapturedLog.h"
#include "support/FoundClan.h"
#include "support/LobbyTest.h"
#include "ui/kit/TabButton.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/PromotionPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// A player who is alone in their clan.
class ClanQuestsScreenTest : public LobbyTest {
protected:
    ClanQuestsScreenTest() {
        Save().SetAvatarLevel(5);
        FoundClan(app, 5);
        Manager().GoTo(GameStateId::ClanQuests);
        WaitForPart("Fight");
    }

    static ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }
    static const Engine::SceneObject& Screen() { return Shown<ClanQuestsGameStateController>()->Object(); }
    // Waits until it is there, and until touches count.
    void WaitForPart(const char* part) {
        // StepWhile goes on as long as the condition holds, so the wait ends once the part is
        // active. The half second after it is for the touches.
        Engine::StepWhile(app, [&] { return !Screen().Part(part).IsActive(); });
        Step(0.5f);
    }
    // The player does all that is left to do on the board.
    void CompleteBoard() {
        const ClanQuests& quests = *Quests().CurrentClanQuests();
        const auto all = ClanQuestsBoard::GetTotalBoard(*Quests().SetupData().GetBoardByAddress(quests.address));
        // Sends the total of the whole board as one increment, which equals what is left as long
        // as nothing has been done. A current quest must exist, so the fight has to be started
        // first.
        Engine::Await(app, Quests().ClanQuestsTransmitIncrement(quests, all));
    }
    template <class T>
    void CloseShown() {
        Engine::StepWhile(app, [] { return !Shown<T>(); });
        Step(1);
        // More popups of the kind may follow the first, so the loop asks again after each one, and
        // the pause lets the closed one go.
        while (T* popup = Shown<T>()) {
            popup->Close();
            Step(0.5f);
        }
    }
};

// Impatient fingers tap everything three times.
TEST_F(ClanQuestsScreenTest, APlayerAloneFightsForABoardAndClaimsEachRewardOnce) {
    ASSERT_TRUE(Tap(Screen(), "Fight", 3));
    WaitForPart("ARENA");
    // Three taps have started one fight, not three stages.
    EXPECT_EQ(ClanQuestsManager::GetSaveDataClanQuestsAddress().stage, 1);
    GameManager::Instance()->EscManager()->ProcessEsc();
    WaitForPart("BOARD");

    CompleteBoard();
    Engine::StepWhile(app, [] { return !Shown<PromotionPopup>(); });
    EXPECT_EQ(BadgeUtils::GetClanQuestBadgeCount(), 0) << "rewards wait, but the player has seen the stage";
    // Closing the promotion must pay nothing by itself; the rewards are claimed on the board
    // below.
    const std::int32_t gold = Save().GetCurrency(CurrencyType::Gold);
    CloseShown<PromotionPopup>();
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold);

    const Engine::SceneObject& row = *Screen().Part("Rows").Children().at(0);
    ASSERT_TRUE(Tap(row, "RowReward", 3));
    CloseShown<RewardsPopup>();
    const Engine::SceneObject& slot = *row.Part("Slots").Children().at(0);
    // The slot itself is the button, so it is tapped directly instead of by the name of a part.
    for (int i = 0; i < 3; ++i) slot.Require<Engine::Button>().Tap();
    CloseShown<RewardsPopup>();
    EXPECT_TRUE(slot.Part("Hero").IsActive()) << "who has done most stands in its place";
}

TEST_F(ClanQuestsScreenTest, TheShopSellsAtTheSecondTapOnce) {
    Save().AddCurrency(CurrencyType::ClanQuestsCredits, 1000, "Test");
    ASSERT_TRUE(Tap(Screen(), "Menu/Shop", 3));
    WaitForPart("SHOP");
    const auto goods = Quests().SetupData().GetExchangeItems(ClanQuestsSituation::Now().ShopAddress());
    // Looks for goods with a stock of one, so that a single purchase sells them out. The index is
    // used for the views too, which therefore have to stand in the order of the goods.
    const auto single = std::ranges::find(goods, 1, &ClanQuestsSetupSeasonExchangeItem::stockCount);
    ASSERT_NE(single, goods.end());
    const auto index = static_cast<std::size_t>(single - goods.begin());
    const Engine::SceneObject& item = *Screen().Part("SHOP").Part("Items").Children().at(index);
    ASSERT_TRUE(Tap(item, "Buy"));
    Step(1);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::ClanQuestsCredits), 1000);
    // The first tap has only asked, and the balance is still 1000. Of these three, one buys, so
    // the cost is taken once.
    ASSERT_TRUE(Tap(item, "Buy", 3));
    CloseShown<RewardsPopup>();
    EXPECT_EQ(Save().GetCurrency(CurrencyType::ClanQuestsCredits), 1000 - single->cost);
    EXPECT_TRUE(item.Part("SoldOut").IsActive());
}

TEST_F(ClanQuestsScreenTest, ThePageInTheShopSaysAtTheSecondTapWhatIsMissing) {
    ClanQuestSaveData& seen = Save().GetClanSaveData().GetClanQuestSaveData();
    // Makes the stage and the goods of the shop look unseen, which gives one badge each and 2
    // together.
    seen.badgeAddress = {};
    seen.SetLastSeenShopStage(0);
    const auto countBadges = [] {
        return BadgeUtils::GetClanQuestBadgeCount() + BadgeUtils::GetClanQuestShopBadgeCount();
    };
    EXPECT_EQ(countBadges(), 2);
    // Opens the shop on another page on purpose: this clears the general badges, while the tab of
    // the clan page keeps its own until it is opened.
    GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                             std::make_shared<NewShopGameStateData>(ShopCategory::Chests));
    Step(1);
    EXPECT_EQ(countBadges(), 0) << "the player has been in the shop";
    auto& tab = Shown<NewShopGameStateController>()->Part<UI::TabButton>("ClanShopTab");
    EXPECT_EQ(tab.BadgeCount(), 1) << "but not on this page";
    tab.Open();
    Step(0.5f);
    EXPECT_EQ(tab.BadgeCount(), 0);
    const Engine::SceneObject& item = *Shown<ShopClanShopSection>()->Part("Items").Children().at(0);
    for (const bool isSecond : {false, true}) {
        ASSERT_TRUE(Tap(item, "Buy"));
        Step(0.5f);
        EXPECT_EQ(bool(Shown<UI::TextMessagePopup>()), isSecond);
        // The count is compared with the flag: 0 entries after the first tap, 1 after the second.
        EXPECT_EQ(std::ranges::count(Save().GetPlayerLogEntries(), "ClanQuestShopNotEnoughCurrency",
                                     &PlayerLogEntry::command),
                  isSecond);
    }
}

TEST_F(ClanQuestsScreenTest, GoodsThatWereSeenHereAreNotNewInTheShop) {
    Save().GetClanSaveData().GetClanQuestSaveData().SetLastSeenShopStage(0);
    // Enters on the page with the chests, so that counting the badge doesn't itself show the clan
    // goods. That is why two visits in a row both give 1.
    const auto countBadge = [this] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                 std::make_shared<NewShopGameStateData>(ShopCategory::Chests));
        Step(1);
        return Shown<NewShopGameStateController>()->Part<UI::TabButton>("ClanShopTab").BadgeCount();
    };
    for (int visit = 0; visit < 2; ++visit) EXPECT_EQ(countBadge(), 1);
    Manager().GoTo(GameStateId::ClanQuests);
    WaitForPart("Fight");
    // Seeing the goods in the shop of this screen has to clear the badge of the other shop as
    // well.
    Tap(Screen(), "Menu/Shop");
    WaitForPart("SHOP");
    EXPECT_EQ(countBadge(), 0);
}

TEST_F(ClanQuestsScreenTest, WhoseBoardEndsInTheArenasFindsTheWayOut) {
    Tap(Screen(), "Fight");
    WaitForPart("ARENA");
    // Drops the quests while the arenas are open. The screen must return to the board by itself,
    // and the step after it shows that Esc still leads out.
    Quests().Reset();
    WaitForPart("BOARD");
    GameManager::Instance()->EscManager()->ProcessEsc();
    Engine::StepWhile(app, [] { return Manager().CurrentGameState().StateId() == GameStateId::ClanQuests; });
}

TEST_F(ClanQuestsScreenTest, WhoLeavesTheClanFindsThePageOfTheShopFromWhichTheyCame) {
    // The shop is visited first, so its clan page is what lies behind the quests when the clan is
    // gone.
    GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                             std::make_shared<NewShopGameStateData>(ShopCategory::ClanShop));
    Step(1);
    Manager().GoTo(GameStateId::ClanQuests);
    WaitForPart("Fight");
    Engine::Await(app, GameManager::Instance()->ApiServer()->ClanLeave());
    Engine::StepWhile(app, [] { return GameManager::Instance()->IsIn(GameStateId::ClanQuests); });
    Step(1);
    EXPECT_TRUE(GameManager::Instance()->IsIn(GameStateId::Shop));
    EXPECT_TRUE(Shown<ShopClanShopSection>()->Object().IsActive());

    // The second attempt is made without a clan. It has to end in the shop again and log this one
    // error, nothing else.
    Engine::CapturedLog log(Engine::LogLevel::Error);
    Manager().GoTo(GameStateId::ClanQuests);
    Step(1);
    EXPECT_TRUE(GameManager::Instance()->IsIn(GameStateId::Shop));
    EXPECT_EQ(log.Take(), "Clan Quests menu: Clan player is missing\n");
}

TEST_F(ClanQuestsScreenTest, AFormerMemberWhoGoesBackReadsTheTitleOfTheNextScreen) {
    GameManager::Instance()->ChangeGameState(GameStateId::Shop);
    Step(1);
    // The label belongs to the panel that the screens share, so the same reference shows the title
    // of whichever screen is open.
    const auto& title = PanelsManager::Instance()->TopPanel().Part<Engine::Label>("Title");
    const std::string shop = title.Text();
    Manager().GoTo(GameStateId::ClanQuests);
    WaitForPart("Fight");
    Tap(Screen(), "Leagues");
    WaitForPart("LEAGUE");
    EXPECT_NE(title.Text(), shop);
    Engine::Await(app, GameManager::Instance()->ApiServer()->ClanLeave());
    // Without a clan, only the season is known.
    Engine::StepWhile(app, [] { return !Quests().ActiveHeader() || Quests().ActiveHeader()->stageSchedule; });
    GameManager::Instance()->EscManager()->ProcessEsc();
    Engine::StepWhile(app, [] { return GameManager::Instance()->IsIn(GameStateId::ClanQuests); });
    Step(1);
    EXPECT_EQ(title.Text(), shop);
}

TEST_F(ClanQuestsScreenTest, ABoardThatComesLateIsShownAfterAll) {
    ClanManager& clans = *GameManager::Instance()->ClanManager();
    const auto countPopups = [] { return UI::PopupManager::Instance()->OpenedPopupsCount(); };
    clans.OnAppPause(true);  // it asks nothing more
    // With the requests paused, the dropped quests can't come back, and 47 seconds suffice for the
    // message to appear.
    Quests().Reset();
    Step(47);
    EXPECT_EQ(countPopups(), 1) << "the player is told that the server is silent";
    // Starts after the silence, so errors from that time don't count; from the recovery on, none
    // may be logged.
    Engine::CapturedLog log(Engine::LogLevel::Error);
    clans.OnAppPause(false);
    WaitForPart("Fight");
    EXPECT_EQ(countPopups(), 0);
    EXPECT_TRUE(GameManager::Instance()->IsIn(GameStateId::ClanQuests));
    EXPECT_EQ(log.Take(), "");
}

TEST_F(ClanQuestsScreenTest, TheirButtonOnTheHomeScreenHasTheEmblemOfAClanThatComesLate) {
    ClanManager& clans = *GameManager::Instance()->ClanManager();
    clans.OnAppPause(true);  // it asks nothing more
    // Both managers forget their data, so the home screen opens while no clan is known.
    clans.Reset();
    Quests().Reset();
    Manager().GoTo(GameStateId::Dashboard);
    Step(1);
    clans.OnAppPause(false);
    Engine::StepWhile(app, [&] { return !clans.Clan(); });
    // Checked as soon as the clan is there, without a further step, so the button has to follow
    // its arrival at once.
    EXPECT_TRUE(Shown<DashboardGameStateController>()->Part("ClanQuests").Part("Emblem").IsActive());
}

}  // namespace
}  // namespace Qarn
