/*
 * Spreads strikes and bolts over a span of time, for a spell and for a skill of a hero. StartStorm
 * lays out the whole timetable at once and schedules copies of the two callbacks; the callers
 * decide in them what a strike hits and where a bolt falls. Strikes look for their units only when
 * they happen. UseSkill is the way in for heroes, whose second skill uses StrikeStrongest instead
 * of a storm.
 */
#include "battle/spells/Storm.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/FlashController.h"
#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/effects/LightningController.h"
#include "battle/effects/LightningStormOverlay.h"
#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/spells/SpellCasting.h"
#include "cards/Card.h"
#include "engine/base/Chance.h"
#include "engine/base/Numbers.h"
#include "framework/FactoryPart.h"
#include "levels/scene/LevelController.h"
#include "shell/Game.h"

namespace Qarn {

using Engine::Chance, Engine::Vec2;

void StartStorm(FightController& fight, const Storm& storm) {
    // Without a strike there would be a division by zero below and no slot to choose from.
    if (storm.strikes < 1) return;
    // One half of the time is shared evenly, and the other one by chance.
    std::vector<float> slots(static_cast<std::size_t>(storm.strikes),
                             storm.duration / 2 / static_cast<float>(storm.strikes));
    constexpr float STEP = 0.1f;
    // Hands out the second half in portions of 0.1 seconds to random slots; the last portion is
    // what remains, so all slots add up to the duration. With 4 strikes in 4 seconds each slot has
    // 0.5 seconds for certain, and 2 seconds are spread by chance.
    for (float left = storm.duration / 2; left > 0; left -= STEP) {
        slots[static_cast<std::size_t>(fight.Random().Next(storm.strikes))] += std::min(left, STEP);
    }

    constexpr float START_DELAY = 1.5f;
    float time = START_DELAY;
    for (std::int32_t i = 0; i < storm.strikes; ++i) {
        // The strike comes in the middle of its slot and the bolts follow in the second half, the
        // last one at the very end. A slot of 1 second that begins at 1.5 has its strike at 2, and
        // two bolts at 2.25 and 2.5, where the next slot begins.
        const float half = slots[static_cast<std::size_t>(i)] / 2;
        // Moves `time` on to the strike as well, and the bolts below count from there. The
        // callback is copied because `storm` may be gone by then.
        Later(fight, time += half, [strike = storm.strike, i] { strike(i); });
        // A maximum below the minimum is raised to it. The 1 is added because the upper end is
        // left out.
        const std::int32_t bolts = Chance::Range(storm.minBolts, std::max(storm.maxBolts, storm.minBolts) + 1);
        for (std::int32_t bolt = 1; bolt <= bolts; ++bolt) {
            Later(fight, time + half * static_cast<float>(bolt) / static_cast<float>(bolts), storm.bolt);
        }
        time += half;
    }
}

namespace {

void DrawBoltFromSky(FightController& fight, const Vec2& end, float width, float linger, std::string_view textureName) {
    // Start and end share their x, so the bolt falls straight down from the upper edge of the
    // field.
    fight.LightningController().GetLightningBolt().Init({.start = {end.x, fight.LevelController().battlefield.y},
                                                         .end = end,
                                                         .width = width,
                                                         .textureName = textureName,
                                                         .linger = linger,
                                                         .forkBase = 0,
                                                         .forkRandom = 1});
}

// Strikes one of the units. The screen flashes at three of four strikes.
void StrikeOne(FightController& fight, const std::vector<UnitModel*>& units, const Damage& damage, const Card* card,
               std::string_view textureName, bool canFlash) {
    // By the time of the strike everybody may be dead or out of reach; then there is no bolt,
    // sound or flash.
    if (units.empty()) return;
    UnitModel& unit = *units[static_cast<std::size_t>(fight.Random().Next(static_cast<std::int32_t>(units.size())))];
    DrawBoltFromSky(fight, unit.LevelPosition() + unit.Type().center, 8, 0.2f, textureName);
    unit.Hurt(damage, {}, HurtType::ZAP, 1, {.card = card});
    Audio().PlaySfxRandomFrequency(SFX::LIGHTNING1, 0.15f);
    if (canFlash && Chance::Range(0, 4) > 0) fight.FlashController().DoFlash(50, 25, 1, 1);
}

std::vector<UnitModel*> UnitsAround(const FightController& fight, Allegiance side, const Vec2& position, float radius) {
    std::vector<UnitModel*> units;
    ForEachUnitAround(fight, side, position, radius, [&](UnitModel& unit) { units.push_back(&unit); });
    return units;
}

// Lightning that strikes opponents anywhere on the field.
class SpellLightningStorm final : public ISpell {
public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2&) const override {
        constexpr float QUAKE_AMPLITUDE = 0.75f, REDUCTION = 1.5f;
        // Static, so that the callbacks can use it without a capture after Cast has returned.
        static constexpr std::string_view Texture = Constants::Lightning::LBOLT_BLUE_TEX_NAME;
        const SpellType& spell = *card.GetSpellType();
        fight.ScreenOverlays().GetOrSpawnLightningStormOverlay().Show(fight, spell.duration);
        // The shaking waits for the storm, whose first slot begins after the same 1.5 seconds.
        Later(fight, REDUCTION, [&fight, &spell] { fight.QuakeController().Shake(spell.duration, QUAKE_AMPLITUDE); });
        const Allegiance side = AllegianceHelper::DefenderOrEnemy(caster);
        const Vec2 battlefield = fight.LevelController().battlefield;
        // The duration is cut by the time that StartStorm waits, so that the storm ends together
        // with the overlay: of 6 seconds, the slots fill those from 1.5 to 6. REDUCTION must
        // follow START_DELAY if that changes.
        StartStorm(fight, {.strikes = spell.attacks,
                           .duration = std::max(spell.duration - REDUCTION, 0.0f),
                           .maxBolts = Engine::ToInt(battlefield.x / 200),
                           .strike =
                               [&fight, &card, side](std::int32_t i) {
                                   // The huge radius takes in the whole field. Only strikes with
                                   // an even index may flash, so on average three of eight do.
                                   StrikeOne(fight, UnitsAround(fight, side, {0, 0}, 1e6f), card.GetSpellType()->damage,
                                             &card, Texture, i % 2 == 0);
                               },
                           .bolt =
                               [&fight, battlefield] {
                                   const Vec2 end = Vec2(Chance::Float(), Chance::Float()) * battlefield;
                                   DrawBoltFromSky(fight, end, 6, 0, Texture);
                                   fight.EffectPlayer().PlayEffect("teleport", end);
                               }});
    }
};

// Lightning around the place where the hero stands.
void SkillArtemisLightning(FightController& fight, UnitModel& caster, const UnitAction& action) {
    static constexpr std::string_view Texture = Constants::Lightning::LBOLT_YELLOW_TEX_NAME;
    // Place and range are fixed when the skill is used, so the storm stays there if the hero walks
    // on.
    const Vec2 position = caster.LevelPosition();
    const float range = caster.Type().range;
    // Also sets the number of bolts: 6 strikes have 3 to 4 bolts after each. A fraction is rounded
    // up to a whole strike.
    const float strikes = action.critSkill.parameter1;
    StartStorm(fight, {.strikes = Engine::ToInt(std::ceil(strikes)),
                       .duration = action.critSkill.parameter2,
                       .minBolts = Engine::ToInt(strikes / 3) + 1,
                       .maxBolts = Engine::ToInt(strikes / 1.5f),
                       .strike =
                           [&fight, &caster, &action, position, range](std::int32_t) {
                               // Caster and action are held by reference and read at each strike,
                               // so both must last until the storm is over.
                               const Allegiance side = AllegianceHelper::DefenderOrEnemy(caster.Allegiance());
                               StrikeOne(fight, UnitsAround(fight, side, position, range), action.damage,
                                         caster.sourceCard, Texture, true);
                           },
                       .bolt =
                           [&fight, position, range] {
                               // The area of the bolts is flattened: a range of 200 reaches 200 to
                               // the sides but 150 up and down.
                               const Vec2 end = position + Chance::InUnitCircle() * Vec2(1, 0.75f) * range;
                               DrawBoltFromSky(fight, end, 6, 0, Texture);
                               fight.EffectPlayer().PlayEffect("tol_impact_smaller", end);
                           }});
}

// Rainbows that strike the strongest enemies, wherever they are.
void SkillPibbinBeam(FightController& fight, UnitModel& caster, const UnitAction& action) {
    // Unlike in the storm, the targets are settled when the skill is used, not when the rays fall.
    StrikeStrongest(fight, {.count = Engine::ToInt(action.critSkill.parameter1),
                            .delay = 1.5f,
                            .damage = action.damage,
                            .intervalDamage = action.intervalDamage,
                            .textureName = Constants::DeathRay::RAINBOWRAY_TEX_NAME,
                            .sound = SFX::PIXIE,
                            .source = {.card = caster.sourceCard, .unit = &caster}});
}

const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellLightningStorm>("lightningstorm");
});

}  // namespace

// There is no default case: a new type of skill does nothing until it gets its own case here.
void UseSkill(FightController& fight, UnitModel& caster, const UnitAction& action) {
    switch (action.critSkill.type) {
        case CritSkillType::ARTEMIS_LIGHTNING:
            return SkillArtemisLightning(fight, caster, action);
        case CritSkillType::RAINBOW_BEAM:
            return SkillPibbinBeam(fight, caster, action);
        case CritSkillType::UNDEFINED:
            break;
    }
}

}  // namespace Qarn
