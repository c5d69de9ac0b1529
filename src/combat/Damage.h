#pragma once

#include "combat/DamageType.h"
#include "combat/NumberTable.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Random.h"

namespace Qarn {

inline constexpr std::size_t DamageTypeCount = 4;

struct DamageTable : NumberTable<DamageTable, DamageType, DamageTypeCount> {};

// The share of each type of damage that a unit doesn't take: 0.25 is a quarter, 1 or more is all of it. A negative
// resistance raises the damage. A hit's "pierce", the resistance that it ignores, has the same type.
struct Resistance : NumberTable<Resistance, DamageType, DamageTypeCount> {
    static constexpr const char* RESIST_KEY = "resist";

    Resistance() = default;
    // Reads a row such as "resist 0 50 2 25": pairs of a damage type and a percentage. Pairs with the same type add up.
    explicit Resistance(RowParams row, std::string_view keyword = RESIST_KEY);

    // Adds a card's bonus for duplicates, such as "pierce_1", which is a percentage. Returns false for bonuses of other
    // stats.
    bool TryAddPierceBonus(std::string_view stat, float percent);

    // Returns the larger value of each type.
    friend Resistance operator|(const Resistance& a, const Resistance& b);
};

// The damage of a hit. Each type has a fixed part, `base`, and a part `random`, of which chance adds between nothing
// and all. Damage over time also has an interval: the seconds over which it is spread.
struct Damage {
    static constexpr const char* DAMAGE_KEY = "damage";
    static constexpr const char* IDAMAGE_KEY = "idamage";
    static constexpr const char* SUMMON_DAMAGE_KEY = "summon_damage";

    DamageTable base, random;
    float interval = 0;

    Damage() = default;
    Damage(DamageType type, float base, float random, float interval = 0);
    // Reads a row such as "damage 0 40 10 1 5 0": type, base and random part for each type of damage.
    // "idamage 4 1 10 5" begins with the interval.
    explicit Damage(RowParams row);

    // Returns the health that a hit takes from its target, at least 0. Pierce lowers resistance, but not below 0.
    // Positive luck makes the random parts larger, negative luck makes them smaller.
    static float CalculateDamage(const Damage& damage, const Resistance& pierce, const Resistance& resistance,
                                 float luck, Engine::Random& random);
    static float CalculateMinDamage(const Damage& damage) { return damage.base.Sum(); }
    static float CalculateMaxDamage(const Damage& damage) { return damage.base.Sum() + damage.random.Sum(); }
    static float CalculateAvgDamage(const Damage& damage) {
        return (CalculateMinDamage(damage) + CalculateMaxDamage(damage)) / 2;
    }
    // Returns whether all base and random parts are 0.
    static bool IsDamageNone(const Damage& damage) { return damage.base.IsZero() && damage.random.IsZero(); }
    // Returns damage whose random parts are the base parts of the given damage.
    static Damage CreateRandomOnlyDamage(const Damage& damage);

    // Returns the type with the most damage on average.
    DamageType GetDamageType() const;

    // The sum has the longer interval of the two.
    friend Damage operator+(const Damage& a, const Damage& b);
    friend Damage operator-(const Damage& a, const Damage& b);
    friend Damage operator*(const Damage& damage, float factor);
    friend Damage operator*(float factor, const Damage& damage) { return damage * factor; }
    friend Damage operator/(const Damage& damage, float divider);
    friend Damage LerpUnclamped(const Damage& a, const Damage& b, float t) { return a * (1 - t) + b * t; }
    friend bool operator==(const Damage&, const Damage&) = default;
};

// Reads the number of a damage type. Numbers wrap around: 5 is MAGIC, like 1.
DamageType ReadDamageType(RowReader& row);
// Reads "0 40 10", which sets the base and random part of one type. The other types keep their values.
void ReadOneType(RowReader& row, Damage& damage);
// Reads "0 4 40 10", which also has an interval, behind the type.
void ReadOneTypeWithInterval(RowReader& row, Damage& damage);
// Logs an error and removes the damage if it has no interval over which it could be spread.
void CheckInterval(Damage& damage);
// Reads "2 0.25", which sets the resistance to one type.
void ReadOneType(RowReader& row, Resistance& resistance);
// Reads "2 25", which sets the same resistance as a percentage.
void ReadOneTypeInPercent(RowReader& row, Resistance& resistance);

void ReadValue(RowReader& row, Damage& damage);

}  // namespace Qarn
