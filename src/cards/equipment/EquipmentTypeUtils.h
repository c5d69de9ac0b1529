#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "cards/equipment/EquipmentSetup.h"

namespace Qarn {

class EquipmentTypeUtils {
public:
    // Returns HELMET for "helmet", and so on, and no value for any other text.
    static std::optional<EquipmentSlot> GetEquipmentSlotForString(std::string_view text);
    static std::string GetStringFromEquipmentSlotEnum(EquipmentSlot slot);
    // Whether both setups have the same cards, not only equal ones.
    static bool IsCardSetupEqual(const EquipmentSetup& a, const EquipmentSetup& b);
};

}  // namespace Qarn
