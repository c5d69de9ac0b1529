/*
 * Turns the words "enemy", "defender" and "neutral" from data rows into an Allegiance. ReadValue
 * takes the next word of the row, and GetAllegianceForString looks it up in a map built once.
 */
#include "combat/Allegiance.h"

#include "data/rowformat/RowReader.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

Allegiance AllegianceHelper::GetAllegianceForString(std::optional<std::string_view> text) {
    static const Engine::OrderedMap<std::string, Allegiance> allegiances{
        {"enemy", Allegiance::ENEMY}, {"defender", Allegiance::DEFENDER}, {"neutral", Allegiance::NEUTRAL}};
    return StringToEnumMapUtils::GetValueForString(text, allegiances, Allegiance::END);
}

void ReadValue(RowReader& row, Allegiance& allegiance) {
    allegiance = AllegianceHelper::GetAllegianceForString(row.Word());
}

}  // namespace Qarn
