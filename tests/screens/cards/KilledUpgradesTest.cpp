/*
 * Checks that an upgrade survives the death of the process at any moment without losing or
 * doubling anything. Two players earn the same and spend it with the same greedy play, each in
 * processes of their own; one plays undisturbed, and the other is killed and started again. Both
 * write down what is left, and the two results must match. The state passes from one process to
 * the next through the player's folder.
 */
#include <fmt/format.h>

#include <atomic>
#include <fstream>
#include <string>

#include "screens/cards/CardsGameStateController.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/cards/upgrade/CardUpgradeWithGemsPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

constexpr FuseEvolveCardIdent Archer{CardBaseId::TOWER_ARCHER, CardRarity::COMMON};

// Improves the archers as long as there is something to pay with, and taps every button several times.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    // Gold and wood are added to what the save has, while the gems are set to exactly 12. Store
    // makes it last until the next process.
    void Earn() {
        Save().SetAvatarLevel(2);
        Save().AddCurrency(CurrencyType::Gold, 500, "Test");
        Save().AddCurrency(CurrencyType::Gems, 12 - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddMaterial(MaterialId::WOOD_1, 300);
        Store();
    }

    // Ends when nothing more can be bought, and writes down what the player has.
    void Play(std::atomic<int>& seconds) {
        PlayUntilIdle(seconds, [] {
            if (!CanBuy()) return false;
            Act();
            return true;
        });
        // Written after the play has ended, so a process that is killed earlier leaves no result
        // of its own.
        std::ofstream(folder_ + "/result") << fmt::format(
            "gold {} gems {} wood {} level {}", Save().GetCurrency(CurrencyType::Gold),
            Save().GetCurrency(CurrencyType::Gems), Save().GetMaterial(MaterialId::WOOD_1), OwnCard().Level());
    }

private:
    static const Card& OwnCard() { return Save().GetFuseEvolveCardSaveData().GetLumpByCardId(Archer)->GetCard(); }
    // True if the goods suffice, or if the gems cover what is missing.
    static bool CanBuy() {
        return Save().HasUpgradeResource(OwnCard().GetUpgradeCost()) ||
               Save().GetCurrency(CurrencyType::Gems) >= ShortfallOf(OwnCard()).gems;
    }
    // Takes one step per call and looks first where the game stands: the right screen, then the
    // popup, then the taps. A process that starts over can thus go on from any point.
    static void Act() {
        if (Manager().CurrentGameState().StateId() != GameStateId::Cards) {
            GameManager::Instance()->ChangeGameState(GameStateId::Cards);
            return;
        }
        const auto* screen = Shown<CardsGameStateController>();
        if (!screen) return;
        const auto* popup = screen->Object().GetInChildren<CardUpgradePopup>();
        if (!popup) {
            Tap(screen->Object(), "TOWER_ARCHER_COMMON");
            return;
        }
        const auto* shop = screen->Object().GetInChildren<CardUpgradeWithGemsPopup>();
        // Repeated taps are meant to provoke double payment, and the shop needs a second tap to
        // sell anyway.
        for (int i = 0; i < 3; ++i) {
            if (shop) Tap(shop->Object(), "Buy");
            Tap(popup->Object(), "Upgrade");
        }
        if (!shop && !Save().HasUpgradeResource(OwnCard().GetUpgradeCost())) Tap(popup->Object(), "WithGems");
        if (const auto* loot = screen->Object().GetInChildren<RewardsPopup>()) Tap(loot->Object(), "Claim");
    }
    // The base class demands a body; Game is created by hand and never run as a test.
    void TestBody() override {}

    const std::string folder_;
};

// A player who is killed again and again while improving a card ends with the same as another one who isn't.
TEST(KilledUpgrades, HaveBothPriceAndGoodsOrNeither) {
    // Lives in shared memory, because the games that count in it are separate processes.
    const SharedMemory<std::atomic<int>> seconds;
    const Engine::TemporaryFolder killed, other;
    for (const auto* player : {&killed, &other}) {
        ASSERT_TRUE(RunGameProcess([&] { Game(player->Path()).Earn(); }));
    }
    ASSERT_TRUE(RunGameProcess([&] { Game(other.Path()).Play(*seconds); }));
    const auto play = [&] { Game(killed.Path()).Play(*seconds); };
    EXPECT_GE(KillAndRunGameProcesses(play, *seconds, 5, 5), 2);
    // Two missing results would be equal too, so one of them must have content.
    EXPECT_NE(other.Read("result"), "");
    EXPECT_EQ(killed.Read("result"), other.Read("result"));
}

}  // namespace
}  // namespace Qarn
