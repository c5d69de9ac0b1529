#pragma once

#include "combat/FactionType.h"
#include "combat/NumberTable.h"
#include "data/rowformat/RowReader.h"

namespace Qarn {

inline constexpr std::size_t FactionCount = 15;  // without NONE and ALL

// By how much damage is multiplied for each faction. To a dealer's own table, which is 1 unless its file says more,
// come the tables of whatever raises it, which are 0 unless they do.
struct FactionMultipliers : NumberTable<FactionMultipliers, FactionType, FactionCount> {
    static constexpr const char* MULTIPLIERS_CATEGORY = "multipliers";

    FactionMultipliers() = default;
    // "multipliers all 0.5 undead 2": 1 for whoever isn't named.
    explicit FactionMultipliers(RowParams row);

    static FactionMultipliers AssignOne() { return Filled(1); }
    // 1 for all but this faction, or for none if it is ALL.
    static FactionMultipliers Generate(FactionType faction, float value);

    // Of one faction or ALL. NONE changes nothing.
    void SetMultiplierValue(FactionType faction, float value);
    void AddToMultiplierValue(FactionType faction, float value);

    static float CalculateAverage(const FactionMultipliers& table) { return table.Sum() / FactionCount; }
};

// "undead 2 mino 0.5 ;": pairs up to a ";" or the end of the row.
void ReadMultipliers(RowReader& row, FactionMultipliers& table);
inline void ReadValue(RowReader& row, FactionMultipliers& table) { table = FactionMultipliers(row.Row()); }

}  // namespace Qarn
