/*
 * Checks that a player whose game is killed over and over ends with the gold and credits that were
 * due, no more and no less. One process prepares a finished board and works out the expected
 * balances, then other processes claim and buy until nothing is left. The temporary folder carries
 * the save from one process to the next, and the shared Report carries the numbers back to the
 * test. Earn has to end before the first Play, because Play relies on the stored save.
 */
#include <atomic>
#include <string>

#include "clans/ClanQuestsEvaluation.h"
#include "clans/ClanQuestsManager.h"
#include "engine/text/Label.h"
#include "network/DefaultApiServer.h"
#include "screens/clanquests/ClanQuestsGameStateController.h"
#include "screens/clanquests/board/ClanQuestsBoardBannerItemView.h"
#include "screens/clanquests/shop/ClanQuestsExchangeItemView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "support/FoundClan.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/rewards/PromotionPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// What the games tell the test.
struct Report {
    // Shared by several processes through SharedMemory, hence the atomics.
    std::atomic<int> seconds = 0;
    // A balance of -1 can't equal an expected one, so the test fails if no game gets to the end of
    // Play.
    std::atomic<int> expectedGold = 0, gold = -1;
    std::atomic<int> expectedCredits = 0, credits = -1;
};

// Claims all that the clan's board has, buys what the shop has only once, and taps every button three times.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}) {}

    // The player has completed a board alone.
    void Earn(Report& report) {
        Save().SetAvatarLevel(5);
        FoundClan(app, 5);
        // CurrentClanQuests() is dereferenced in the next line, so the game has to run until it is
        // there.
        Engine::StepWhile(app, [] { return !Quests().CurrentClanQuests(); });
        const ClanQuestsAddress address = Quests().CurrentClanQuests()->address;
        const ClanQuestsSetupBoard board = *Quests().SetupData().GetBoardByAddress(address);
        ClanQuestsManager::JoinStage(address.stage);
        Engine::Await(app, Quests().ClanQuestsTransmitIncrement(*Quests().CurrentClanQuests(),
                                                                ClanQuestsBoard::GetTotalBoard(board)));

        // Has to come before the balances are read below, so that these 1000 credits are part of
        // what is expected.
        Save().AddCurrency(CurrencyType::ClanQuestsCredits, 1000, "Test");
        report.expectedGold = Save().GetCurrency(CurrencyType::Gold);
        report.expectedCredits = Save().GetCurrency(CurrencyType::ClanQuestsCredits);
        // Rewards of other types are left out, as only these two balances are compared.
        const auto expect = [&](const RewardItem& reward) {
            if (reward.type == RewardItemType::GOLD) report.expectedGold += reward.count;
            if (reward.type == RewardItemType::CLAN_QUESTS_CREDITS) report.expectedCredits += reward.count;
        };
        for (const RewardItem& reward : board.rewards) expect(reward);
        for (const ClanQuestsSetupRow& row : board.rows) expect(*row.reward);
        board.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t, std::size_t) { expect(*slot.reward); });
        for (const auto& item : Quests().SetupData().GetExchangeItems(address)) {
            // Play buys just these items. With 1000 credits, 60 from rewards and one such item for
            // 200, the player should end with 860.
            if (item.stockCount == 1) report.expectedCredits -= item.cost;
        }
        // Play runs in another process that knows only what is in the folder.
        Store();
    }

    // Ends when nothing is left to do.
    void Play(Report& report) {
        Manager().GoTo(GameStateId::ClanQuests);
        // Act returns true as long as there is something to do or to wait for, so an animation or
        // a loading screen isn't taken for the end.
        PlayUntilIdle(report.seconds, [] { return Act(); });
        // Reached only when nothing is left, so a game killed earlier reports no balance.
        report.gold = Save().GetCurrency(CurrencyType::Gold);
        report.credits = Save().GetCurrency(CurrencyType::ClanQuestsCredits);
    }

private:
    static ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }

    // Returns false if there is nothing to tap now.
    static bool Act() {
        // Popups come first, and the || ends the call after the first tap that works, so each call
        // does one thing.
        if (TapIn<RewardsPopup>("Claim") || TapIn<PromotionPopup>("Continue")) return true;
        const auto* screen = Shown<ClanQuestsGameStateController>();
        const auto& quests = Quests().CurrentClanQuests();
        // The screen or the quests are still loading. True means "not idle yet" here, although
        // nothing was tapped.
        if (!screen || !quests) return true;
        if (Claim<ClanQuestsSlotView>(*screen) || Claim<ClanQuestsBoardBannerItemView>(*screen)) return true;
        if (ClanQuestsEvaluation(*quests).CanClaim()) return true;  // a popup closes
        // The shop is opened only after everything is claimed, so the credits from the board are
        // there to pay with.
        if (!screen->Part("SHOP").IsActive()) return Tap(screen->Object(), "Menu/Shop", 3);
        for (const auto* item : screen->Part("SHOP").GetAllInChildren<ClanQuestsExchangeItemView>()) {
            const bool isSingle = item->Part("Stock").IsActive() && item->Part("Buy").IsActive();
            // Picks the items that Earn has subtracted, those with a stock of one. Once bought, an
            // item no longer shows "1 / 1" with an active Buy button, so a game that is opened
            // again passes it by.
            if (isSingle && item->Part<Engine::Label>("Stock/Number").Text() == "1 / 1") {
                return Tap(item->Object(), "Buy", 3);
            }
        }
        return false;
    }
    template <class Popup>
    static bool TapIn(std::string_view name) {
        const auto* popup = Shown<Popup>();
        return popup && Tap(popup->Object(), name, 3);
    }
    template <class View>
    static bool Claim(const ClanQuestsGameStateController& screen) {
        for (const View* view : screen.Object().GetAllInChildren<View>()) {
            // Only a view with an active "Take" has something to claim. The tap itself goes to the
            // button of the whole view.
            const Engine::SceneObject* take = view->Object().FindPart("Take");
            if (!take || !take->IsActive()) continue;
            // No step between the taps, so the second and third arrive before the game has moved
            // on, and must not claim again.
            for (int i = 0; i < 3; ++i) view->Object().template Require<Engine::Button>().Tap();
            return true;
        }
        return false;
    }
    // testing::Test leaves this pure virtual. Game is built by hand in a child process and not run
    // as a test, so an empty body will do.
    void TestBody() override {}
};

// The game is killed again and again while the player claims and buys, and opened again.
TEST(KilledClanBoard, EachRewardIsGivenAndEachPurchasePaidOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    // Without the finished board there is nothing to kill the game over, so the test stops here if
    // Earn fails.
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Earn(*report); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path()).Play(*report); }, report->seconds, 6, 4), 2);
    // A lost reward leaves the balance below the expected one, a reward given twice puts it above.
    EXPECT_EQ(report->gold, report->expectedGold);
    EXPECT_EQ(report->credits, report->expectedCredits);
}

}  // namespace
}  // namespace Qarn
