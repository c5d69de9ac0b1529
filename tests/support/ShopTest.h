#pragma once

#include <memory>
#include <string>
#include <utility>

#include "config/LibDefaultPlayerSaveData.h"
#include "engine/services/StoreStandIn.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "shop/purchases/IAPManager.h"
#include "support/Await.h"
#include "support/SaveTest.h"
#include "support/TestDevice.h"

namespace Qarn {

// Base class of tests that buy something: a game with a store, which sells a few products.
class ShopTest : public SaveTest {
protected:
    explicit ShopTest(Engine::AppOptions options = {}) : SaveTest(std::move(options)) {
        Configure(Configuration::SHOP_ITEMS_DATA_FILE, R"({"ShopItems": [
            {"ProductIdentifier": "gems_100", "VipPoints": 1,
             "Content": {"Type": "ShopGemsItem", "BaseQuantity": 1, "MinorQuantity": 1, "MajorQuantity": 1}},
            {"ProductIdentifier": "gems_550",
             "Content": {"Type": "ShopGemsItem", "BaseQuantity": 1, "MinorQuantity": 1, "MajorQuantity": 1}},
            {"ProductIdentifier": "gems_daily",
             "Content": {"Type": "ShopGemsAnnuity", "GemsAmountOnPurchase": 1, "GemsAnnuityId": "month"}}]})");
        // The id must match the GemsAnnuityId of gems_daily above.
        Configure(Configuration::ANNUITIES_DATA_FILE,
                  R"({"GemsAnnuities": {"month": {"Id": "month", "DurationDays": 30, "GemsPerDay": 0}}})");
    }
    // Builds ApiServer first, because the save manager and the ping manager are given a reference
    // to it.
    void Connect(std::unique_ptr<IRequestExecutor> executor) {
        GameManager& game = *GameManager::Instance();
        game.ApiServer.Build(ServerConnection{.urls = {}, .keys = TestKeys, .executor = std::move(executor)});
        game.PlayerSaveManager.Build(*game.ApiServer(), defaults_);
        game.PingManager.Build(*game.ApiServer(), game);
        game.IAPManager.Build(game);
    }

    template <class T>
    T Await(Engine::Promise<T> promise) {
        return Engine::Await(app_, std::move(promise));
    }
    void PassSeconds(int seconds) {
        // Three seconds become 12 steps of 0.25, which a float holds exactly, so no rounding error
        // adds up.
        for (int i = 0; i < 4 * seconds; ++i) app_.Step(0.25f);
    }
    void LogIn() {
        // As AccountManager does, because what enters the old save during the login would be lost with it.
        Document().LockSaveData();
        // The current save is replaced only after Await has returned the new one.
        GameManager::SetPlayerSave(Await(GameManager::Instance()->PlayerSaveManager()->GetPlayerSave()));
    }
    static IAPManager& Purchases() { return *GameManager::Instance()->IAPManager(); }
    static int Gems() { return Document().GetCurrency(CurrencyType::Gems); }

    const GameConfigs::LibDefaultPlayerSaveData defaults_;
    Engine::StoreStandIn& store_ = Engine::Store::Install<Engine::StoreStandIn>();
};

}  // namespace Qarn
