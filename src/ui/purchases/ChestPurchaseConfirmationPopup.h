#pragma once

#include <cstdint>
#include <vector>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Asks how many chests of a kind the player wants to buy, and sells them.
class ChestPurchaseConfirmationPopup final : public CustomClosablePopup {
public:
    void Init(const GameConfigs::LibChest& chest);

    void Fields(Engine::FieldReader& f) override;

private:
    std::vector<std::int32_t> quantities_;
};

ChestPurchaseConfirmationPopup& OpenChestPurchaseConfirmationPopup(const GameConfigs::LibChest& chest);

}  // namespace Qarn
