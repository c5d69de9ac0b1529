/*
 * Reads damage and resistances from data rows, combines them, and works out how many points a hit
 * takes. Both keep one value for each damage type; a damage has a fixed base, a random part on
 * top, and an interval if it works over time. Resistances are fractions, so percentages are
 * divided by 100 on reading. The constructors take a whole row and add up its entries, while the
 * functions for one type overwrite just that type.
 */
#include "combat/Damage.h"

#include <algorithm>
#include <cmath>

#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// Calls `add` for each damage type in the row, with a reader at the numbers that follow it. Skips types that don't
// exist.
void ReadTypes(RowReader row, int wordsEach, const char* what, auto add) {
    // The reader is a copy, so the caller's own doesn't move. `add` has to read exactly wordsEach
    // - 1 words, or the next type is read from the wrong place. Words at the end that don't make a
    // full entry are ignored.
    while (row.Left() >= wordsEach) {
        const std::int32_t type = row.Int();
        if (Engine::Enum::Has(static_cast<DamageType>(type))) {
            add(static_cast<DamageType>(type), row);
            continue;
        }
        Logging::LogErrorFormat("Incorrect damage type index when parsing {0}: {1}", what, type);
        // The type itself has been read, so the count starts at 1: for damage, two more words are
        // skipped.
        for (int i = 1; i < wordsEach; ++i) row.Word();
    }
}

// Only logs. The constructors go on reading the row after a wrong keyword.
void CheckKeyword(RowParams row, const char* what, std::initializer_list<std::string_view> keywords) {
    if (row.Has(0) && std::ranges::find(keywords, row[0]) != keywords.end()) return;
    Logging::LogErrorFormat("Not supported key when parsing {0}: {1}", what, row.Has(0) ? row[0] : "");
}

}  // namespace

Resistance::Resistance(RowParams row, std::string_view keyword) {
    CheckKeyword(row, "Resistance", {keyword});
    // A type that comes twice adds up: 25 and 10 percent give 0.35.
    ReadTypes(RowReader(row), 2, "Resistance",
              [&](DamageType type, RowReader& words) { (*this)[type] += words.Float() * 0.01f; });
}

// Returns false for any other stat, and changes nothing then. 15 percent add 0.15 to the type.
bool Resistance::TryAddPierceBonus(std::string_view stat, float percent) {
    static const Engine::OrderedMap<std::string, DamageType> types{
        {"pierce_0", DamageType::PHYSICAL}, {"pierce_1", DamageType::MAGIC}, {"pierce_2", DamageType::POISON}};
    const DamageType* type = types.Find(stat);
    if (type) (*this)[*type] += percent * 0.01f;
    return type;
}

// Takes the larger value for each type instead of adding: 0.3 and 0.2 give 0.3.
Resistance operator|(const Resistance& a, const Resistance& b) {
    Resistance larger = a;
    for (std::size_t i = 0; i < DamageTypeCount; ++i) larger.values[i] = std::max(a.values[i], b.values[i]);
    return larger;
}

Damage::Damage(DamageType type, float base, float random, float interval) : interval(interval) {
    this->base[type] = base;
    this->random[type] = random;
}

Damage::Damage(RowParams row) {
    CheckKeyword(row, "Damage", {DAMAGE_KEY, IDAMAGE_KEY, SUMMON_DAMAGE_KEY});
    RowReader words(row);
    // The interval stands before the first type, so it has to be read before ReadTypes gets its
    // copy of the reader.
    if (row.Has(0) && row[0] == IDAMAGE_KEY) interval = words.Float();
    ReadTypes(words, 3, "Damage", [&](DamageType type, RowReader& numbers) {
        base[type] += numbers.Float();
        random[type] += numbers.Float();
    });
    if (row.Has(0) && row[0] == IDAMAGE_KEY) CheckInterval(*this);
}

float Damage::CalculateDamage(const Damage& damage, const Resistance& pierce, const Resistance& resistance, float luck,
                              Engine::Random& random) {
    // Luck bends the roll without leaving its range. For a roll of 0.25, luck 0 keeps 0.25, luck 1
    // takes the square root, 0.5, and luck -1 the square, 0.0625.
    const float exponent = luck >= 0 ? 1 / (luck + 1) : 1 - luck;
    float sum = 0;
    for (std::size_t type = 0; type < DamageTypeCount; ++type) {
        float resisted = resistance.values[type];
        // Piercing lowers a resistance to 0 at most. A negative resistance stays as it is and
        // raises the damage: -0.5 makes it 1.5 times as large.
        if (resisted > 0 && pierce.values[type] > 0) resisted = std::max(0.0f, resisted - pierce.values[type]);
        // A type that is fully resisted draws no random number either, so the numbers that follow
        // depend on this.
        if (resisted >= 1) continue;
        float points = damage.base.values[type];
        if (const float most = damage.random.values[type]; most > 0) {
            points += most * std::pow(static_cast<float>(random.Fraction()), exponent);
        }
        // With base 10, random 4, a bent roll of 0.5, resistance 0.5 and pierce 0.2, this adds 0.7
        // * 12 = 8.4.
        sum += (1 - resisted) * points;
    }
    // Only the sum is limited, so a type with negative points can lower the others.
    return std::max(sum, 0.0f);
}

// The base becomes the upper limit of a roll: a fixed 10 turns into 0 to 10. The old random part
// and the interval are dropped.
Damage Damage::CreateRandomOnlyDamage(const Damage& damage) {
    Damage randomOnly;
    randomOnly.random = damage.base;
    return randomOnly;
}

// Compares the averages at luck 0, without resistances: base 8 with random 6 counts as 11 and
// beats a plain 10. On a tie the earlier type wins, and without any positive damage it is
// PHYSICAL.
DamageType Damage::GetDamageType() const {
    DamageType largest = DamageType::PHYSICAL;
    float most = 0;
    for (const DamageType type : Engine::Enum::Values<DamageType>()) {
        const float average = base[type] + random[type] * 0.5f;
        if (average <= most) continue;
        most = average;
        largest = type;
    }
    return largest;
}

Damage operator+(const Damage& a, const Damage& b) {
    Damage sum;
    sum.base = a.base + b.base;
    sum.random = a.random + b.random;
    // Intervals aren't added: damage without one takes over that of the other.
    sum.interval = std::max(a.interval, b.interval);
    return sum;
}

Damage operator-(const Damage& a, const Damage& b) {
    Damage difference;
    difference.base = a.base - b.base;
    difference.random = a.random - b.random;
    difference.interval = a.interval - b.interval;
    return difference;
}

Damage operator*(const Damage& damage, float factor) {
    Damage product;
    product.base = damage.base * factor;
    product.random = damage.random * factor;
    product.interval = damage.interval * factor;
    return product;
}

Damage operator/(const Damage& damage, float divider) {
    Damage quotient;
    quotient.base = damage.base / divider;
    quotient.random = damage.random / divider;
    quotient.interval = damage.interval / divider;
    return quotient;
}

// Wraps numbers out of range instead of logging them as ReadTypes does. With three types, 3
// becomes 0, and -1 becomes 2.
DamageType ReadDamageType(RowReader& row) {
    // An int, because an unsigned count would turn a negative number into a huge one before the
    // remainder is taken.
    constexpr int Count = DamageTypeCount;
    return static_cast<DamageType>((row.Int() % Count + Count) % Count);
}

void ReadOneType(RowReader& row, Damage& damage) {
    const DamageType type = ReadDamageType(row);
    damage.base[type] = row.Float();
    damage.random[type] = row.Float();
}

// The interval comes after the type here, not before it as in a whole row. It isn't checked; that
// is left to CheckInterval.
void ReadOneTypeWithInterval(RowReader& row, Damage& damage) {
    const DamageType type = ReadDamageType(row);
    damage.interval = row.Float();
    damage.base[type] = row.Float();
    damage.random[type] = row.Float();
}

void CheckInterval(Damage& damage) {
    if (damage.interval > 0) return;
    Logging::LogError("Damage over time has no interval");
    // Clears the points too, not just the interval.
    damage = {};
}

// Expects a fraction such as 0.25, where ReadOneTypeInPercent expects 25.
void ReadOneType(RowReader& row, Resistance& resistance) {
    const DamageType type = ReadDamageType(row);
    resistance[type] = row.Float();
}

void ReadOneTypeInPercent(RowReader& row, Resistance& resistance) {
    const DamageType type = ReadDamageType(row);
    resistance[type] = row.Float() / 100;
}

void ReadValue(RowReader& row, Damage& damage) { damage = Damage(row.Row()); }

}  // namespace Qarn
