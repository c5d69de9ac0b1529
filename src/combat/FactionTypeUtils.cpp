/*
 * Translates between factions, the words for them in data files, and their names and sprites.
 * Everything about looks goes through LookOf, which searches one constant table. Reading goes
 * through GetFactionTypeById, and masks build on its result, so a word that it doesn't know counts
 * as ALL there too.
 */
#include "combat/FactionTypeUtils.h"

#include "data/rowformat/RowReader.h"
#include "localization/LocalizationManager.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

namespace {

struct FactionLook {
    FactionType faction;
    std::string_view icon, shield, nameKey;
};

constexpr std::string_view DEFAULT_SHIELD_SPRITE = "faction_shield_generic";
constexpr std::string_view GenericName = "UI_FACTION_GENERIC";

using enum FactionType;
constexpr FactionLook Looks[] = {
    {ALL, "best_fact_all", DEFAULT_SHIELD_SPRITE, "UI_FACTION_ALL"},
    {MINO, "best_fact_mino", "faction_shield_mino", "UI_FACTION_MINOTAUR_LONG"},
    {UNDEAD, "best_fact_undead", "faction_shield_undead", "UI_FACTION_UNDEAD_LONG"},
    {BIRD, "best_fact_bird", "faction_shield_bird", "UI_FACTION_BIRD_LONG"},
    {IRON, "best_fact_iron", "faction_shield_iron", "UI_FACTION_IRON_LONG"},
    {RAT, "best_fact_neutral", DEFAULT_SHIELD_SPRITE, "UI_FACTION_RAT_LONG"},
    {SLIME, "best_fact_slime", "faction_shield_slime", "UI_FACTION_SLIME_LONG"},
    {YETI, "best_fact_yeti", "faction_shield_yeti", "UI_FACTION_YETI_LONG"},
    {LAVA, "best_fact_wyrm", "faction_shield_lava", "UI_FACTION_LAVA_LONG"},
    {ORC, "best_fact_orc", "faction_shield_orc", "UI_FACTION_ORC_LONG"},
    {BOAR, "best_fact_boar", "faction_shield_boar", "UI_FACTION_BOAR_LONG"},
    {CAT, "best_fact_cat", "faction_shield_cat", "UI_FACTION_CAT_LONG"},
    {CNYRAT, "best_fact_cnyrat", "faction_shield_cnyrat", "UI_FACTION_CNYRAT_LONG"},
    {BEE, "best_fact_bee", "faction_shield_bee", "UI_FACTION_BEE_LONG"},
    {CNYCAT, "best_fact_cnycat", "faction_shield_cnycat", "UI_FACTION_CNYCAT_LONG"},
};

// Returns a copy, because the fallback for factions without an entry, UNKNOWN and NONE, exists
// only within the call. The texts stay valid afterwards, since they view string literals.
FactionLook LookOf(FactionType faction) {
    for (const FactionLook& look : Looks) {
        if (look.faction == faction) return look;
    }
    return {faction, "", DEFAULT_SHIELD_SPRITE, GenericName};
}

}  // namespace

FactionType FactionTypeUtils::GetFactionTypeById(std::string_view id) {
    static const auto factions = [] {
        auto ids = StringToEnumMapUtils::MembersInLowerCase<FactionType>();
        // "unknown" is taken out so that a file can't name this faction: the word ends in the
        // fallback ALL, like a misspelt one.
        ids.Remove("unknown");
        ids.Add("npc", ALL);
        return ids;
    }();
    return StringToEnumMapUtils::GetValueForString(id, factions, ALL);
}

FactionTypeMask FactionTypeUtils::GetFactionTypeMaskForString(std::string_view id) {
    const FactionType faction = GetFactionTypeById(id);
    // NONE and ALL are -2 and -1, which GetFactionTypeMask would turn into the single bits 30 and
    // 31, so they are handled before it.
    if (faction == NONE) return FactionTypeMask::NONE;
    return faction == ALL ? FactionTypeMask::ALL : GetFactionTypeMask(faction);
}

Engine::Markup FactionTypeUtils::GetLocFactionNameLong(FactionType faction) {
    return LocalizationManager::Instance().Translate(std::string(LookOf(faction).nameKey));
}

std::string_view FactionTypeUtils::GetFactionTypeIconSpriteName(FactionType faction) { return LookOf(faction).icon; }

std::string_view FactionTypeUtils::GetFactionShieldSpriteName(FactionType faction) { return LookOf(faction).shield; }

// Joins the bits of the words: "mino undead" gives 2 | 4 = 6. An empty list gives NONE, and one
// "all" or unknown word sets every bit.
FactionTypeMask ReadFactionMask(RowReader& row) {
    FactionTypeMask mask = FactionTypeMask::NONE;
    while (row.HasMoreItems()) mask = mask | FactionTypeUtils::GetFactionTypeMaskForString(row.Word());
    return mask;
}

}  // namespace Qarn
