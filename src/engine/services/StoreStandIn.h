#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/services/StandIn.h"
#include "engine/services/Store.h"

namespace Engine {

// A stand-in for a store, which charges nothing. It sells what the text "services/StoreProducts" lists:
//
//   <products currency="€">
//       <product id="gems_100" price="0.99"/>
//   </products>
class StoreStandIn final : public Store, public StandIn {
public:
    // Asks the player whether to pay. By default, they pay everything at once.
    using PaymentSheet = std::function<Promise<bool>(const Product& product)>;

    StoreStandIn();

    void SetPaymentSheet(PaymentSheet sheet) { askPlayer_ = std::move(sheet); }
    // Gives the money back for the latest purchase.
    void RefundLatest();

    // All that was ever paid, with its state.
    enum class State { Open, Confirmed, Refunded };
    struct Order : Purchase {
        State state = State::Open;
    };
    static std::vector<Order> LoadOrders();

    Promise<std::vector<Product>> LoadProducts(std::vector<std::string> ids) override;
    Promise<> Buy(std::string productId) override;
    Promise<std::vector<Purchase>> LoadOpenPurchases() override;
    Promise<> Confirm(std::string orderId) override;
    void SetAccount(std::string) override {}

private:
    std::vector<Product> products_;
    PaymentSheet askPlayer_ = [](const Product&) { return Promise<bool>::Resolved(true); };
};

}  // namespace Engine
