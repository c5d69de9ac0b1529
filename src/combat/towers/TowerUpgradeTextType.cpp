#include "combat/towers/TowerUpgradeTextType.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

TowerUpgradeTextType TowerUpgradeUtils::GetTowerUpgradeTextTypeForString(std::optional<std::string_view> text) {
    static const auto types = StringToEnumMapUtils::MembersInLowerCase<TowerUpgradeTextType>();
    return StringToEnumMapUtils::GetValueForString(text, types, TowerUpgradeTextType::NONE);
}

}  // namespace Qarn
