#pragma once

#include "combat/DamageType.h"
#include "combat/NumberTable.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/Random.h"

namespace Qarn {

inline constexpr std::size_t DamageTypeCount = 4;

struct DamageTable : NumberTable<DamageTable, DamageType, DamageTypeCount> {};

// Which share of each type of damage is kept off: 0.25 is a quarter, 1 or more is all of it, and below 0 the damage
// grows. It also says how much resistance a hit ignores, its "pierce".
struct Resistance : NumberTable<Resistance, DamageType, DamageTypeCount> {
    static constexpr const char* RESIST_KEY = "resist";

    Resistance() = default;
    // "resist 0 50 2 25": percent for types of damage, which add up. Rows with other keywords may read the same.
    explicit Resistance(RowParams row, std::string_view keyword = RESIST_KEY);

    // The larger of the two for each type.
    friend Resistance operator|(const Resistance& a, const Resistance& b);
};

// What a hit does: for each type a fixed part, and up to how much chance adds. Damage over time also has the seconds
// over which it is spread.
struct Damage {
    static constexpr const char* DAMAGE_KEY = "damage";
    static constexpr const char* IDAMAGE_KEY = "idamage";
    static constexpr const char* SUMMON_DAMAGE_KEY = "summon_damage";

    DamageTable base, random;
    float interval = 0;

    Damage() = default;
    Damage(DamageType type, float base, float random, float interval = 0);
    // "damage 0 40 10 1 5 0": type, base and random part, as often as there are types; those of one type add up.
    // "idamage 4 1 10 5" has the interval first.
    explicit Damage(RowParams row);

    // The points that a hit takes from its target, 0 at least. Pierce lowers resistance, but not below 0. Luck draws
    // the random parts toward their largest values, bad luck (below 0) toward none.
    static float CalculateDamage(const Damage& damage, const Resistance& pierce, const Resistance& resistance,
                                 float luck, Engine::Random& random);
    static float CalculateMinDamage(const Damage& damage) { return damage.base.Sum(); }
    static float CalculateMaxDamage(const Damage& damage) { return damage.base.Sum() + damage.random.Sum(); }
    static float CalculateAvgDamage(const Damage& damage) {
        return (CalculateMinDamage(damage) + CalculateMaxDamage(damage)) / 2;
    }
    // Whether it hurts nobody, whatever its interval.
    static bool IsDamageNone(const Damage& damage) { return damage.base.IsZero() && damage.random.IsZero(); }
    // Anything from none of the base damage to all of it.
    static Damage CreateRandomOnlyDamage(const Damage& damage);

    // The type that does most on average.
    DamageType GetDamageType() const;

    // The sum lasts as long as the longer of the two.
    friend Damage operator+(const Damage& a, const Damage& b);
    friend Damage operator-(const Damage& a, const Damage& b);
    friend Damage operator*(const Damage& damage, float factor);
    friend Damage operator*(float factor, const Damage& damage) { return damage * factor; }
    friend Damage operator/(const Damage& damage, float divider);
    friend Damage LerpUnclamped(const Damage& a, const Damage& b, float t) { return a * (1 - t) + b * t; }
    friend bool operator==(const Damage&, const Damage&) = default;
};

// A type of damage by its number. Numbers go round: 5 is MAGIC, like 1.
DamageType ReadDamageType(RowReader& row);
// "0 40 10": sets base and random part of one type, and keeps the others.
void ReadOneType(RowReader& row, Damage& damage);
// "0 4 40 10": the same with the interval behind the type.
void ReadOneTypeWithInterval(RowReader& row, Damage& damage);
// "2 0.25": sets the fraction of one type, and keeps the others.
void ReadOneType(RowReader& row, Resistance& resistance);

inline void ReadValue(RowReader& row, Damage& damage) { damage = Damage(row.Row()); }

}  // namespace Qarn
