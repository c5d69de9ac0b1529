#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "battle/autoplay/VersusAIHints.h"
#include "cards/CommonCardTypeData.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "engine/base/Enum.h"
#include "spells/ISpell.h"

namespace Qarn {

ENGINE_ENUM(SpellFlag, std::int32_t,
            CHARGESxDAMAGE = 1,  // the card shows the damage of one charge up to that of all
            SUMMON = 2,          // the card shows what the summoned unit can do
            FULLSCREEN = 4)      // can be cast anywhere

// The stats of a spell card. What they mean in detail is up to the spell's handler. Distances are in units of the map,
// times in seconds.
struct SpellType final : ICardTypeObject, IZothgridRowParser {
    CommonCardTypeData commonCardTypeData;
    std::shared_ptr<const ISpell> handler;  // none for a spell that can't be cast
    std::int32_t flags = 0;

    // --- What it does
    std::int32_t attacks = 0;       // strikes, meteors, leaps of lightning, charges of a trap, summoned units
    Damage damage, intervalDamage;  // at once, and over time
    float damageScaler = 0;         // by which each leap of lightning multiplies the damage
    FactionMultipliers multipliers;
    std::int32_t healTotal = 0;
    std::int32_t health = 0;  // of summoned units
    std::int32_t mana = 0;    // for the player
    float modSpeed = 0;
    float modDamageTaken = 0;  // how much more damage shrunken units take

    // --- Where and how long
    float cooldown = 0;  // until the card can be played again
    float radius = 0;
    float duration = 0;
    float distance = 0;
    float attackIntervalBase = 0, attackIntervalRandom = 0;  // between the pulses of a totem

    VersusAIHints versusAIHints;

    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }
    bool HasFlag(SpellFlag flag) const { return flags & static_cast<std::int32_t>(flag); }

    void Parse(RowParams row) override;
    // Moves what grows with the card's level toward another type. The factor may lie beyond 1.
    void Lerp(const SpellType& other, float factor);
    void ApplyDuplicateBonuses(std::int32_t duplicates);

    // The stats of one card. Throws if a file of the spell is missing.
    static SpellType FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates);
};

}  // namespace Qarn
