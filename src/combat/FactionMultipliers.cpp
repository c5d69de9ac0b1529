#include "combat/FactionMultipliers.h"

#include "combat/FactionTypeUtils.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

FactionMultipliers::FactionMultipliers(RowParams row) {
    values.fill(1);
    if (!row.Has(0) || row[0] != MULTIPLIERS_CATEGORY) {
        Logging::LogErrorFormat("incorrect keyword: {0}", row.Has(0) ? row[0] : "");
        return;
    }
    RowReader words(row);
    while (words.Left() >= 2) {
        const FactionType faction = FactionTypeUtils::GetFactionTypeById(words.Word());
        SetMultiplierValue(faction, words.Float());
    }
}

FactionMultipliers FactionMultipliers::Generate(FactionType faction, float value) {
    FactionMultipliers table = AssignOne();
    table.SetMultiplierValue(faction, value);
    return table;
}

void FactionMultipliers::SetMultiplierValue(FactionType faction, float value) {
    if (faction == FactionType::ALL) {
        values.fill(value);
    } else if (faction != FactionType::NONE) {
        (*this)[faction] = value;
    }
}

void FactionMultipliers::AddToMultiplierValue(FactionType faction, float value) {
    if (faction == FactionType::ALL) {
        *this = *this + Filled(value);
    } else if (faction != FactionType::NONE) {
        (*this)[faction] += value;
    }
}

void ReadMultipliers(RowReader& row, FactionMultipliers& table) {
    while (row.HasMoreItems()) {
        const FactionType faction = FactionTypeUtils::GetFactionTypeById(row.Word());
        table.SetMultiplierValue(faction, row.Float());
    }
}

}  // namespace Qarn
