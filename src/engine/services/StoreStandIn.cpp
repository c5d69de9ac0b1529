/*
 * Sells the listed products without charging and keeps the orders in an XML file of the player.
 * The constructor reads the products once, while orders are read from the file whenever they are
 * needed. Buy appends an open order, Confirm and RefundLatest change its state, and
 * LoadOpenPurchases returns what is still open. The service calls do their work through Answer, so
 * a test can delay, fail or repeat them; RefundLatest acts at once.
 */
#include "engine/services/StoreStandIn.h"

#include <algorithm>
#include <exception>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/base/Hash.h"
#include "engine/files/Assets.h"
#include "engine/files/PlayerFiles.h"

namespace Engine {

namespace {

constexpr const char* OrdersFile = "services/Store.xml";

// Each change reads the file anew, because several devices of a player can share it.
void ChangeOrders(const std::function<void(std::vector<StoreStandIn::Order>&)>& change) {
    // If the file can't be parsed, this throws before anything is written, so a damaged file isn't
    // replaced by an empty list.
    std::vector<StoreStandIn::Order> orders = StoreStandIn::LoadOrders();
    change(orders);
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("orders");
    for (const StoreStandIn::Order& order : orders) {
        pugi::xml_node node = root.append_child("order");
        node.append_attribute("id") = order.orderId.c_str();
        node.append_attribute("product") = order.productId.c_str();
        // The number is the position in State: 0 is Open, 1 Confirmed, 2 Refunded. Reordering
        // State would change the meaning of existing files.
        node.append_attribute("state") = static_cast<int>(order.state);
    }
    std::ostringstream xml;
    document.save(xml);
    PlayerFiles::Write(OrdersFile, xml.str());
}

}  // namespace

StoreStandIn::StoreStandIn() {
    pugi::xml_document document;
    document.load_string(Assets::FindText("services/StoreProducts").value_or("").c_str());
    const pugi::xml_node products = document.child("products");
    for (pugi::xml_node product : products) {
        const std::string price = product.attribute("price").value();
        products_.push_back({.id = product.attribute("id").value(),
                             .priceText = price + " €",
                             .price = price,
                             .currency = products.attribute("currency").value()});
    }
}

std::vector<StoreStandIn::Order> StoreStandIn::LoadOrders() {
    std::vector<Order> orders;
    const auto xml = PlayerFiles::Read(OrdersFile);
    if (!xml) return orders;
    pugi::xml_document document;
    const auto result = document.load_string(xml->c_str());
    if (!result) throw std::runtime_error(std::string(OrdersFile) + ": " + result.description());
    for (pugi::xml_node node : document.child("orders")) {
        const std::string id = node.attribute("id").value(), product = node.attribute("product").value();
        // The receipt isn't stored but built from both ids, which is why Buy can leave it empty.
        // Order "A1" of "gems_100" gets {"orderId":"A1","productId":"gems_100"}. An order without
        // a state counts as open, because as_int then returns 0.
        orders.push_back({{id, product, R"({"orderId":")" + id + R"(","productId":")" + product + R"("})"},
                          static_cast<State>(node.attribute("state").as_int())});
    }
    return orders;
}

void StoreStandIn::RefundLatest() {
    ChangeOrders([](std::vector<Order>& orders) {
        if (!orders.empty()) orders.back().state = State::Refunded;
    });
}

Promise<std::vector<Store::Product>> StoreStandIn::LoadProducts(std::vector<std::string> ids) {
    // The operation runs in a later frame, so it owns the ids. The result has the order of
    // products_, not of the ids, and unknown ids are left out.
    return Answer([this, ids = std::move(ids)] {
        std::vector<Product> sold = products_;
        std::erase_if(sold, [&](const Product& product) { return std::ranges::count(ids, product.id) == 0; });
        return sold;
    });
}

Promise<> StoreStandIn::Buy(std::string productId) {
    const auto product = std::ranges::find(products_, productId, &Product::id);
    if (product == products_.end()) throw std::invalid_argument("the store doesn't sell " + productId);
    if (!co_await askPlayer_(*product)) throw Cancelled();
    // Drawn outside the operation, so that after RepeatNext both runs add an order with the same
    // id. A cancelled purchase doesn't get here and leaves the behaviour set for the next call
    // unused.
    const std::string order = RandomToken(20);
    co_await Answer([order, productId] {
        ChangeOrders([&](std::vector<Order>& orders) { orders.push_back({{order, productId, ""}}); });
    });
}

Promise<std::vector<Store::Purchase>> StoreStandIn::LoadOpenPurchases() {
    return Answer([] {
        std::vector<Purchase> open;
        for (const Order& order : LoadOrders()) {
            // Copies only the Purchase part of the order, without its state.
            if (order.state == State::Open) open.push_back(order);
        }
        return open;
    });
}

Promise<> StoreStandIn::Confirm(std::string orderId) {
    return Answer([orderId = std::move(orderId)] {
        ChangeOrders([&](std::vector<Order>& orders) {
            for (Order& order : orders) {
                // Goes on after a match, because a repeated purchase has several orders with this
                // id. A refunded order stays refunded, and an unknown id changes nothing.
                if (order.orderId == orderId && order.state == State::Open) order.state = State::Confirmed;
            }
        });
    });
}

}  // namespace Engine
