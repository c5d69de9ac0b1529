#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/text/Markup.h"

namespace Qarn {

ENGINE_ENUM(CardDuplicateBonusTargetCurveType, std::int32_t, LINEAR, POWER)

// A stat of a card that grows with the number of duplicates that the card has absorbed, and the curve by which it
// grows.
struct CardDuplicateBonusTarget {
    CardDuplicateBonusTargetCurveType curveType = CardDuplicateBonusTargetCurveType::LINEAR;
    std::int32_t cap = 0;  // duplicates beyond this number don't count; 0 for no limit
    float linearA = 0;
    float powerA = 0, powerX = 0;

    float Evaluate(std::int32_t duplicates) const;
};

// A bonus for duplicates, which has a name for the player. It raises stats and the score of the card.
struct CardDuplicateBonus {
    std::string iconFrame, titleKey, textKey;
    // By name of the stat. For names that end in "_x" the value is a percentage.
    Engine::OrderedMap<std::string, CardDuplicateBonusTarget> targets;
    std::optional<CardDuplicateBonusTarget> scoreTarget;
    std::optional<CardDuplicateBonusTarget> scoreXTarget;  // a percentage

    CardDuplicateBonus() = default;
    // Reads a row such as "dup_bonus vigor icon icon1 title KEY text KEY target health_x cap 10 linear 5 score linear
    // 10".
    explicit CardDuplicateBonus(RowParams row);

    float Score(std::int32_t duplicates) const { return scoreTarget ? scoreTarget->Evaluate(duplicates) : 0; }
    float ScoreX(std::int32_t duplicates) const {
        return scoreXTarget ? scoreXTarget->Evaluate(duplicates) * 0.01f : 0;
    }
};

class CardDuplicateBonusUtils {
public:
    // Returns the key of the text that shows the value of a bonus, or an empty text for an unknown stat.
    static std::string_view GetCardDuplicateBonusTargetValueTextKey(std::string_view target);
    // Returns that text with the value, such as "+50.0% damage to minotaurs" for "multipliers_mino" and 0.5.
    static Engine::Markup GetCardDuplicateBonusTargetValueText(std::string_view target, float value);
};

}  // namespace Qarn
