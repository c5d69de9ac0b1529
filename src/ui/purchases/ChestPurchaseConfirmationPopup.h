#pragma once

#include <cstdint>
#include <vector>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Asks how many chests of a kind the player wants to buy.
class ChestPurchaseConfirmationPopup final : public CustomClosablePopup {
public:
    // Gets the number of chests, and takes the gems for them or says that they are missing.
    using PurchaseChest = Engine::Delegate<void(const GameConfigs::LibChest& chest, std::int32_t quantity)>;

    void Init(const GameConfigs::LibChest& chest, const PurchaseChest& purchaseChest);

    void Fields(Engine::FieldReader& f) override;

private:
    std::vector<std::int32_t> quantities_;
};

ChestPurchaseConfirmationPopup& OpenChestPurchaseConfirmationPopup(
    const GameConfigs::LibChest& chest, const ChestPurchaseConfirmationPopup::PurchaseChest& purchaseChest);

}  // namespace Qarn
