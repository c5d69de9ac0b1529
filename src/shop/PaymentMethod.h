#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "shop/ShopIds.h"

namespace Qarn {

// How an offer is paid: in the store, or with gems.
struct PaymentMethod final : JsonRecord {
    PaymentMethod() = default;
    explicit PaymentMethod(std::int32_t gemsCost) : type(PaymentMethodType::Gems), gemsCost(gemsCost) {}

    PaymentMethodType type = PaymentMethodType::IAP;
    std::string iapId;  // the store's product, for IAP
    std::int32_t gemsCost = 0;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
