#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "cards/CommonCardTypeData.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/VersusAIHints.h"
#include "engine/base/Enum.h"
#include "spells/ISpell.h"

namespace Qarn {

ENGINE_ENUM(SpellFlag, std::int32_t,
            CHARGESxDAMAGE = 1,  // the card shows the damage of one charge up to that of all
            SUMMON = 2,          // the card shows what the summoned unit can do
            FULLSCREEN = 4)      // can be cast anywhere

// The stats of a spell card. What each of them means depends on the spell's handler. Distances are in map units, times
// in seconds.
struct SpellType final : ICardTypeObject, IZothgridRowParser {
    CommonCardTypeData commonCardTypeData;
    std::shared_ptr<const ISpell> handler;  // null for a spell that can't be cast
    std::int32_t flags = 0;

    // --- Effect
    std::int32_t attacks = 0;  // number of strikes, meteors, leaps of lightning, charges of a trap or summoned units
    Damage damage, intervalDamage;  // the second is damage over time
    float damageScaler = 0;         // factor for the damage after each leap of lightning
    FactionMultipliers multipliers;
    std::int32_t healTotal = 0;
    std::int32_t health = 0;  // health of summoned units
    std::int32_t mana = 0;    // mana that the player gets
    float modSpeed = 0;
    float modDamageTaken = 0;  // additional damage that shrunken units take

    // --- Area and times
    float cooldown = 0;  // time until the card can be played again
    float radius = 0;
    float duration = 0;
    float distance = 0;
    float attackIntervalBase = 0, attackIntervalRandom = 0;  // time between the pulses of a totem

    VersusAIHints versusAIHints;

    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }
    bool HasFlag(SpellFlag flag) const { return flags & static_cast<std::int32_t>(flag); }

    void Parse(RowParams row) override;
    // Interpolates the values that grow with the card's level. The factor can be greater than 1.
    void Lerp(const SpellType& other, float factor);
    void ApplyDuplicateBonuses(std::int32_t duplicates);

    // Returns the stats of a card. Throws if one of its files is missing.
    static SpellType FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates);
};

}  // namespace Qarn
