#pragma once

#include <cstdint>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct MaterialDescriptor;

// Offers energy to a player who lacks it: for gems a few times a day, from potions, and for a video.
class NotEnoughEnergyPopup final : public CustomClosablePopup {
public:
    static constexpr std::int32_t ENERGY_REFILLS = 2;  // a day; VIPs have more
    static constexpr std::int32_t ENERGY_REFILL_COST = 50;
    static constexpr std::int32_t ENERGY_REFILL_COUNT = 50;  // the energy that each brings

    // The price in gems, which rises with each refill of the day.
    static std::int32_t CurrentGemRefillCost();

    // The callback is called when the popup has closed because the player got energy.
    void Init(Callback onCloseWithEnergyPurchased);

private:
    void AddPotions();
    void UsePotion(const MaterialDescriptor& potion);
    void DrawRefill();
    // Takes the price at once, or tells the player why there is nothing more today.
    void BuyRefill();
    void CloseWithEnergyPurchase();

    bool hasEnergyPurchased_ = false;
};

NotEnoughEnergyPopup& OpenNotEnoughEnergyPopup(CustomClosablePopup::Callback onCloseWithEnergyPurchased = {});

}  // namespace Qarn
