/*
 * Turns a word from a row into the type of text to show, with NONE for unknown words.
 */
#include "combat/towers/TowerUpgradeTextType.h"

#include "data/rowformat/RowReader.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

TowerUpgradeTextType TowerUpgradeUtils::GetTowerUpgradeTextTypeForString(std::optional<std::string_view> text) {
    return StringToEnumMapUtils::GetMemberForString(text, TowerUpgradeTextType::NONE);
}

// Lets keyword tables fill members of this type, as "show" does.
void ReadValue(RowReader& row, TowerUpgradeTextType& type) {
    type = TowerUpgradeUtils::GetTowerUpgradeTextTypeForString(row.Word());
}

}  // namespace Qarn
