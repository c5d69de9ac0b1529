/*
 * Runs a hosted server inside the test's own process, logs a player in over HTTP on the loopback
 * address and checks that nothing on show depends on real money. One player goes through all of
 * it: first the scheduled offers, then the merchant's goods, then the quests. The level is set
 * only when the lobby is there, since the save comes with the login.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <utility>
#include <vector>

#include "config/LibraryManager.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "screens/merchant/MerchantGameStateController.h"
#include "screens/quests/QuestsGameStateController.h"
#include "server/HttpServer.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "shop/offers/ShopOffer.h"
#include "shop/purchases/GemPacks.h"
#include "support/Await.h"
#include "support/Schedules.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

// A server for several players sells nothing for real money, so nothing there may wait for it.
TEST(HostedShop, ShowsOnlyWhatPlayersCanHave) {
    Engine::App app;
    Engine::Screen::Set(2048, 1536);
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    const Engine::TemporaryFolder folder;
    ServerSetup setup = TestSetup(folder.Path() + "/hosted.db");
    // Has to be set before the setup is moved into the server.
    setup.isHosted = true;
    Server server(std::move(setup));
    // Port 0 lets the system choose a free one, which the login reads back with Port().
    const HttpServer http(server, 0);
    GameManager& game = *GameManager::Instance();
    Engine::Await(app, game.LoadPlayer(TestKeys.AddTo(fmt::format("http://127.0.0.1:{}", http.Port()))));
    game.ChangeGameState(GameStateId::Campaigns);
    Engine::StepWhile(app, [] { return !Engine::Scenes::Find("Lobby"); });
    GameManager::PlayerSave()->SetAvatarLevel(12);

    EXPECT_FALSE(CanGetGemsInShop());
    SetSchedules({"weekend"}, {"firewood", "thanks"});
    const std::vector<ShopOffer> offers = ShopOffer::GetAll();
    // ASSERT, because the next line reads the first offer. Of three scheduled entries one may be
    // left.
    ASSERT_EQ(offers.size(), 1) << "neither the sale nor the gift for VIPs";
    EXPECT_EQ(offers[0].id, "firewood");

    auto& merchant =
        Instantiate(Engine::Template::Require("screens/Merchant/Merchant")).Require<MerchantGameStateController>();
    merchant.ShowMenu();
    int goods = 0;
    for (const auto& good : merchant.Part("Goods").Children()) {
        if (!good->IsActive()) continue;
        ++goods;
        EXPECT_TRUE(good->Part<Engine::Button>("Buy").Reacts());
    }
    // Without this count, the loop would also pass if no good were active.
    EXPECT_GE(goods, 4);

    EXPECT_EQ(VipManager::LevelWith(&GameConfigs::LibVIP::dailyEnergyFills, 1), 0);
    auto& quests = Instantiate(Engine::Template::Require("screens/Quests/Quests")).Require<QuestsGameStateController>();
    quests.ShowMenu();
    for (const auto* text : quests.Object().GetAllInChildren<Engine::Label>()) {
        EXPECT_FALSE(text->Text().starts_with("VIP")) << "nobody can open this slot";
    }
}

}  // namespace
}  // namespace Qarn
