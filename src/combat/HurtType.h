#pragma once

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of wounds. They decide how a unit reacts to a hit, and how it dies.
ENGINE_ENUM(HurtType, std::int32_t, UNDEFINED, MELEE, RANGED, BLAST, ZAP, SCORCH, POISON, HOLY)

class HurtTypeUtils {
public:
    // Returns MELEE for "melee", and so on. Logs any other text, and returns UNDEFINED.
    static HurtType GetHurtTypeForString(std::optional<std::string_view> text);
};

void ReadValue(RowReader& row, HurtType& hurt);

}  // namespace Qarn
