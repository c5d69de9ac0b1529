#pragma once

#include <optional>
#include <string>

namespace Qarn {

// A tip about an enemy, a tower or a rule. All but the id may be missing.
struct Hint {
    std::string hintId;
    std::optional<std::string> attributeSpriteName;  // its picture
    std::optional<std::string> textKey;
    int obsolete = 0;  // with more campaign stars than this the loading screen shows it no more; 0 is never
    std::optional<std::string> unitName, towerName;
    int card = 0;
    std::optional<std::string> scmlFile, scmlEntity, scmlAnimation;
};

}  // namespace Qarn
