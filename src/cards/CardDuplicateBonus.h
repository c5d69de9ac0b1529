#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "data/rowformat/RowReader.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

ENGINE_ENUM(CardDuplicateBonusTargetCurveType, std::int32_t, LINEAR, POWER)

// How much one stat of a card gains by the duplicates that the card has absorbed.
struct CardDuplicateBonusTarget {
    CardDuplicateBonusTargetCurveType curveType = CardDuplicateBonusTargetCurveType::LINEAR;
    std::int32_t cap = 0;  // more duplicates bring no more; 0 for no cap
    float linearA = 0;
    float powerA = 0, powerX = 0;

    float Evaluate(std::int32_t duplicates) const;
};

// A bonus for duplicates, which the player sees by name: it raises one stat or several, and the card's score.
struct CardDuplicateBonus {
    std::string iconFrame, titleKey, textKey;
    // By stat. A stat that ends in "_x" gains so many percent.
    Engine::OrderedMap<std::string, CardDuplicateBonusTarget> targets;
    std::optional<CardDuplicateBonusTarget> scoreTarget;
    std::optional<CardDuplicateBonusTarget> scoreXTarget;  // in percent

    CardDuplicateBonus() = default;
    // "dup_bonus vigor icon icon1 title KEY text KEY target health_x cap 10 linear 5 score linear 10"
    explicit CardDuplicateBonus(RowParams row);

    float Score(std::int32_t duplicates) const { return scoreTarget ? scoreTarget->Evaluate(duplicates) : 0; }
    float ScoreX(std::int32_t duplicates) const {
        return scoreXTarget ? scoreXTarget->Evaluate(duplicates) * 0.01f : 0;
    }
};

class CardDuplicateBonusUtils {
public:
    // The text that shows a stat's gain; empty if there is none.
    static std::string_view GetCardDuplicateBonusTargetValueTextKey(std::string_view target);
};

}  // namespace Qarn
