#include <cmath>
#include <numbers>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/spells/SpellCasting.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "framework/FactoryPart.h"

// Spells that call units for a while.
namespace Qarn {

using Engine::Vec2;

namespace {

constexpr const char* SUMMON_EFFECT_NAME = "summon_troop";

// Units of the bestiary.
constexpr char KnightKey[] = "npc/chivalric_call", GooseKey[] = "npc/lightning_goose", MooseKey[] = "npc/thunder_moose",
               RangedKey[] = "npc/tomte_ranged", MeleeKey[] = "npc/tomte_melee", WarcryKey[] = "npc/warcry";

// Returns a unit of the bestiary with the damage and the health of the spell. None if there is no such unit.
std::shared_ptr<const UnitType> TypeFor(const SpellType& spell, const char* key) {
    const UnitType* original = UnitType::GetBestiaryUnitType(key);
    if (!original) return nullptr;
    auto type = std::make_shared<UnitType>(*original);
    type->AddDamage(spell.damage, UnitActionType::MELEE_ATTACK);
    type->AddDamage(spell.damage, UnitActionType::RANGED_ATTACK);
    type->health = type->spawnHealth = static_cast<float>(spell.health);
    return type;
}

// Returns the point of a summoned unit on an ellipse around the position.
Vec2 PointAround(const Vec2& position, float angle) {
    return position + Vec2(std::cos(angle) * 30, std::sin(angle) * 25);
}

// Calls the unit to the nearest point where it can stand, if there is one.
void Summon(FightController& fight, const Card& card, Allegiance side, const std::shared_ptr<const UnitType>& type,
            Vec2 point) {
    if (!type || !fight.Level().CollisionMap().MakeValid(point)) return;
    UnitsController& units = fight.UnitsController();
    units.KeepType(type);
    const float time = card.GetSpellType()->duration;
    if (side == Allegiance::DEFENDER) {
        units.CreateDefender(*type, point, time, 0, &card);
    } else if (side == Allegiance::ENEMY) {
        units.CreateEnemy(*type, point, time, 0, true);
    }
}

// Menus show the unit of the key.
template <const char* Key>
class SummonSpell : public ISpell {
public:
    SpellPreview Preview(const Card&) const override {
        const UnitType* type = UnitType::GetBestiaryUnitType(Key);
        if (!type) return {};
        return {.animationName = "idle", .scmlPath = type->scmlPath, .entityName = type->spriteAnimEntityName};
    }
    std::shared_ptr<const UnitType> CreateSummonUnitType(const SpellType& spell) const override {
        return TypeFor(spell, Key);
    }
};

// One or several units of the same kind, around the point.
template <const char* Key, int Count>
class SpellCircle final : public SummonSpell<Key> {
public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const auto type = TypeFor(*card.GetSpellType(), Key);
        const float start = fight.Random().Float() * std::numbers::pi_v<float>;
        for (int i = 0; i < Count; ++i) {
            const float angle = start + 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Count;
            Summon(fight, card, caster, type, PointAround(position, angle));
        }
        fight.EffectPlayer().PlayEffect(SUMMON_EFFECT_NAME, position);
    }
};

// Two archers and two swordsmen, who come one after the other. They always defend.
class SpellElvenRangers final : public SummonSpell<RangedKey> {
public:
    void Cast(FightController& fight, const Card& card, Allegiance, const Vec2& position) const override {
        const auto ranged = TypeFor(*card.GetSpellType(), RangedKey);
        const auto melee = TypeFor(*card.GetSpellType(), MeleeKey);
        float angle = fight.Random().Float() * std::numbers::pi_v<float>;
        for (const int i : {3, 2, 1, 0}) {
            const float delay = static_cast<float>(i) * 0.5f + fight.Random().Float() * 0.25f;
            Later(fight, delay, [&fight, &card, type = i % 2 ? ranged : melee, point = PointAround(position, angle)] {
                Summon(fight, card, Allegiance::DEFENDER, type, point);
            });
            angle += std::numbers::pi_v<float> / 2;
        }
        fight.EffectPlayer().PlayEffect(SUMMON_EFFECT_NAME, position);
    }
};

// A band in a fixed formation. They always defend.
class SpellWarcry final : public SummonSpell<WarcryKey> {
public:
    void Cast(FightController& fight, const Card& card, Allegiance, const Vec2& position) const override {
        const auto type = TypeFor(*card.GetSpellType(), WarcryKey);
        for (const Vec2& offset :
             {Vec2(60, -20), Vec2(60, 20), Vec2(0, -40), Vec2(0, 0), Vec2(0, 40), Vec2(-60, -20), Vec2(-60, 20)}) {
            Summon(fight, card, Allegiance::DEFENDER, type, position + offset);
        }
        fight.EffectPlayer().PlayEffect(SUMMON_EFFECT_NAME, position);
    }
};

const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellCircle<KnightKey, 3>>("chivalric_call");
    spells.RegisterType<SpellCircle<GooseKey, 1>>("lightning_goose");
    spells.RegisterType<SpellCircle<MooseKey, 1>>("thunder_moose");
    spells.RegisterType<SpellElvenRangers>("elvenrangers");
    spells.RegisterType<SpellWarcry>("warcry");
});

}  // namespace

}  // namespace Qarn
