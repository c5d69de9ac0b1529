#pragma once

#include "data/rowformat/RowReader.h"
#include "engine/base/Enum.h"

namespace Qarn {

// What kind of wound a hit makes: it decides how the unit reacts, and how it dies.
ENGINE_ENUM(HurtType, std::int32_t, UNDEFINED, MELEE, RANGED, BLAST, ZAP, SCORCH, POISON, HOLY)

class HurtTypeUtils {
public:
    // "melee" for MELEE; UNDEFINED for anything else.
    static HurtType GetHurtTypeForString(std::optional<std::string_view> text);
};

inline void ReadValue(RowReader& row, HurtType& hurt) { hurt = HurtTypeUtils::GetHurtTypeForString(row.Word()); }

}  // namespace Qarn
