#pragma once

#include <optional>
#include <string>

namespace Qarn {

// A hint about an enemy, a tower or a rule. All fields except the id are optional.
struct Hint {
    std::string hintId;
    std::optional<std::string> attributeSpriteName;
    std::optional<std::string> textKey;
    int obsolete = 0;  // players with more campaign stars than this don't see the hint any more, unless it is 0
    std::optional<std::string> unitName, towerName;
    int card = 0;
    std::optional<std::string> scmlFile, scmlEntity, scmlAnimation;
};

}  // namespace Qarn
