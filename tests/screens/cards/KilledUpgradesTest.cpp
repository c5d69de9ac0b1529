#include <fmt/format.h>

#include <atomic>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/AccountManager.h"
#include "screens/cards/CardsGameStateController.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/cards/CardUpgradePopup.h"
#include "ui/cards/CardUpgradeWithGemsPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

using Brimwick::Extensions::FindBelow;

constexpr FuseEvolveCardIdent Archer{CardBaseId::TOWER_ARCHER, CardRarity::COMMON};

// Improves the archers as long as there is something to pay with, and taps every button several times.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    void Earn() {
        Save().SetAvatarLevel(2);
        Save().AddCurrency(CurrencyType::Gold, 500, "Test");
        Save().AddCurrency(CurrencyType::Gems, 12 - Save().GetCurrency(CurrencyType::Gems), "Test");
        Save().AddMaterial(MaterialId::WOOD_1, 300);
        GameManager::Instance()->AccountManager()->StorePlayerSave();
        // The server answers on another thread.
        for (int i = 0; i < 200; ++i) {
            usleep(10'000);
            app.Step(0.01f);
        }
    }

    // Ends when nothing more can be bought, and writes down what the player has.
    void Play(std::atomic<int>& seconds) {
        for (int frame = 0; !IsDone(); ++frame) {
            app.Step(0.05f);
            if (frame % 20 == 0) ++seconds;
            if (AccountManager::CanChangePlayerSave()) Act();
        }
        std::ofstream(folder_ + "/result") << fmt::format(
            "gold {} gems {} wood {} level {}", Save().GetCurrency(CurrencyType::Gold),
            Save().GetCurrency(CurrencyType::Gems), Save().GetMaterial(MaterialId::WOOD_1), OwnCard().Level());
    }

private:
    static const Card& OwnCard() { return Save().GetFuseEvolveCardSaveData().GetLumpByCardId(Archer)->GetCard(); }
    static bool IsDone() {
        return AccountManager::CanChangePlayerSave() && !Save().HasUpgradeResource(OwnCard().GetUpgradeCost()) &&
               Save().GetCurrency(CurrencyType::Gems) < ShortfallOf(OwnCard()).gems;
    }
    void Act() {
        if (Manager().CurrentGameState().StateId() != GameStateId::Cards) {
            GameManager::Instance()->ChangeGameState(GameStateId::Cards);
            return;
        }
        const auto* screen = Shown<CardsGameStateController>();
        if (!screen) return;
        const auto* popup = screen->Object().GetInChildren<CardUpgradePopup>();
        if (!popup) return Tap(*screen, "TOWER_ARCHER_COMMON");
        const auto* shop = screen->Object().GetInChildren<CardUpgradeWithGemsPopup>();
        for (int i = 0; i < 3; ++i) {
            if (shop) Tap(*shop, "Buy");
            Tap(*popup, "Upgrade");
        }
        if (!shop && !Save().HasUpgradeResource(OwnCard().GetUpgradeCost())) Tap(*popup, "WithGems");
        if (const auto* loot = screen->Object().GetInChildren<RewardsPopup>()) Tap(*loot, "Claim");
    }
    static void Tap(const Engine::Component& parent, const char* name) {
        const Engine::SceneObject* button = FindBelow(parent.Object(), name);
        if (button && button->IsActive()) button->Require<Engine::Button>().Tap();
    }
    void TestBody() override {}

    const std::string folder_;
};

std::string ResultIn(const std::string& folder) {
    std::ifstream file(folder + "/result");
    return {std::istreambuf_iterator(file), {}};
}

// A player who is killed again and again while improving a card ends with the same as another one who isn't.
TEST(KilledUpgrades, HaveBothPriceAndGoodsOrNeither) {
    const SharedMemory<std::atomic<int>> seconds;
    const Engine::TemporaryFolder killed, other;
    for (const auto* player : {&killed, &other}) {
        ASSERT_TRUE(RunGameProcess([&] { Game(player->Path()).Earn(); }));
    }
    ASSERT_TRUE(RunGameProcess([&] { Game(other.Path()).Play(*seconds); }));
    const auto play = [&] { Game(killed.Path()).Play(*seconds); };
    EXPECT_GE(KillAndRunGameProcesses(play, *seconds, 5, 5), 2);
    EXPECT_NE(ResultIn(other.Path()), "");
    EXPECT_EQ(ResultIn(killed.Path()), ResultIn(other.Path()));
}

}  // namespace
}  // namespace Qarn
