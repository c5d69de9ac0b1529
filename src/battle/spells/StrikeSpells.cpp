/*
 * Each damaging spell here fills in a copy of a projectile type, launches it with Strike and plays
 * effects beside it. The projectile does the harm, while the effects only show it, so their delays
 * have to agree. The spells hold no state: delayed effects carry copies of the position and a
 * reference to the fight. The freezing spell sets up its projectile itself, and two further keys
 * lead to a spell with an empty Cast.
 */
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/spells/SpellCasting.h"
#include "cards/Card.h"
#include "framework/FactoryPart.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/SpriteNode.h"
#include "shell/utils/RandomUtils.h"
#include "shell/utils/TweenHelper.h"

// Spells that strike a point from above. Each is a projectile that is launched and lands at the same point.
namespace Qarn {

using Engine::Vec2;

namespace {

// Made anew for each cast, so the numbers of one card do not leak into another. It is handed out
// as const because several projectiles of a cast may share it.
std::shared_ptr<const SlugType> DamagingSlug(const char* name, const SpellType& spell) {
    const std::shared_ptr<SlugType> slug = CopySlug(name);
    slug->damage = spell.damage;
    slug->blast = spell.radius;
    return slug;
}

// Shells that fall one after the other.
class SpellArtillery final : public ISpell {
    // A shell needs HIT_DELAY from its effect to its impact, and ATTACK_DELAY lies between two
    // shells.
    static constexpr float HIT_DELAY = 1.5f, ATTACK_DELAY = 3;

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const SpellType& spell = *card.GetSpellType();
        const std::shared_ptr<const SlugType> slug = DamagingSlug("artillery.slug", spell);
        const auto attacks = static_cast<float>(spell.attacks);
        // The target mark stays for the whole salvo: three attacks keep it for 9 seconds.
        fight.EffectPlayer().PlayEffect("artillary_target", position, RandomUtils::RandomBool(),
                                        attacks * ATTACK_DELAY);
        // With three attacks the effects start at 0, 3 and 6 seconds, and the shells land at 1.5,
        // 4.5 and 7.5.
        for (float i = 0; i < attacks; ++i) {
            Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position, slug,
                   i * ATTACK_DELAY + HIT_DELAY);
            Later(fight, i * ATTACK_DELAY, [&fight, position] {
                // Each effect draws its own random flag, so crater and shell can differ in it.
                for (const char* effect : {"artillery_crater", "artillery_strike"}) {
                    fight.EffectPlayer().PlayEffect(effect, position, RandomUtils::RandomBool());
                }
            });
        }
    }
    SpellPreview Preview(const Card&) const override { return {"artillery_strike"}; }
};

// Many blades within a second.
class SpellBladestorm final : public ISpell {
    static constexpr float LAUNCH_SLUG_START_BASE_DELAY = 0.5f, LAUNCH_SLUG_RANDOM_DELAY_MULT = 0.05f;

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const SpellType& spell = *card.GetSpellType();
        const std::shared_ptr<const SlugType> slug = DamagingSlug("bladestorm.slug", spell);
        fight.EffectPlayer().PlayEffect("blade_storm", position);
        for (std::int32_t i = 0; i < spell.attacks; ++i) {
            // Spreads the blades evenly over one second, each with a small random lag. Ten attacks
            // start from 0.5, 0.6 and so on up to 1.4, plus less than 0.05 or so each. The
            // division is never reached with zero attacks, as the loop does not run then.
            const float delay = LAUNCH_SLUG_START_BASE_DELAY + static_cast<float>(i) / spell.attacks +
                                fight.Random().Float() * LAUNCH_SLUG_RANDOM_DELAY_MULT;
            Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position, slug, delay);
        }
    }
    SpellPreview Preview(const Card&) const override { return {"blade_storm"}; }
};

// A large stone, which leaves a crater for a while.
class SpellMeteorStrike final : public ISpell {
    // HIT_DELAY times the projectile as well as the smoke and the crater, so it must match the
    // moment at which the effect touches the ground.
    static constexpr float HIT_DELAY = 1.023f, CRATER_FADEOUT_DELAY = 7, CRATER_FADEOUT_DURATION = 2;

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position,
               DamagingSlug("meteor.slug", *card.GetSpellType()), HIT_DELAY);
        fight.EffectPlayer().PlayEffect("meteor_strike", position, RandomUtils::RandomBool());
        // Smoke and crater wait for the impact, whereas the effect of the falling stone starts at
        // once.
        Later(fight, HIT_DELAY, [&fight, position] {
            fight.EffectPlayer().PlayEffect("meteor_smoke", position);
            // The sprite may be missing; the meteor then leaves no crater but still does its
            // damage.
            if (SpriteNode* crater = fight.SpawnSpriteNode("smt_crater")) ShowCrater(fight, *crater, position);
        });
    }
    SpellPreview Preview(const Card&) const override { return {"meteor_strike"}; }

private:
    static void ShowCrater(FightController& fight, SpriteNode& crater, const Vec2& position) {
        fight.LevelController().AttachRemains(crater);
        crater.Object().SetLocalPosition(Engine::Vec3(position, 0));
        // The crater stays unchanged for 7 seconds and fades for 2, so its object is destroyed 9
        // seconds after the impact.
        TweenHelper::FadeOut(crater.Renderer(), CRATER_FADEOUT_DELAY, CRATER_FADEOUT_DURATION)
            .SetTarget(fight)
            .OnComplete(TweenHelper::DestroyCallback(crater.Object()));
    }
};

// A fist that shakes the ground.
class SpellSkyFist final : public ISpell {
    // The impact and the shaking of the ground share HIT_DELAY and have to be changed together.
    static constexpr float HIT_DELAY = 0.348f, QUAKE_DURATION = 1, QUAKE_AMPLITUDE = 4;
    // Moves only the picture; the projectile still lands at the exact position of the cast.
    static constexpr Vec2 CAST_EFFECT_LEVEL_POSITION_OFFSET{0, 16};

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position,
               DamagingSlug("skyfist.slug", *card.GetSpellType()), HIT_DELAY);
        fight.EffectPlayer().PlayEffect("godsfist", position + CAST_EFFECT_LEVEL_POSITION_OFFSET,
                                        RandomUtils::RandomBool());
        Later(fight, HIT_DELAY, [&fight] { fight.QuakeController().Shake(QUAKE_DURATION, QUAKE_AMPLITUDE); });
    }
    SpellPreview Preview(const Card&) const override { return {"godsfist"}; }
};

// Ice that holds all units within the radius.
class SpellFreeze final : public ISpell {
    static constexpr float LAUNCH_SLUG_DELAY = 0.5f;

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const SpellType& spell = *card.GetSpellType();
        // Not made by DamagingSlug, so the direct damage stays that of the projectile type, and
        // the spell adds only its radius, interval damage and duration.
        const std::shared_ptr<SlugType> slug = CopySlug("freeze.slug");
        slug->blast = spell.radius;
        slug->intervalDamage = spell.intervalDamage;
        slug->hasFreezeModifier = slug->hasUnitHitEffectResistFreezeDuration = true;
        // The hold and the effect shown on a unit get the same duration, so that they last equally
        // long.
        slug->modDuration = slug->effectHitUnitDuration = spell.duration;
        Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position, slug, LAUNCH_SLUG_DELAY);
        fight.EffectPlayer().PlayEffect("freeze_field", position, false, spell.duration);
    }
    SpellPreview Preview(const Card&) const override { return {.effectName = "freeze_field", .scale = 0.4f}; }
};

// Signals that do nothing in a battle.
class SilentSpell final : public ISpell {
public:
    void Cast(FightController&, const Card&, Allegiance, const Vec2&) const override {}
};

// The last two keys share one class, so that these cards can be cast like others without any
// effect on the fight.
const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellArtillery>("artillery");
    spells.RegisterType<SpellBladestorm>("bladestorm");
    spells.RegisterType<SpellMeteorStrike>("meteor_strike");
    spells.RegisterType<SpellSkyFist>("skyfist");
    spells.RegisterType<SpellFreeze>("freeze");
    spells.RegisterType<SilentSpell>("rally");
    spells.RegisterType<SilentSpell>("flare");
});

}  // namespace

}  // namespace Qarn
