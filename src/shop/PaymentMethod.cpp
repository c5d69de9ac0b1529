/*
 * Maps a payment to JSON; the type comes first because it selects the other field.
 */
#include "shop/PaymentMethod.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void PaymentMethod::Fields(JsonFields& f) {
    f("Type", type);
    if (type == PaymentMethodType::IAP) {
        f("IAPId", iapId);
    } else {
        f("GemsCost", gemsCost);
    }
}

}  // namespace Qarn
