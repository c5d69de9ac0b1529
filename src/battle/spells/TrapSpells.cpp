/*
 * Turns a card into a trap: Cast builds a TrapSetup from the card's spell type and hands it to the
 * fight's traps controller. Most of a trap's behaviour is plain data that TrapModel acts on, such
 * as whom it finds, its charges, damage and stun. The spring and cast callbacks add what data
 * can't express, and they read the card's numbers again through SpellOf. Exploding traps carry
 * their damage in a slug instead, which TrapModel sets off where the trap lies.
 */
#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/LightningController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/spells/PlacedSpells.h"
#include "battle/units/UnitModsController.h"
#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "framework/FactoryPart.h"
#include "shell/Game.h"

// Spells that lay a trap: a function for each kind says what it does.
namespace Qarn {

using Engine::Vec2;

namespace {

template <TrapSetup (*SetupFor)(const SpellType&)>
class TrapSpell : public ISpell {
public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        fight.TrapsController().Add(fight, card, caster, position, SetupFor(*card.GetSpellType()));
    }
    // Runs the whole setup function with a default SpellType and keeps only the figure. A setup
    // function must therefore work without a card, and anything that needs a fight belongs in a
    // callback.
    SpellPreview Preview(const Card&) const override { return SetupFor(SpellType()).figure; }
};

// The figure "spell/NAME.scml", and the animation that menus show.
SpellPreview FigureOf(const std::string& name, const char* animation = "idle", const std::string& entity = {}) {
    return {.animationName = animation,
            .scmlPath = "spell/" + name + ".scml",
            .entityName = entity.empty() ? name : entity};
}

// Needs a card that has a spell type, as Cast does.
const SpellType& SpellOf(const TrapModel& trap) { return *trap.SourceCard().GetSpellType(); }

// --- Traps that catch an enemy

// The jaws jump onto their victim.
void CatchVictim(TrapModel& trap, UnitModel& victim) {
    // Only the figure moves. The trap's own position, from which its reach is measured, stays
    // where it was laid.
    trap.Figure().MoveTo(victim.LevelPosition() - Vec2(0, 1), trap.Fight().Level().UnitZ());
}

// With the default single charge, the trap has done its work after one victim. The stun and
// activeDuration are both 1 second, so the jaws stay about as long as they hold it. Until then it
// looks for a victim four times a second, and it doesn't find those who fly.
TrapSetup Jaws(const char* figure, TrapTargeting targeting, const SpellType& spell) {
    return {.figure = FigureOf(figure),
            .spawnAnimation = "placing",
            .springAnimation = "activate",
            .activeAnimation = "trapped",
            .despawnAnimation = "break",
            .spawnEffectName = "beartrap_summon",
            .springEffectName = "beartrap",
            .targeting = targeting,
            .radius = spell.radius,
            .lifetime = spell.duration,
            .reloadBase = 0.25f,
            .activeDuration = 1,
            .damage = spell.damage,
            .hurt = HurtType::RANGED,
            .stun = 1,
            .spring = CatchVictim};
}
TrapSetup BearTrap(const SpellType& spell) { return Jaws("beartrap", TrapTargeting::NEAREST, spell); }
TrapSetup HungryTeeth(const SpellType& spell) { return Jaws("hungryteeth", TrapTargeting::MOST_HITPOINTS, spell); }

// --- Traps that explode

TrapSetup BigBomb(const SpellType& spell) {
    const std::shared_ptr<SlugType> slug = CopySlug("bigbomb.slug");  // flies for as long as the fuse burns
    // The damage goes into the slug and not into the setup's own damage. If it were in both, the
    // victim would be hurt by the explosion and once more by Spring.
    slug->damage = spell.damage;
    return {.figure = FigureOf("bigbomb", "fuse"),
            .spawnAnimation = "drop",
            .springAnimation = "fuse",
            .activeAnimation = "explode",
            .radius = spell.radius,
            .lifetime = spell.duration,
            .explodes = true,
            .slug = slug};
}

TrapSetup Mine(const char* figure, const char* slugName, const char* springAnimation, const SpellType& spell) {
    const std::shared_ptr<SlugType> slug = CopySlug(slugName);
    // Takes intervalDamage from the card, where BigBomb takes damage. The setup's own damage stays
    // empty here too, so the slug does all the harm.
    slug->intervalDamage = spell.intervalDamage;
    return {.figure = FigureOf(figure, springAnimation),
            .spawnAnimation = "spawn",
            .springAnimation = springAnimation,
            .springEffectName = "spider_mine_triggered",
            .radius = spell.radius,
            .lifetime = spell.duration,
            .explodes = true,
            .slug = slug,
            .launchDelay = 0.5f};
}
TrapSetup PumpkinBomb(const SpellType& spell) { return Mine("pumpkin_bomb", "pumpkinbomb.slug", "explosion", spell); }
TrapSetup SpiderMine(const SpellType& spell) { return Mine("poisonmine", "spidermine.slug", "detonate", spell); }

// --- Traps for all who pass

void SlowAll(TrapModel& trap, UnitModel&) {
    // Two steps longer than the time between two pulses, or its victims would walk in jerks.
    constexpr float SLOW_DURATION = 1 / 3.0f + 2 / 60.0f;
    // The victim that set off the pulse is ignored, because it only shows that someone is there.
    // The slowdown goes to all opponents in the radius, without the checks that GetTarget makes.
    trap.ForEachUnitInRange([&](UnitModel& unit) {
        trap.Fight().ModsController().AddModSpeed(unit, SpellOf(trap).modSpeed, SLOW_DURATION);
    });
}

// Pulses three times a second for as long as somebody is in reach. Each pulse takes a charge, but
// at that rate ENDLESS would last for over twenty years, so only the lifetime ends it. With no
// activeDuration, a pulse leaves that lifetime as it is.
TrapSetup GlyphSlow(const SpellType& spell) {
    SpellPreview figure = FigureOf("glyph_of_torpor", "idle", "sp_slowglyph");
    figure.scale = 0.5f;
    return {.figure = figure,
            .spawnAnimation = "cast",
            .despawnAnimation = "fade",
            .layer = -1,
            .spawnEffectName = "glyph_cast",
            .targeting = TrapTargeting::ANY,
            .radius = spell.radius,
            .findsFlyers = true,
            .lifetime = spell.duration,
            .charges = TrapSetup::ENDLESS,
            .reloadBase = 1 / 3.0f,
            .spring = SlowAll};
}

void SendBack(TrapModel& trap, UnitModel& victim) {
    Audio().PlaySfx(SFX::TELEPORT_HIT);
    // An effect on the victim would go with it.
    trap.Fight().EffectPlayer().PlayEffect("teleport", victim.LevelPosition() + victim.Type().center);
    victim.TeleportBack(SpellOf(trap).distance);
    // This one is played on the victim, so that it shows where the unit lands, while the one
    // before stays where it left.
    trap.Fight().EffectPlayer().PlayEffect(victim, "teleport");
}

// Has no damage or stun: SendBack is all it does to a victim. It takes the unit with the lowest
// Dist, and the card sets how many it can send back and how long it waits in between.
TrapSetup GuardianOfTime(const SpellType& spell) {
    return {.figure = FigureOf("guardianoftime", "loop", "shrineoftime"),
            .spawnAnimation = "spawn",
            .idleAnimation = "loop",
            .springAnimation = "activate",
            .activeAnimation = "loop",
            .despawnAnimation = "deactivate",
            .spawnEffectName = "guardian_of_time_appear",
            .targeting = TrapTargeting::END_OF_PATH,
            .radius = spell.radius,
            .findsFlyers = true,
            .lifetime = spell.duration,
            .charges = spell.attacks,
            .reloadBase = spell.attackIntervalBase,
            .reloadRandom = spell.attackIntervalRandom,
            .spring = SendBack};
}

// --- Traps with lightning

void DrawBolt(TrapModel& trap, const UnitModel& victim, const Vec2& offset, float width, float linger) {
    PlayThunder();
    // Starts at the figure, not at the trap's position, so the picture's offset counts. For the
    // thunderstorm that is 200 - 25 = 175 above the place where it was cast.
    const Vec2 start = Vec2(trap.Figure().Object().LocalPosition()) + offset;
    trap.Fight().LightningController().GetLightningBolt().Init(
        {.start = start, .end = victim.LevelPosition() + victim.Type().center, .width = width, .linger = linger});
}

// What both lightning traps share. It has no figure, spawn or spring animation, so a caller must
// fill these in. TrapModel deals the damage, and the callers' spring callbacks only draw the bolt.
TrapSetup Thunder(const SpellType& spell) {
    return {.activeAnimation = "idle",
            .despawnAnimation = "fade",
            .targeting = TrapTargeting::END_OF_PATH,
            .radius = spell.radius,
            .findsFlyers = true,
            .findsInvisible = false,
            .lifetime = spell.duration,
            .charges = spell.attacks,
            .reloadBase = spell.attackIntervalBase,
            .reloadRandom = spell.attackIntervalRandom,
            .damage = spell.damage,
            .hurt = HurtType::ZAP};
}

TrapSetup Thunderstorm(const SpellType& spell) {
    TrapSetup setup = Thunder(spell);
    setup.figure = FigureOf("thunderstorm", "idle", "thundestorm");
    setup.figure.offset = {0, 100};
    setup.spawnAnimation = "form";
    setup.springAnimation = "strike";
    // Lifts only the picture. Victims are still sought around the place where the spell was cast.
    setup.pictureOffset = {0, 200};
    setup.layer = 2;
    setup.spawnEffectName = "summon_clouds";
    setup.spring = [](TrapModel& trap, UnitModel& victim) { DrawBolt(trap, victim, {0, -25}, 16, 0); };
    return setup;
}

// It strikes all around when it comes down.
void Smash(TrapModel& trap) {
    // The strike and the quake both wait for HIT_DELAY, so they fall together. Change it along
    // with the animation of the drop.
    constexpr float HIT_DELAY = 0.635f, QUAKE_DURATION = 1, QUAKE_AMPLITUDE = 4;
    const std::shared_ptr<SlugType> slug = CopySlug("zibblesmash.slug");
    // The blow of the landing uses the card's intervalDamage; its damage is for the bolts that
    // follow.
    slug->damage = SpellOf(trap).intervalDamage;
    slug->blast = 100;
    Strike(trap.Fight(), trap.SourceCard(), trap.TargetAllegiance(), trap.LevelPosition(), slug, HIT_DELAY);
    // Captures the fight and not the trap, because the trap may be gone by the time this runs.
    Later(trap.Fight(), HIT_DELAY,
          [&fight = trap.Fight()] { fight.QuakeController().Shake(QUAKE_DURATION, QUAKE_AMPLITUDE); });
}

TrapSetup ZibbleSmash(const SpellType& spell) {
    TrapSetup setup = Thunder(spell);
    setup.figure = FigureOf("sp_zibblesmash", "strike2");
    setup.spawnAnimation = "smashDrop";
    setup.springAnimation = "strike2";
    // Counts from when the trap is armed, after "smashDrop", whereas the delay in Smash counts
    // from the cast. The first bolt therefore can't come before the blow.
    setup.initialDelay = 0.635f;
    setup.spring = [](TrapModel& trap, UnitModel& victim) { DrawBolt(trap, victim, {0, 85}, 8, 0.35f); };
    setup.cast = Smash;
    return setup;
}

const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<TrapSpell<BearTrap>>("bear_trap");
    spells.RegisterType<TrapSpell<HungryTeeth>>("hungry_teeth");
    spells.RegisterType<TrapSpell<BigBomb>>("bigbomb");
    spells.RegisterType<TrapSpell<PumpkinBomb>>("pumpkinbomb");
    spells.RegisterType<TrapSpell<SpiderMine>>("spider_mine");
    spells.RegisterType<TrapSpell<GlyphSlow>>("glyph_slow");
    spells.RegisterType<TrapSpell<GuardianOfTime>>("guardian_of_time");
    spells.RegisterType<TrapSpell<Thunderstorm>>("thunderstorm");
    spells.RegisterType<TrapSpell<ZibbleSmash>>("zibblesmash");
});

}  // namespace

}  // namespace Qarn
