#pragma once

#include <cstdint>
#include <string_view>

#include "combat/FactionType.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/text/Markup.h"

namespace Qarn {

// A set of factions, a bit for each.
enum class FactionTypeMask : std::int32_t {
    NONE = 0,
    ALL = -1,
    UNKNOWN = 1 << 0,
    MINO = 1 << 1,
    UNDEAD = 1 << 2,
    BIRD = 1 << 3,
    IRON = 1 << 4,
    RAT = 1 << 5,
    SLIME = 1 << 6,
    YETI = 1 << 7,
    LAVA = 1 << 8,
    ORC = 1 << 9,
    BOAR = 1 << 10,
    CAT = 1 << 11,
    CNYRAT = 1 << 12,
    BEE = 1 << 13,
    CNYCAT = 1 << 14,
    // All factions that have no filter of their own in the bestiary.
    OTHER = ~(MINO | UNDEAD | BIRD | IRON | SLIME | YETI | LAVA | ORC | BOAR | CAT | CNYRAT | BEE | CNYCAT),
};

constexpr FactionTypeMask operator|(FactionTypeMask a, FactionTypeMask b) {
    return static_cast<FactionTypeMask>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
constexpr FactionTypeMask operator&(FactionTypeMask a, FactionTypeMask b) {
    return static_cast<FactionTypeMask>(static_cast<std::int32_t>(a) & static_cast<std::int32_t>(b));
}
constexpr FactionTypeMask operator~(FactionTypeMask a) {
    return static_cast<FactionTypeMask>(~static_cast<std::int32_t>(a));
}

class FactionTypeUtils {
public:
    // Returns MINO for "mino", and so on. "npc" is another word for ALL. Logs any other text, and returns ALL.
    static FactionType GetFactionTypeById(std::string_view id);
    static FactionTypeMask GetFactionTypeMaskForString(std::string_view id);
    static FactionTypeMask GetFactionTypeMask(FactionType faction) {
        return static_cast<FactionTypeMask>(1u << (static_cast<std::int32_t>(faction) & 31));
    }

    // Returns the name in the player's language.
    static Engine::Markup GetLocFactionNameLong(FactionType faction);
    // Returns an empty name for a faction without an icon.
    static std::string_view GetFactionTypeIconSpriteName(FactionType faction);
    static std::string_view GetFactionShieldSpriteName(FactionType faction);
};

// Reads the names of factions up to a ";" or the end of the row.
FactionTypeMask ReadFactionMask(RowReader& row);

}  // namespace Qarn
