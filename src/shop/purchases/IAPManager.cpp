/*
 * Sells products through the device's store and delivers what was paid. Start loads the products
 * once and begins a routine that looks for open purchases again and again. Purchase runs Buy and
 * then a delivery pass, so goods come from that pass and not from the store's answer to Buy. A
 * delivery has the server check the receipt, gives the goods, stores the save and confirms the
 * order, in this order. Whatever fails on the way leaves the order open for the next pass.
 */
#include "shop/purchases/IAPManager.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <stdexcept>
#include <utility>

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/base/Errors.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "framework/Logging.h"
#include "network/AccountEvents.h"
#include "network/AccountManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"

namespace Qarn {

using Brimwick::Logging, Engine::Promise, Engine::Store;

namespace {

constexpr double RetrySeconds = 30;

// Timed offers are counted together, because the store can have several products for one.
std::string PackageOf(const std::string& productId) {
    // A product outside the timed offers counts under its own id. If two products belong to one
    // package, buying either raises the same count, which TimedOfferManager compares with the
    // offer's limit.
    const std::string* package = Configuration().TimedOffersData().FindPackageId(productId);
    return package ? *package : productId;
}

void SetStoreAccount(const std::string& userId) {
    // The store gets a hash in place of the user id. An empty id leaves the account that was set
    // before.
    if (!userId.empty() && Store::Exists()) {
        Store::Instance().SetAccount(Engine::ToUpper(Engine::ToHex(Engine::Md5(userId))));
    }
}

// A missing field becomes an empty text, for which Award has fallbacks.
std::string TextOf(const Json& json, const char* key) { return json.Has(key) ? json[key].AsText() : ""; }

void TellOfPurchase(const Rewardable& product) {
    GlobalNotifier& notifier = GlobalNotifier::Instance();
    notifier.TriggerAndReport(PurchaseSuccessEvent(product.productId));
    if (product.type == RewardableIAPType::SPECIAL_OFFER) notifier.TriggerAndReport(SpecialOfferPurchaseSuccessEvent());
    if (product.type == RewardableIAPType::STARTER_KIT) notifier.TriggerAndReport(StarterKitPurchaseSuccessEvent());
    if (product.type == RewardableIAPType::TIMED_OFFER) notifier.TriggerAndReport(TimedOfferPurchaseSuccessEvent());
}

// For the support: on which device the player was, and how far in the game.
void LogPurchase(const std::string& productId) {
    PlayerSaveData& save = PlayerSave();
    const Engine::Device device = Engine::Device::Current();
    Json status = Json::Object("AvatarLevel", save.GetAvatarSaveData().GetAvatarLevel(), "OsVersion", device.system,
                               "DeviceModel", device.model, "DeviceType", device.type, "Store", "GooglePlay");
    status.Add("Campaigns", save.GetCampaignModeProgress().GetCurrentCampaignInfoForAnalytics());
    save.AddLogEntry({.command = "IapBought", .target1 = productId, .target2 = PrintJson(status), .amount = 1});
}

}  // namespace

IAPManager::IAPManager(GameManager& game) : game_(game), slot_(GlobalNotifier::Instance()) {
    ProductIds(*game.LibraryManager());  // so that an error of the configuration doesn't wait for the lobby
    slot_.SubscribeOn(this, &IAPManager::HandleSceneLoaded);
    slot_.SubscribeOn(UpdateGooglePlayStoreAccountIdEvent::Name,
                      [](const UpdateGooglePlayStoreAccountIdEvent& event) { SetStoreAccount(event.UserId()); });
}

void IAPManager::HandleSceneLoaded(const GameStateSceneLoadedEvent& event) {
    if (event.SceneName() != "Lobby" || !game_.ApiServer()) return;
    Start().Catch([](std::exception_ptr error) {  // the next time that the lobby is loaded tries again
        Logging::LogWarning("The store doesn't answer: " + Engine::MessageOf(error));
    });
}

Promise<> IAPManager::Start() {
    if (isStarted_ || !game_.ApiServer()->ChecksReceipts()) co_return;
    // Set before the wait, so that another loading of the lobby meanwhile doesn't start a second
    // time. Only a failure resets it, which keeps the handler and the routine below from being
    // added twice.
    isStarted_ = true;
    try {
        SetStoreAccount(game_.ApiServer()->UserCredentials() ? game_.ApiServer()->UserCredentials()->username : "");
        products_ = co_await Store::Instance().LoadProducts(ProductIds(*game_.LibraryManager()));
    } catch (...) {
        isStarted_ = false;
        throw;
    }
    GlobalNotifier::Instance().TriggerAndReport(ShopOffersBadgeCountChangedEvent());  // there is something to buy now
    game_.ApiServer()->OrdersStored.Add(this, [this] { DeliverOpenPurchases().Catch([](std::exception_ptr) {}); });
    game_.StartRoutine(DeliverForever());
}

Engine::Routine IAPManager::DeliverForever() {
    while (true) {
        try {
            co_await DeliverOpenPurchases();
        } catch (const std::exception& error) {
            Logging::LogWarningFormat("The store doesn't tell the open purchases: {0}", error.what());
        }
        // The pause follows each pass, failed or not, so passes of this routine don't overlap
        // however long one takes.
        co_await Engine::RealSeconds(RetrySeconds);
    }
}

// --- Products

std::vector<std::string> IAPManager::ProductIds(const GameConfigs::LibraryManager& configuration) {
    std::vector<std::string> ids;
    for (const auto& item : configuration.ShopItemsData().ShopItems()) ids.push_back(item.productIdentifier);
    for (const auto* item : configuration.SpecialOffersData().GetItemsByPaymentType(PaymentMethodType::IAP)) {
        ids.push_back(item->paymentMethod.iapId);
    }
    for (const auto& kit : configuration.StarterKitsData().GetAllStarterKits()) ids.push_back(kit.iapId);
    for (const auto& [id, offer] : configuration.TimedOffersData().GetAvailableOffers()) ids.push_back(id);
    // Ids must be unique across all four sources, because an order is turned into goods by its
    // product id alone.
    for (const std::string& id : ids) {
        if (std::ranges::count(ids, id) > 1) throw std::runtime_error("Several products have the id " + id);
    }
    return ids;
}

const Store::Product* IAPManager::GetProduct(std::string_view id) const {
    const auto found = std::ranges::find(products_, id, &Store::Product::id);
    return found == products_.end() ? nullptr : &*found;
}

// False also while there is no manager or the products aren't loaded.
bool IAPManager::IsSold(std::string_view id) {
    const IAPManager* manager = GameManager::Instance()->IAPManager();
    return manager && manager->GetProduct(id);
}

// --- Buying

Promise<> IAPManager::Purchase(std::string productId) {
    if (isBuying_) co_return;
    if (!isStarted_) {
        Failed(PurchaseProblem::NotPossible);
        co_return;
    }
    isBuying_ = true;
    // Holds what arrives during this purchase. Entries from earlier deliveries would hide a real
    // problem below.
    delivered_.clear();
    BusyChanged(true);
    std::optional<PurchaseProblem> problem;
    try {
        // Cancelling sets no problem, so the player gets no error message for it.
        co_await Buy(productId);
    } catch (const Store::Cancelled&) {
    } catch (const std::exception& error) {
        Logging::LogWarningFormat("{0} wasn't bought: {1}", productId, error.what());
        problem = PurchaseProblem::NotPossible;
    }
    try {
        co_await DeliverOpenPurchases();  // also after an error: the store's answer may have been lost
    } catch (const std::exception& error) {
        Logging::LogWarning(error.what());
    }
    const StorePurchase* open = FindOpenPurchase(productId);
    PlayerSaveData* save = GameManager::PlayerSave();
    // An order that is still open but already awarded lacks only its storing or confirming, so it
    // isn't reported as delayed. An open order without its goods turns even NotPossible into
    // Delayed, since the payment exists.
    if (open && !(save && save->GetPlayerTracker().HasAwardedOrder(open->orderId))) problem = PurchaseProblem::Delayed;
    if (std::ranges::count(delivered_, productId) > 0) problem = std::nullopt;  // only the store's answer was lost
    // Reset before the events, so that a listener can begin another purchase at once.
    isBuying_ = false;
    BusyChanged(false);
    if (problem) Failed(*problem);
}

Promise<> IAPManager::Buy(std::string productId) {
    if (!GetProduct(productId)) throw std::runtime_error("the store doesn't sell it");
    // Remembered before the delivery. If the product was open and no longer is, the player has
    // received an earlier payment's goods and must not be charged again.
    const bool wasOpen = FindOpenPurchase(productId);
    co_await DeliverOpenPurchases();  // nothing is sold before it is known what the player has paid already
    if (FindOpenPurchase(productId)) throw std::runtime_error("the last one isn't delivered and confirmed yet");
    if (wasOpen) co_return;  // the player has just got it
    if (!game_.PingManager()->IsLastPingSucceeded()) {
        const Promise<std::int32_t> ping = game_.ApiServer()->ForcePing();
        co_await ping.WhenSettled();
        // Purchase treats Cancelled as no problem, so no second message follows.
        if (ping.TakeError()) throw Store::Cancelled();  // the player has been told that the server doesn't answer
    }
    if (!AccountManager::CanChangePlayerSave()) throw std::runtime_error("the player is logging in");
    if (!Rewardable::Of(productId)) throw std::runtime_error("the game can't give it to the player");
    // When KeepForPurchase returns true, the changed save must reach the server before the player
    // pays. If storing fails, the store isn't asked for money.
    if (PlayerSave().GetSpecialOffersSaveData().KeepForPurchase(productId) && !co_await StorePlayerSave()) {
        throw std::runtime_error("the server hasn't stored what the offer contains");
    }
    co_await Store::Instance().Buy(productId);
}

// --- Delivery

const Store::Purchase* IAPManager::FindOpenPurchase(const std::string& productId) const {
    // The pointer is valid until the next delivery pass, which replaces and shortens
    // openPurchases_.
    const auto found = std::ranges::find(openPurchases_, productId, &StorePurchase::productId);
    return found == openPurchases_.end() ? nullptr : &*found;
}

// Passes form a chain: each call waits for the promise of the one before and becomes the one that
// the next call waits for. If Purchase calls while the timer's pass runs, its own pass loads the
// list afresh afterwards, and no order is handled by two passes at once.
Promise<> IAPManager::DeliverOpenPurchases() { return delivery_ = DeliverAfter(delivery_); }

Promise<> IAPManager::DeliverAfter(Promise<> previous) {
    // Waits for the end without taking over an error, so a failed pass doesn't stop those queued
    // behind it.
    co_await previous.WhenSettled();
    const std::vector<StorePurchase> purchases = co_await Store::Instance().LoadOpenPurchases();
    openPurchases_ = purchases;
    // Walks through the local list, because openPurchases_ loses entries during the loop. One
    // failed order doesn't keep the others from their turn.
    for (const StorePurchase& purchase : purchases) {
        try {
            if (co_await Deliver(purchase)) std::erase(openPurchases_, purchase);
        } catch (const std::exception& error) {
            Logging::LogWarningFormat("The order {0} stays open: {1}", purchase.orderId, error.what());
            PlayerSaveData* save = GameManager::PlayerSave();
            if (isBuying_ && save) save->GetPlayerTracker().PurchaseErrorReport();
        }
    }
}

Promise<bool> IAPManager::Deliver(StorePurchase purchase) {
    const Engine::Ref<PlayerSaveData> save(GameManager::PlayerSave());
    // Asked again after waiting, because the player may have changed meanwhile. Without the
    // comparison, goods could go into another player's save.
    const auto canAward = [&] {
        return save && save.Get() == GameManager::PlayerSave() && AccountManager::CanChangePlayerSave();
    };
    if (!canAward()) co_return false;
    // An order that was awarded in an earlier pass skips the server's check and the goods. Only
    // storing and confirming are repeated.
    if (!save->GetPlayerTracker().HasAwardedOrder(purchase.orderId)) {
        const Json answer = co_await game_.ApiServer()->SendReceiptForValidation(PrintJson(Json::Object(
            "Store", "GooglePlay", "Receipt", purchase.receipt, "PackageId", PackageOf(purchase.productId))));
        if (!canAward() || !Award(purchase, answer)) co_return false;
    }
    // The save goes to the server before the order is confirmed. If the game stops between the
    // two, the next pass finds the order still open and already awarded, and gives nothing twice.
    if (!co_await StorePlayerSave() || !canAward()) co_return false;
    co_await Store::Instance().Confirm(purchase.orderId);
    co_return true;
}

Promise<bool> IAPManager::StorePlayerSave() {
    try {
        // Errors become false, so that callers can leave the order open or stop a purchase without
        // a handler of their own.
        co_await game_.PlayerSaveManager()->StorePlayerSave(PlayerSave());
        co_return true;
    } catch (const std::exception& error) {
        Logging::LogWarningFormat("The save with a purchase isn't stored yet: {0}", error.what());
        co_return false;
    }
}

bool IAPManager::Award(const StorePurchase& purchase, const Json& answer) {
    PlayerSaveData& save = PlayerSave();
    PlayerSaveTracker& tracker = save.GetPlayerTracker();
    const Json& items = answer["AddTheseIaps"];
    // An empty array is a valid answer: nothing is given, and the result is true, so Deliver goes
    // on to confirm the order.
    if (items.GetKind() != Json::Kind::Array) {  // somebody else has answered, such as the login page of a network
        if (isBuying_) tracker.PurchaseFailReport();
        return false;
    }
    struct Item {
        std::string productId, orderId, packageId;
    };
    std::vector<Item> listed;  // read as a whole before anything is given, because an error leaves the order open
    for (const Json& json : items.Values()) {
        Item item{TextOf(json, "ProductId"), TextOf(json, "OrderId"), TextOf(json, "PackageId")};
        // Without an id of its own, an entry belongs to the order whose receipt was sent.
        if (item.orderId.empty()) item.orderId = purchase.orderId;
        if (!item.productId.empty() && !Rewardable::Of(item.productId)) {
            Logging::LogErrorFormat("The game can't give the product {0} to the player", item.productId);
            return false;
        }
        listed.push_back(std::move(item));
    }

    std::vector<Rewardable> given;
    {
        const GlobalNotifier::Hold hold;
        for (const auto& [productId, orderId, packageId] : listed) {
            // The key is the order together with the product. An order with two products gives
            // both, while a repeated entry is skipped, because the first one was recorded further
            // down in this loop.
            if (tracker.HasAwardedOrder(orderId, productId)) continue;
            if (const auto product = Rewardable::Of(productId)) {
                product->GiveToPlayer();
                tracker.PurchaseAdd(packageId.empty() ? productId : packageId, Now());
                given.push_back(*product);
            }
            tracker.AddAwardedOrder(orderId, productId);
            // Two products of one order make two awarded records but a single order id.
            if (std::ranges::count(save.GetOrderIds(), orderId) == 0) save.AddOrderId(orderId);
            // A failing log entry must not break off the loop, or the remaining products wouldn't
            // be given in this pass.
            Engine::CatchAndReport([&] { LogPurchase(productId); });
        }
    }
    // The events come after all products are given and recorded, so listeners see the finished
    // save. delivered_ is filled first, because Purchase uses it to recognize a success.
    for (const Rewardable& product : given) {
        delivered_.push_back(product.productId);
        TellOfPurchase(product);
        Awarded(product);
    }
    return true;
}

void IAPManager::AwardAgain(const std::vector<PlayerSaveTracker::AwardedOrder>& orders) {
    PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    const auto isAwarded = [&](const PlayerSaveTracker::AwardedOrder& order) {
        return tracker.HasAwardedOrder(order.orderId, order.productId);
    };
    // A save with many orders has forgotten its first ones. They are older than those that both have.
    const bool hasForgotten = tracker.AwardedOrders().size() >= PlayerSaveTracker::KEPT_ORDERS;
    // Suppose the full tracker has orders C, D and E, and the list is B, C, F. The search starts
    // at C, so B is taken as forgotten, C is skipped as awarded and F is given. Without a common
    // order a full tracker gives nothing. A tracker that isn't full starts at the first order.
    for (auto order = hasForgotten ? std::ranges::find_if(orders, isAwarded) : orders.begin(); order != orders.end();
         ++order) {
        const auto product = Rewardable::Of(order->productId);
        if (!product || isAwarded(*order)) continue;
        const GlobalNotifier::Hold hold;
        AwardGiftedItem(*product);
        tracker.AddAwardedOrder(order->orderId, order->productId);
        LogPurchase(order->productId);
    }
}

void IAPManager::AwardGiftedItem(const Rewardable& product) {
    {
        const GlobalNotifier::Hold hold;
        product.GiveToPlayer();
        // There is no server answer here to name the package, so it is looked up. The order itself
        // is recorded by AwardAgain, not here.
        PlayerSave().GetPlayerTracker().PurchaseAdd(PackageOf(product.productId), Now());
    }
    TellOfPurchase(product);
}

}  // namespace Qarn
