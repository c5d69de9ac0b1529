#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/services/Service.h"

namespace Engine {

// The device's store, where players pay with real money. What they have paid is an open purchase until the app has
// delivered and confirmed it. It stays open when the app ends, and can't be bought again meanwhile.
class Store : public Service<Store> {
public:
    struct Product {
        std::string id;
        std::string priceText;        // in the player's currency, such as "4,99 €"
        std::string price, currency;  // the same for statistics: "4.99" and "EUR"
    };
    struct Purchase {
        std::string orderId;
        std::string productId;
        std::string receipt;  // proves the purchase to a server

        friend bool operator==(const Purchase&, const Purchase&) = default;
    };
    // The player has changed their mind.
    struct Cancelled : std::runtime_error {
        Cancelled() : runtime_error("the player has cancelled the purchase") {}
    };

    // Returns those of these products that the store sells.
    virtual Promise<std::vector<Product>> LoadProducts(std::vector<std::string> ids) = 0;
    // Shows the store's payment sheet. Resolves when the player has paid.
    virtual Promise<> Buy(std::string productId) = 0;
    // Refunded purchases are left out. A purchase can occur twice.
    virtual Promise<std::vector<Purchase>> LoadOpenPurchases() = 0;
    // The player has what they bought.
    virtual Promise<> Confirm(std::string orderId) = 0;

    // Says who plays, so that the store recognizes fraud. The id must not reveal the account.
    virtual void SetAccount(std::string id) = 0;
};

}  // namespace Engine
