#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/CurrencyType.h"
#include "screens/MenuGameStateController.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

class MerchantItemView;

// The merchant's cart, which has other goods each day. They change when the player comes, not while they look.
class MerchantGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;

private:
    void CreateItems();
    void ShowGoods();
    void DrawRefreshLabel();
    // What a tap on the item's button buys, if it's sold for this currency.
    std::optional<Purchase> OfferOf(MerchantItemView& view, CurrencyType currency);
    void HandleBought(MerchantItemView& view);

    std::vector<MerchantItemView*> itemViews_;
    std::int32_t generation_ = 0;  // of the goods that are shown
};

}  // namespace Qarn
