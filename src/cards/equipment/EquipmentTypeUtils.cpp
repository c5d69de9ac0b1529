/*
 * Converts between equipment slots and their lower-case names, and compares two setups slot by
 * slot. Both directions use the same name function, so "helmet" is found but "HELMET" isn't.
 */
#include "cards/equipment/EquipmentTypeUtils.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Qarn {

std::optional<EquipmentSlot> EquipmentTypeUtils::GetEquipmentSlotForString(std::string_view text) {
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        if (text == GetStringFromEquipmentSlotEnum(slot)) return slot;
    }
    return std::nullopt;
}

std::string EquipmentTypeUtils::GetStringFromEquipmentSlotEnum(EquipmentSlot slot) {
    return Engine::ToLower(Engine::Enum::Name(slot));
}

bool EquipmentTypeUtils::IsCardSetupEqual(const EquipmentSetup& a, const EquipmentSetup& b) {
    const auto cardIn = [](const EquipmentSetup& setup, EquipmentSlot slot) {
        // A slot without an entry counts the same as an entry that holds null. The cards
        // themselves are compared by address.
        const Card* const* card = setup.Find(slot);
        return card ? *card : nullptr;
    };
    return std::ranges::all_of(Engine::Enum::Values<EquipmentSlot>(),
                               [&](EquipmentSlot slot) { return cardIn(a, slot) == cardIn(b, slot); });
}

}  // namespace Qarn
