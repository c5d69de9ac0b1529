/*
 * Implements four spells that need no projectiles. Cast applies the immediate part at once and
 * leaves the rest to Later, whose callbacks keep references to the fight and the card, so both
 * must outlive the longest delay. Freezing and the firestorm ignore the chosen position and go
 * through all units of the side derived from the caster, while minimizing works around the
 * position. The mana egg uses the position only for its effect.
 */
#include <cmath>

#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/QuakeController.h"
#include "battle/spells/SpellCasting.h"
#include "battle/spells/SpellFigure.h"
#include "battle/units/UnitModsController.h"
#include "cards/Card.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "framework/FactoryPart.h"
#include "levels/scene/LevelController.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"

// Spells that act on the whole field, and those that change units or mana instead of hurting.
namespace Qarn {

using Engine::Ease, Engine::Vec2;

namespace {

// Freezes all opponents.
class SpellFreezeAll final : public ISpell {
public:
    // The modifier gets the full duration, and only the visible ice is shortened here by the
    // unit's resistance.
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2&) const override {
        const float duration = card.GetSpellType()->duration;
        for (UnitModel* unit : UnitsOf(fight, AllegianceHelper::DefenderOrEnemy(caster))) {
            const UnitType& type = unit->Type();
            // Units that can't be frozen get neither the modifier nor the ice.
            if (unit->Dead() || type.ethereal || type.IsImmune(ImmunityType::FREEZE)) continue;
            fight.ModsController().AddModFreeze(*unit, duration);
            // With a resistance of 0.25 and a duration of 8 the ice is shown for 6 seconds.
            const float held = (1 - type.resistFreezeDuration) * duration;
            // With a duration of 0 the ice would be seen for as long as the effect lasts.
            if (held > 0) fight.EffectPlayer().PlayEffect(*unit, "freeze", held);
        }
        ShowOverlay(fight, duration);
        fight.EffectPlayer().PlayEffect("freeze_all_sfx", {0, 0});
    }
    SpellPreview Preview(const Card&) const override { return {.effectName = "freeze", .animationName = "frozen"}; }

private:
    // Both fades together last as long as the spell: 4 seconds are split into 0.25 and 3.75. The
    // fade-out takes at least 1 second, so for a duration of 0.5 the overlay stays for 1.25.
    static void ShowOverlay(FightController& fight, float duration) {
        constexpr float FADE_IN_DURATION = 0.25f, FADE_OUT_DURATION_MIN = 1;
        using Overlays = FullScreenEffectOverlaysController;
        Engine::Image& image = fight.ScreenOverlays().SpawnFreezeOverlay();
        Engine::Sequence()
            .Append(Overlays::Fade(image, 1, FADE_IN_DURATION, Ease::Linear))
            .Append(
                Overlays::Fade(image, 0, std::max(duration - FADE_IN_DURATION, FADE_OUT_DURATION_MIN), Ease::InQuad))
            .SetTarget(fight)
            .OnComplete(TweenHelper::DestroyCallback(image.Object()));
    }
};

// Sets all opponents on fire, and rains stones on the roads.
class SpellFirestorm final : public ISpell {
    static constexpr float QUAKE_AMPLITUDE = 4, MIN_X = 80, MIN_Y = 320 / 3.0f, RADIUS = 80;
    // The reduction leaves time for the last meteors to fall before the spell is over.
    static constexpr float SPELL_DURATION_REDUCTION = 3, FLIGHT_DURATION = 1.5f;

public:
    // The burning starts at once for all units of the side. The meteors are an addition that hurts
    // only those near the impact.
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2&) const override {
        const SpellType& spell = *card.GetSpellType();
        const Allegiance side = AllegianceHelper::DefenderOrEnemy(caster);
        fight.QuakeController().Shake(spell.duration, QUAKE_AMPLITUDE);
        for (UnitModel* unit : UnitsOf(fight, side)) {
            unit->DotHurt(spell.intervalDamage, {}, HurtType::MELEE, 1, {.card = &card});
        }
        Audio().PlaySfx(SFX::THUNDER1);

        const auto attacks = static_cast<float>(spell.attacks);
        // A duration of 10 and 14 attacks give a step of 7 / 14 = 0.5 seconds. Spells shorter than
        // the reduction launch all meteors at once. With no attacks the loop doesn't run and the
        // step isn't used.
        const float step = std::max(spell.duration - SPELL_DURATION_REDUCTION, 0.0f) / attacks;
        for (float i = 0; i < attacks; ++i) {
            // The impact is scattered by up to 0.4 * 80 = 32 around the point on the path, so it
            // can lie beside the road.
            const Vec2 ground = FindGroundPosition(fight, i / attacks) + fight.Random().InUnitCircle() * 0.4f * RADIUS;
            // The random part is at most a third of a step, so the meteors keep their order. In
            // the example above the last one starts by 6.67 seconds and lands by 8.17.
            const float delay = (i + fight.Random().Float() / 3) * step;
            Later(fight, delay, [&fight, &card, side, ground] { LaunchMeteor(fight, card, side, ground); });
        }
    }
    SpellPreview Preview(const Card&) const override { return FigureOf("proj"); }

private:
    // Shared by the preview and the falling meteor, so that both show the same figure.
    static SpellPreview FigureOf(const char* animation) {
        return {.animationName = animation,
                .scmlPath = "spell/sp_armageddon.scml",
                .entityName = "lavastorm",
                .glows = true};
    }
    // Returns the point of a path that is nearest to a random one. The storm begins at the bottom of the field.
    static Vec2 FindGroundPosition(FightController& fight, float progress) {
        // Keeps the random point away from the edges. On a field of 960 by 640 the inner area is
        // 800 wide, and a random value of 0.25 gives x = 0.25 * 800 + 80 = 280. The height comes
        // from the progress alone.
        const Vec2 inner = fight.LevelController().battlefield - 2.0f * Vec2(MIN_X, MIN_Y);
        const Vec2 point = Vec2(fight.Random().Float(), progress) * inner + Vec2(MIN_X, MIN_Y);
        // Stays the result when the level has no paths.
        Vec2 nearest = point;
        float leastDistance = std::numeric_limits<float>::max();
        for (const auto& path : fight.Level().Paths()) {
            const Vec2 onPath = path->GetNearestVector(point).point;
            const float distance = glm::distance(onPath, point);
            // When two paths are equally near, the earlier one is kept.
            if (distance >= leastDistance) continue;
            leastDistance = distance;
            nearest = onPath;
        }
        return nearest;
    }
    static void LaunchMeteor(FightController& fight, const Card& card, Allegiance side, const Vec2& ground) {
        SpellFigure& meteor = SpellFigure::Spawn(fight, FigureOf("proj"), ground);
        // The size is only for show. The radius of the damage is the same for small and large
        // meteors.
        meteor.Object().SetLocalScale(Engine::Vec3(Engine::Chance::Range(0.5f, 1.0f)));
        // Starts one field height straight above the impact, so it comes from outside the field
        // for a point inside it.
        meteor.Object().SetLocalPosition({ground + Vec2(0, fight.LevelController().battlefield.y), 0});
        meteor.Play({}, "proj");
        Engine::MoveLocalTo(meteor.Object(), Engine::Vec3(ground, 0), FLIGHT_DURATION).SetEase(Ease::InSine);
        // The units are looked up on impact, not at launch, so those who walked away in the 1.5
        // seconds are spared. The figure must still exist then, as it is removed only by this
        // callback.
        Later(fight, FLIGHT_DURATION, [&fight, &card, side, ground, &meteor] {
            Audio().PlaySfxRandomFrequency(SFXUtils::GetRandomExplosionSfx(), 0.15f);
            ForEachUnitAround(fight, side, ground, RADIUS, [&](UnitModel& unit) {
                unit.Hurt(card.GetSpellType()->damage, {}, HurtType::SCORCH, 1, {.card = &card});
            });
            meteor.PlayAndRemove("impact");
        });
    }
};

// Makes opponents small and weak.
class SpellMinimize final : public ISpell {
public:
    // Shrinking and weakness get the same duration, so that they end together.
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const SpellType& spell = *card.GetSpellType();
        fight.EffectPlayer().PlayEffect("artillary_target", position);
        Audio().PlaySfx(SFX::TELEPORT_HIT);
        ForEachUnitAround(
            fight, AllegianceHelper::DefenderOrEnemy(caster), position, spell.radius, [&](UnitModel& unit) {
                // Skips only this unit, as it returns from the callback and not from Cast.
                if (unit.Type().IsImmune(ImmunityType::MINIMIZE)) return;
                fight.EffectPlayer().PlayEffect(unit, "teleport");
                unit.Minimize(spell.duration);
                Resistance weakness;
                for (const DamageType type : Engine::Enum::Values<DamageType>()) {
                    // The weakness is a negative resistance in proportion to the damage that still
                    // gets through. A resistance of 0.4 and a modDamageTaken of 0.5 give -0.6 *
                    // 0.5 = -0.3. A resistance below 0 counts as 0, so units that are already weak
                    // get no more than -0.5 here.
                    weakness[type] = -(1 - std::max(unit.Type().resist[type], 0.0f)) * spell.modDamageTaken;
                }
                fight.ModsController().AddModResist(unit, weakness, spell.duration);
            });
    }
    SpellPreview Preview(const Card&) const override {
        return {.effectName = "artillary_target", .animationName = "hold", .scale = 0.5f};
    }
};

// Adds its mana with a short delay, so that the egg is seen first. The amount is read from the
// card when the delay is over.
class SpellManaEgg final : public ISpell {
    static constexpr float ADD_MANA_DELAY = 0.6f;

public:
    void Cast(FightController& fight, const Card& card, Allegiance, const Vec2& position) const override {
        fight.EffectPlayer().PlayEffect("mana_egg", position);
        Later(fight, ADD_MANA_DELAY,
              [&fight, &card] { fight.ManaController().AddMana(card.GetSpellType()->mana, &card); });
    }
    SpellPreview Preview(const Card&) const override { return {"mana_egg"}; }
};

// Card data refers to the spells by these names, so changing one here breaks the cards that use
// it.
const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellFreezeAll>("froststorm");
    spells.RegisterType<SpellFirestorm>("firestorm");
    spells.RegisterType<SpellMinimize>("minimize");
    spells.RegisterType<SpellManaEgg>("manaegg");
});

}  // namespace

}  // namespace Qarn
