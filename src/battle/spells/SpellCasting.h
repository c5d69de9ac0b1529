#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "audio/AudioManager.h"
#include "battle/BattleTextureNames.h"
#include "battle/DamageSource.h"
#include "battle/units/UnitModel.h"
#include "combat/SlugType.h"
#include "engine/tween/Tween.h"
#include "shell/utils/Geometrics.h"
#include "spells/ISpell.h"
#include "spells/SpellType.h"

// What several spells do.
namespace Qarn {

// Returns a copy of a projectile type, for the caller to add the numbers of the spell.
std::shared_ptr<SlugType> CopySlug(const std::string& name);
// Launches a projectile that lands after the delay where it starts.
void Strike(FightController& fight, const Card& card, Allegiance target, const Engine::Vec2& position,
            const std::shared_ptr<const SlugType>& slug, float delay);

// Calls back after a time of the battle, unless it is reset before.
void Later(FightController& fight, float delay, Engine::Tween::Callback callback);

// The enemies or the defenders, also those who have died in this step. Nobody for other sides.
std::span<UnitModel* const> UnitsOf(const FightController& fight, Allegiance side);
// Calls `action` for each of them who is alive, within a radius.
void ForEachUnitAround(const FightController& fight, Allegiance side, const Engine::Vec2& position, float radius,
                       auto&& action) {
    for (UnitModel* unit : UnitsOf(fight, side)) {
        if (unit->Dead() || Geometrics::AsqDist(unit->LevelPosition(), position) > radius * radius) continue;
        action(*unit);
    }
}

void PlayThunder();

// Rays from the sky that strike the strongest enemies, one after the other.
struct BeamStrike {
    static constexpr float INTERVAL = 0.35f;  // in seconds

    std::int32_t count = 0;
    float delay = 0;  // until the first one
    Damage damage = {}, intervalDamage = {};
    std::string_view textureName = Constants::DeathRay::DEATHRAY_RED_TEX_NAME;
    SFX sound = SFX::DEATHRAY;
    DamageSource source = {};
};
// Returns how many there will be.
std::size_t StrikeStrongest(FightController& fight, const BeamStrike& strike);

}  // namespace Qarn
