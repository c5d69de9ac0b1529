#pragma once

#include <cstdint>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct UnitType;

// Popup that explains an enemy during a battle.
class QuickBestiaryPopup final : public CustomClosablePopup {
public:
    void Init(const UnitType& type, std::int32_t powerLevel);
};

// The power level is that of the battle's enemies.
QuickBestiaryPopup& OpenQuickBestiaryPopUp(const UnitType& enemy, std::int32_t powerLevel);

}  // namespace Qarn
