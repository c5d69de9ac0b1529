#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/json/Json.h"
#include "engine/async/Routine.h"
#include "engine/base/Event.h"
#include "engine/services/Store.h"
#include "framework/events/Slot.h"
#include "save/PlayerSaveTracker.h"
#include "shell/ScreenEvents.h"
#include "shop/purchases/Rewardable.h"

namespace Qarn {

class GameManager;
class PlayerSaveData;
namespace GameConfigs {
class LibraryManager;
}

// Why a purchase has brought the player nothing yet.
enum class PurchaseProblem {
    NotPossible,  // neither has the player paid
    Delayed,      // the player has paid, and gets it as soon as the server answers
};

// Sells products for real money. What a player buys goes this way, and whatever fails or gets lost, it begins anew:
//
//   1. The store keeps the purchase as an open one.
//   2. The game server checks the receipt, and says what the player gets.
//   3. The goods and the number of the order enter the player's save in one step, so that none is given twice.
//   4. When the server has stored the save, the game confirms the purchase to the store.
class IAPManager final : public Engine::WeakTarget {
public:
    // The lobby starts it.
    explicit IAPManager(GameManager& game);

    // Loads the products, and delivers what was left open. From then on, open purchases are tried again and again.
    Engine::Promise<> Start();

    // All products that the configuration has. Their ids are those of the store. Throws if it has one twice.
    static std::vector<std::string> ProductIds(const GameConfigs::LibraryManager& configuration);
    // Returns null if the store doesn't sell it, or hasn't answered yet.
    const Engine::Store::Product* GetProduct(std::string_view id) const;
    // The same, also before there is a manager.
    static bool IsSold(std::string_view id);

    // Does nothing while another purchase is under way.
    Engine::Promise<> Purchase(std::string productId);
    // Gives the player a product that the server has sent as a gift.
    void AwardGiftedItem(const Rewardable& product);

    // Gives the player those of these purchases that their save lacks, because it is another one.
    void AwardAgain(const std::vector<PlayerSaveTracker::AwardedOrder>& orders);

    // What the purchase leads to. An open purchase can arrive at any time.
    Engine::Event<bool> BusyChanged;  // while it is true, the player waits for the store or the server
    Engine::Event<PurchaseProblem> Failed;
    Engine::Event<const Rewardable&> Awarded;

private:
    using StorePurchase = Engine::Store::Purchase;

    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event);
    Engine::Routine DeliverForever();
    // Throws if the product isn't sold, or the player doesn't pay.
    Engine::Promise<> Buy(std::string productId);
    // Delivers all open purchases, after those that are being delivered.
    Engine::Promise<> DeliverOpenPurchases();
    Engine::Promise<> DeliverAfter(Engine::Promise<> previous);
    // Returns whether the purchase isn't open any more.
    Engine::Promise<bool> Deliver(StorePurchase purchase);
    const StorePurchase* FindOpenPurchase(const std::string& productId) const;
    // Returns whether the server has the save.
    Engine::Promise<bool> StorePlayerSave();
    // Gives the player what the server has listed. Returns false, and changes nothing, if that isn't possible.
    bool Award(const StorePurchase& purchase, const Json& answer);

    GameManager& game_;
    Brimwick::Events::Slot slot_;
    bool isStarted_ = false, isBuying_ = false;
    std::vector<std::string> delivered_;  // products, since the player began to buy
    std::vector<Engine::Store::Product> products_;
    std::vector<StorePurchase> openPurchases_;
    Engine::Promise<> delivery_ = Engine::Promise<>::Resolved();
};

}  // namespace Qarn
