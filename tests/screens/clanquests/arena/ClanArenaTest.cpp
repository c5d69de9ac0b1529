/*
 * Plays clan arenas through the lobby's own buttons and checks what a battle and a set of new
 * arenas cost. The fixture brings a player into a clan and opens the arena panel, and each test
 * goes on from there, changing the saved shift, refreshes and mask directly where waiting would
 * take too long. The last test needs two processes on one folder: the first is killed in the
 * middle of a battle, the second reads what was kept. Their findings come back through shared
 * memory.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "battle/hub/LifeController.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsArenas.h"
#include "clans/ClanQuestsManager.h"
#include "network/DefaultApiServer.h"
#include "network/PingManager.h"
#include "screens/clanquests/ClanQuestsGameStateController.h"
#include "screens/clanquests/arena/ClanQuestsArenaMapItem.h"
#include "shop/ads/VideoAdManager.h"
#include "support/FoundClan.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {
namespace {

// A player who is alone in their clan, and has come to its arenas.
class ClanArenaTest : public LobbyTest {
protected:
    explicit ClanArenaTest(Engine::AppOptions options = {}) : LobbyTest(std::move(options)) {
        // A level below 5 marks a new save. A second game in the same folder skips this block,
        // otherwise it would fill the tickets up to 2 again and hide what the killed battle took.
        if (Save().GetAvatarSaveData().GetAvatarLevel() < 5) {
            Save().SetAvatarLevel(5);
            // Adds the difference, so there are exactly 2 whatever the save began with: with 5
            // tickets it adds -3.
            Save().AddCurrency(CurrencyType::BattleTicket, 2 - Tickets(), "Test");
            FoundClan(app, 5);
        }
        ClanManager& clans = *GameManager::Instance()->ClanManager();
        clans.ForceUpdateOfClanInfo();
        // The arenas are opened next, and that needs the clan, which is known only after the
        // update has been answered.
        Engine::StepWhile(app, [&] { return !clans.HasJoinedClan(); });
        OpenArenas();
    }

    void OpenArenas() {
        Manager().GoTo(GameStateId::ClanQuests);
        WaitForPart("Fight");
        Tap(Screen(), "Fight");
        WaitForPart("ARENA");
    }
    // Shown() gives null if the screen isn't there, so this and Panel() may be used only while the
    // clan quests are shown.
    static const Engine::SceneObject& Screen() { return Shown<ClanQuestsGameStateController>()->Object(); }
    static Engine::SceneObject& Panel() { return Screen().Part("ARENA"); }
    void WaitForPart(const char* part) {
        Engine::StepWhile(app, [&] { return !Screen().Part(part).IsActive(); });
        Step(0.5f);
    }
    static std::size_t Arenas() { return Panel().Part("Arenas").GetAllInChildren<ClanQuestsArenaMapItem>().size(); }
    static std::int32_t Tickets() { return Save().GetCurrency(CurrencyType::BattleTicket); }
    static std::int32_t Gold() { return Save().GetCurrency(CurrencyType::Gold); }
    static ClanQuestSaveData& Arena() { return Save().GetClanSaveData().GetClanQuestSaveData(); }
    void BeginBattle() {
        // Three taps must start one battle. A failed ASSERT leaves only this method, not the test
        // that called it.
        ASSERT_TRUE(Tap(Panel(), "Play", 3));
        WaitFor(GameStateId::Battle);
        ConfirmDeck();
        for (int i = 0; i < 3; ++i) Fight().WaveController().CallWaveButtonClicked();
    }
};

TEST_F(ClanArenaTest, ABattleTakesOneTicketAndItsArenaAndIsNoDefeat) {
    const std::size_t arenas = Arenas();
    const std::int32_t gold = Gold(), credits = Save().GetCurrency(CurrencyType::ClanQuestsCredits);
    // The ticket and the arena are taken when the battle begins, not when it ends: from 2 tickets
    // 1 is left, and mask 1 has bit 0 set, for the first arena.
    BeginBattle();
    EXPECT_EQ(Tickets(), 1);
    EXPECT_EQ(Arena().ArenaMask(), 1);
    Step(20);
    // Ends the battle, so that the result overlay appears.
    Fight().LifeController().TakeDamage(100);
    Engine::StepWhile(app, [] { return !Shown<BattleResultOverlay>(); });
    // Has to be read while the battle is still there, before Leave() below.
    const std::int32_t earned = Fight().BattleLocation().GetRewardGold(Fight().Level());
    EXPECT_GT(earned, 0);
    // A lower bound, because the battle may bring more gold than its reward.
    EXPECT_GE(Gold(), gold + earned);
    EXPECT_GT(Save().GetCurrency(CurrencyType::ClanQuestsCredits), credits);
    EXPECT_FALSE(Shown<BattleResultOverlay>()->Part("Defeat").IsActive());
    // Taken after the reward has been paid. Leaving the overlay must not pay it again.
    const std::int32_t all = Gold();
    Shown<BattleResultOverlay>()->Leave();
    WaitFor(GameStateId::ClanQuests);
    OpenArenas();
    EXPECT_EQ(Arenas(), arenas - 1);
    EXPECT_EQ(Gold(), all);
}

TEST_F(ClanArenaTest, NewArenasOpenOnceThePlayerNeedsThem) {
    // The shifts below are relative to the current one, so it is read before the loop overwrites
    // it.
    const std::int32_t now = Arena().Shift();
    // Each bit of a mask is a played arena, so 0b011 leaves one of three. A new shift clears the
    // mask, unless the player has asked for these arenas and hasn't played them all: with one
    // refresh 0b011 stays, but 0b111 becomes 0.
    const struct {
        const char* name;
        std::int32_t shift;
        std::uint32_t refreshes, mask, maskNow;
    } cases[] = {
        {"the shift goes on", now, 0, 0b011, 0b011},
        {"a new shift", now - 1, 0, 0b011, 0},
        {"a new shift, but the player has asked for these", now - 1, 1, 0b011, 0b011},
        {"a new shift, and these are played", now - 1, 1, 0b111, 0},
    };
    for (const auto& each : cases) {
        Arena().SetShift(each.shift);
        Arena().SetRefreshes(each.refreshes);
        Arena().SetArenaMask(each.mask);
        // Get() stands between setting the mask and reading it, and maskNow is what has to be
        // there afterwards. It returns all three levels even if some are played.
        EXPECT_EQ(ClanQuestsArenas::Get()->levels.size(), 3);
        EXPECT_EQ(Arena().ArenaMask(), each.maskNow) << each.name;
    }
}

TEST_F(ClanArenaTest, NewArenasArePaidOnceWithGemsUnlessTheyAreFree) {
    Save().AddCurrency(CurrencyType::Gems, 1000 - Save().GetCurrency(CurrencyType::Gems), "Test");
    // Puts the arenas one shift behind, so that new ones are free.
    Arena().SetShift(Arena().Shift() - 1);
    ASSERT_TRUE(Tap(Panel().Part("New"), "Refresh", 3));
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), 1000) << "impatient fingers only get the free ones";
    Step(1.5f);

    const auto tap = [this] {
        // The result of Tap is left alone, since the button may have good reason not to react.
        Tap(Panel().Part("New"), "Refresh");
        Step(0.5f);
    };
    Arena().SetArenaMask(0b111);
    // The mask was changed behind the panel's back. Switching it off and on makes it show the new
    // state.
    for (const bool isActive : {false, true}) Screen().Part("ARENA").SetActive(isActive);
    EXPECT_FALSE(Panel().Part<Engine::Button>("Play").Reacts()) << "there is no arena";
    tap();
    EXPECT_EQ(Arena().ArenaMask(), 0b111) << "the first tap only asks";
    tap();
    EXPECT_EQ(Arena().ArenaMask(), 0);
    EXPECT_TRUE(Panel().Part<Engine::Button>("Play").Reacts());
    // One set of new arenas costs 50 gems: 1000 - 50 = 950.
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), 950);
    // Two taps again, one to ask and one to confirm, so it isn't the question alone that keeps the
    // gems.
    tap();
    tap();
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), 950) << "once a day without VIP level";
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    Step(0.5f);

    // In a new shift one tap is enough. It isn't counted as a refresh and costs nothing.
    Arena().SetShift(Arena().Shift() - 1);
    tap();
    EXPECT_EQ(Arena().Refreshes(), 0);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), 950) << "a new shift has begun";
}

// What the games tell the test.
struct Report {
    // No player has -1 of anything, so a game that didn't report can't pass for one that did.
    std::int32_t tickets = -1, gold = -1;
    std::uint32_t mask = 0;
};

// Built by hand inside a child process, hence the empty TestBody. Its Fight(Report&) hides the
// fixture's Fight(), but BeginBattle still calls that one, as it belongs to the base class.
class KilledArena final : ClanArenaTest {
public:
    explicit KilledArena(const std::string& folder) : ClanArenaTest({.playerFolder = folder}) {}
    void TestBody() override {}
    void Fight(Report& report) {
        // Written before the battle, since nothing can be reported after the kill.
        report.gold = Gold();
        BeginBattle();
        Step(5);
        // SIGKILL can't be caught, so no destructor and no exit handler gets to store anything.
        // Only what was written before is kept.
        kill(getpid(), SIGKILL);
    }
    // Static, but it needs a KilledArena to have been built, because the constructor loads the
    // save and the clan.
    static void Look(Report& report) { report = {Tickets(), Gold(), Arena().ArenaMask()}; }
};

TEST(KilledArena, KeepsNeitherTheTicketNorTheArena) {
    const Engine::TemporaryFolder folder;
    const SharedMemory<Report> before, after;
    int status = 0;
    // Waits until the first game is dead, so that two games never use the folder at once.
    waitpid(StartGameProcess([&] { KilledArena(folder.Path()).Fight(*before); }), &status, 0);
    // True only if a signal ended the process. A game that left BeginBattle early and returned
    // normally is told apart this way.
    ASSERT_TRUE(WIFSIGNALED(status));
    ASSERT_TRUE(RunGameProcess([&] { KilledArena(folder.Path()).Look(*after); }));
    // 2 tickets less the one for the battle. The gold is as before, because an unfinished battle
    // pays nothing.
    EXPECT_EQ(after->tickets, 1);
    EXPECT_EQ(after->mask, 1);
    EXPECT_EQ(after->gold, before->gold);
}

}  // namespace
}  // namespace Qarn
