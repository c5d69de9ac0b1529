#pragma once

#include <cstdint>
#include <string>

#include "cards/CardDuplicateBonus.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The stats that all cards have: towers, spells, heroes and equipment.
struct CommonCardTypeData {
    using Bonuses = Engine::OrderedMap<std::string, CardDuplicateBonus>;

    std::int32_t cardScore = 0;
    std::int32_t castingCount = 0;  // how often the card can be played in a battle
    std::int32_t castingCost = 0;   // mana
    Bonuses duplicateBonuses;       // by name

    // Returns false, and reads nothing, if the row sets none of these.
    bool TryParse(RowParams row);
    // Interpolates the numbers. The bonuses stay.
    void Lerp(const CommonCardTypeData& other, float factor);

    // Calls `apply` for each stat that the bonuses raise, with its name and the value for the given number of
    // duplicates.
    template <class Apply>
    void ForEachBonus(std::int32_t duplicates, Apply&& apply) const {
        for (const auto& [name, bonus] : duplicateBonuses) {
            for (const auto& [stat, target] : bonus.targets) apply(stat, target.Evaluate(duplicates));
        }
    }
};

// Base class of the stats of all kinds of cards.
class ICardTypeObject {
public:
    virtual ~ICardTypeObject() = default;
    virtual const CommonCardTypeData& CommonData() const = 0;

    std::int32_t CardScore() const { return CommonData().cardScore; }
    std::int32_t CastingCost() const { return CommonData().castingCost; }
    std::int32_t CastingCount() const { return CommonData().castingCount; }
    const CommonCardTypeData::Bonuses& DuplicateBonuses() const { return CommonData().duplicateBonuses; }
};

}  // namespace Qarn
