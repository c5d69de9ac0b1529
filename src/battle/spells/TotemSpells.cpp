/*
 * Turns a card into a totem: Cast builds a TotemSetup from the card's spell type and hands it to
 * the fight's totems controller, and Preview takes only the looks from the same function. The
 * setup's activate callback then runs at each interval and reads its numbers from the totem's
 * spell. The callbacks keep no state of their own; what must last between pulses, such as the
 * healing that is left, is in the TotemModel.
 */
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/spells/PlacedSpells.h"
#include "battle/units/UnitModsController.h"
#include "cards/Card.h"
#include "engine/base/Numbers.h"
#include "framework/FactoryPart.h"

// Spells that put up a totem: a function for each kind says what it does.
namespace Qarn {

namespace {

template <TotemSetup (*SetupFor)(const SpellType&)>
class TotemSpell : public ISpell {
public:
    void Cast(FightController& fight, const Card& card, Allegiance caster,
              const Engine::Vec2& position) const override {
        fight.TotemsController().Add(fight, card, caster, position, SetupFor(*card.GetSpellType()));
    }
    SpellPreview Preview(const Card&) const override {
        // Menus get the setup of a default SpellType, so a setup function must cope with one, and
        // its look can't depend on the card. The scales multiply: lava gives 0.5 * 0.65 = 0.325.
        const TotemSetup setup = SetupFor(SpellType());
        SpellPreview preview = setup.figure;
        preview.animationName = setup.idleAnimation;
        preview.scale *= setup.scale;
        return preview;
    }
};

// Menus show it smaller, because what lies around it would hide the pedestal.
SpellPreview FigureOf(const std::string& name, bool glows = false) {
    return {.scale = 0.5f, .scmlPath = "spell/" + name + ".scml", .entityName = name, .glows = glows};
}

TotemSetup PoisonCloud(const SpellType& spell) {
    return {.figure = FigureOf("poisoncloud"),
            .spawnAnimation = "cast",
            .idleAnimation = "loop",
            .despawnAnimation = "end",
            .castEffectName = "poison_cast",
            .radius = spell.radius,
            .interval = spell.attackIntervalBase,
            .activate = [](TotemModel& totem) {
                totem.ForEachUnitInRange([&](UnitModel& unit) {
                    unit.DotHurt(totem.Spell().intervalDamage, {}, HurtType::POISON, 1, {.card = &totem.SourceCard()});
                });
            }};
}

// Those who fly don't burn.
TotemSetup LavaFloor(const SpellType& spell) {
    // Shrinks the picture and, through its square root, the radius as well: about 0.81, so a spell
    // radius of 100 reaches about 81. Changing it changes whom the lava burns, not just how it
    // looks.
    constexpr float SCALE = 0.65f;
    return {.figure = FigureOf("sp_lavafloor", true),
            .spawnAnimation = "start",
            .idleAnimation = "loop",
            .despawnAnimation = "end",
            .layer = -1,
            .scale = SCALE,
            .radius = spell.radius * std::sqrt(SCALE),
            .interval = spell.attackIntervalBase,
            .activate = [](TotemModel& totem) {
                totem.ForEachUnitInRange([&](UnitModel& unit) {
                    if (unit.Type().IsImmune(ImmunityType::MELEE)) return;
                    unit.DotHurt(totem.Spell().intervalDamage, {}, HurtType::SCORCH, 1, {.card = &totem.SourceCard()});
                });
            }};
}

// A tenth of its water is shared by all who are wounded.
void HealAll(TotemModel& totem) {
    const auto forEachWounded = [&](auto&& action) {
        totem.ForEachUnitInRange([&](UnitModel& unit) {
            if (unit.CurrentHealth() < unit.Type().health) action(unit);
        });
    };
    std::int32_t wounded = 0;
    // The share depends on how many are wounded, so they are counted before anyone is cured. With
    // nobody wounded, the pulse costs the spring nothing.
    forEachWounded([&](UnitModel&) { ++wounded; });
    if (wounded == 0) return;
    // Both divisions drop the remainder, and the spring pays for all the points. With a healTotal
    // of 250 and 4 wounded, 25 points are spent and each unit gets 6.
    const std::int32_t points = totem.Spell().healTotal / 10;
    const auto share = static_cast<float>(points / wounded);
    forEachWounded([&](UnitModel& unit) {
        unit.Cure(share, &totem.SourceCard());
        totem.Fight().EffectPlayer().PlayEffect(unit, "healspringfx");
    });
    totem.healthLeft -= points;
    // Doesn't remove the totem here, in the middle of its own callback: the next UpdateTick finds
    // the time used up and plays the despawn animation.
    if (totem.healthLeft < 0) totem.lifetimeTimer = 0;
}

TotemSetup HealingSpring(const SpellType& spell) {
    return {.figure = FigureOf("sp_healspring"),
            .spawnAnimation = "loopstart1",
            .idleAnimation = "loop2",
            .despawnAnimation = "loopend3",
            .castEffectName = "booster_totem_aura",
            .helps = true,
            .radius = spell.radius,
            .interval = 1,
            .activate = HealAll};
}

void StrengthenAll(TotemModel& totem) {
    // Longer than the interval of 3 seconds in TotemOfMight, so a unit that stays in range is
    // strengthened without a gap. One that leaves keeps the change for at most 5 seconds after its
    // last pulse.
    constexpr float DURATION = 5;
    const SpellType& spell = totem.Spell();
    UnitModsController& mods = totem.Fight().ModsController();
    totem.ForEachUnitInRange([&](UnitModel& unit) {
        totem.Fight().EffectPlayer().PlayEffect(unit, "mighteffect", DURATION);
        // An empty change would replace a real one.
        if (!Damage::IsDamageNone(spell.damage)) mods.AddModDamage(unit, spell.damage, DURATION);
        if (spell.modSpeed != 0) mods.AddModSpeed(unit, spell.modSpeed, DURATION);
    });
}

TotemSetup TotemOfMight(const SpellType& spell) {
    return {.figure = FigureOf("totemofmight"),
            .spawnAnimation = "cast",
            .idleAnimation = "loop",
            .despawnAnimation = "end",
            .castEffectName = "booster_totem_aura",
            .helps = true,
            .radius = spell.radius,
            .interval = 3,
            .activate = StrengthenAll};
}

// These names are the keys of the spells and needn't match the figures: "totem_of_poison" shows
// "poisoncloud".
const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<TotemSpell<PoisonCloud>>("totem_of_poison");
    spells.RegisterType<TotemSpell<LavaFloor>>("lavafloor");
    spells.RegisterType<TotemSpell<HealingSpring>>("heal_spring");
    spells.RegisterType<TotemSpell<TotemOfMight>>("totem_of_might");
});

}  // namespace

}  // namespace Qarn
