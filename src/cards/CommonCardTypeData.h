#pragma once

#include <cstdint>
#include <string>

#include "cards/CardDuplicateBonus.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// What the stats of every kind of card have: those of towers, spells, heroes and equipment.
struct CommonCardTypeData {
    using Bonuses = Engine::OrderedMap<std::string, CardDuplicateBonus>;

    std::int32_t cardScore = 0;
    std::int32_t castingCount = 0;  // how often it can be played in a battle
    std::int32_t castingCost = 0;   // in mana
    Bonuses duplicateBonuses;       // by name

    // False for a row that isn't about any of these.
    bool TryParse(RowParams row);
    // Moves all but the bonuses toward the other card's.
    void Lerp(const CommonCardTypeData& other, float factor);

    // Calls `apply` with each stat that the bonuses raise, and by how much they do for so many duplicates.
    template <class Apply>
    void ForEachBonus(std::int32_t duplicates, Apply&& apply) const {
        for (const auto& [name, bonus] : duplicateBonuses) {
            for (const auto& [stat, target] : bonus.targets) apply(stat, target.Evaluate(duplicates));
        }
    }
};

// The stats of a card, whatever its kind.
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
