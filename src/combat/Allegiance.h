#pragma once

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"

namespace Qarn {

// The side that a unit fights for. END stands for none.
ENGINE_ENUM(Allegiance, std::int32_t, ENEMY, DEFENDER, NEUTRAL, END)

class AllegianceHelper {
public:
    // Returns ENEMY for "enemy", and so on. Logs any other text, and returns END.
    static Allegiance GetAllegianceForString(std::optional<std::string_view> text);
    // Returns the side that units of the given side attack.
    static Allegiance DefenderOrEnemy(Allegiance from) {
        return from == Allegiance::ENEMY ? Allegiance::DEFENDER : Allegiance::ENEMY;
    }
};

void ReadValue(RowReader& row, Allegiance& allegiance);

}  // namespace Qarn
