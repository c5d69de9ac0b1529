/*
 * Two spells that hurt units by delayed callbacks. The chain spell fixes its whole path at the
 * moment of casting, then hands each hit to Later with a growing delay. The ray spell leaves
 * choice and damage to StrikeStrongest, and uses the returned number of rays to time a glow over
 * the screen. Neither class keeps state of its own: what a later hit needs travels in its
 * callback, partly as references and plain pointers, so fight, card and units must outlive the
 * delays.
 */
#include <algorithm>
#include <cmath>

#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/FlashController.h"
#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/effects/LightningController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/spells/SpellCasting.h"
#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/FactoryPart.h"
#include "levels/scene/LevelController.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"

// Spells that strike with lightning and rays.
namespace Qarn {

using Engine::Ease, Engine::Vec2;

namespace {

// Lightning that leaps from unit to unit.
class SpellChainLightning final : public ISpell {
    // LEAP_DELAY separates the hits of one chain, and WIDTH applies to the bolt from the sky as
    // well as to the leaps.
    static constexpr float LEAP_DELAY = 0.1f, WIDTH = 12, QUAKE_DURATION = 1, QUAKE_AMPLITUDE = 6;

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const SpellType& spell = *card.GetSpellType();
        // Who is struck is decided now, by where the units are.
        std::vector<UnitModel*> struck;
        // A working copy that shrinks with every leap. Each callback captures its value of that
        // moment, so a base of 100 with a scaler of 0.5 gives hits of 100, 50 and 25 after 0, 0.1
        // and 0.2 seconds.
        Damage damage = spell.damage;
        for (std::int32_t i = 0; i < spell.attacks; ++i) {
            // The first search starts from the cast position, later ones from the unit struck
            // last, so the chain can wander far beyond one radius.
            UnitModel* previous = struck.empty() ? nullptr : struck.back();
            UnitModel* target =
                FindNext(fight, caster, previous ? previous->LevelPosition() : position, spell.radius, struck);
            // Nobody else is in reach, so the chain ends before all attacks are used.
            if (!target) break;
            struck.push_back(target);
            // Positions of the units are read when the callback runs, so a bolt ends where its
            // target is by then, not where it was when chosen.
            Later(fight, LEAP_DELAY * static_cast<float>(i), [&fight, &card, position, previous, target, damage] {
                DrawBolt(fight, previous ? CenterOf(*previous) : position, CenterOf(*target), 0.2f);
                fight.EffectPlayer().PlayEffect(*target, "teleport");
                target->Hurt(damage, {}, HurtType::ZAP, 1, {.card = &card});
            });
            // Scaled after the callback has taken its copy, otherwise the first hit would already
            // be weakened.
            damage.base = damage.base * spell.damageScaler;
            damage.interval *= spell.damageScaler;
        }

        // From here on everything happens at once and even if no unit was found.
        fight.QuakeController().Shake(QUAKE_DURATION, QUAKE_AMPLITUDE);
        DrawBolt(fight, position + Vec2(0, fight.LevelController().battlefield.y), position, 0.1f);
        fight.EffectPlayer().PlayEffect("teleport", position);
        fight.FlashController().DoFlash(100, 10, 3, 1);
        PlayThunder();
    }

private:
    static UnitModel* FindNext(const FightController& fight, Allegiance caster, const Vec2& position, float radius,
                               const std::vector<UnitModel*>& struck) {
        UnitModel* nearest = nullptr;
        float leastDistance = 0;
        // The reach is wider than the radius of the spell: with a radius of 100, the squared
        // distance may be up to 20000 instead of 10000.
        ForEachUnitAround(fight, AllegianceHelper::DefenderOrEnemy(caster), position, std::sqrt(2.0f) * radius,
                          [&](UnitModel& unit) {
                              const float distance = Geometrics::AsqDist(unit.LevelPosition(), position);
                              // Units already in the chain are passed over, so no unit is struck
                              // twice. At equal distance the one found first stays.
                              if (std::ranges::count(struck, &unit) || (nearest && distance >= leastDistance)) return;
                              nearest = &unit;
                              leastDistance = distance;
                          });
        return nearest;
    }
    static Vec2 CenterOf(const UnitModel& unit) { return unit.LevelPosition() + unit.Type().center; }
    static void DrawBolt(FightController& fight, const Vec2& start, const Vec2& end, float linger) {
        fight.LightningController().GetLightningBolt().Init({.start = start,
                                                             .end = end,
                                                             .width = WIDTH,
                                                             .textureName = Constants::Lightning::LBOLT_YELLOW_TEX_NAME,
                                                             .linger = linger});
    }
};

// Rays from the sky, which strike the strongest enemies, whoever casts them.
class SpellDeathRay final : public ISpell {
    // The first ray and the fade-in of the glow share DELAY_START_VALUE, so the glow is at its
    // base level just when the first ray comes down.
    static constexpr float DELAY_START_VALUE = 0.5f, BEAM_COOLDOWN = 2;

public:
    void Cast(FightController& fight, const Card& card, Allegiance, const Vec2&) const override {
        const SpellType& spell = *card.GetSpellType();
        // Can be fewer than the attacks of the spell when there are fewer targets, and the glow
        // must pulse only for rays that really come.
        const std::size_t beams = StrikeStrongest(fight, {.count = spell.attacks,
                                                          .delay = DELAY_START_VALUE,
                                                          .damage = spell.damage,
                                                          .intervalDamage = spell.intervalDamage,
                                                          .source = {.card = &card}});
        ShowOverlay(fight, beams);
        Audio().PlaySfx(SFX::DEATHRAY2);
    }
    SpellPreview Preview(const Card&) const override { return {"sp_deathray"}; }

private:
    // The edge of the screen glows with each beam.
    static void ShowOverlay(FightController& fight, std::size_t beams) {
        using Overlays = FullScreenEffectOverlaysController;
        Engine::Image& image = fight.ScreenOverlays().SpawnSpaceBeamOverlay();
        Engine::Sequence sequence;
        sequence.Append(Overlays::Fade(image, 80 / 255.0f, DELAY_START_VALUE, Ease::OutSine));
        // One pass lasts 0.125 + 0.225 = 0.35 seconds, which is BeamStrike::INTERVAL, so the
        // pulses keep step with the rays. The base grows by 3 per ray: the first pulse goes from
        // 80 to 86 and back, the second up to 89 and down to 83.
        for (std::size_t i = 0; i < beams; ++i) {
            const float base = 80 + 3 * static_cast<float>(i);
            sequence.Append(Overlays::Fade(image, (base + 6) / 255, 0.125f, Ease::InOutSine));
            sequence.Append(Overlays::Fade(image, base / 255, BeamStrike::INTERVAL - 0.125f, Ease::InOutSine));
        }
        // Without any ray the glow still rises and fades, and this last step leads to the removal
        // of the image.
        sequence.Append(Overlays::Fade(image, 0, BEAM_COOLDOWN, Ease::InSine));
        sequence.SetTarget(fight).OnComplete(TweenHelper::DestroyCallback(image.Object()));
    }
};

// Other spell files also call their constant `part`; the unnamed namespace keeps the names from
// clashing.
const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellChainLightning>("chainlightning");
    spells.RegisterType<SpellDeathRay>("deathray");
});

}  // namespace

}  // namespace Qarn
