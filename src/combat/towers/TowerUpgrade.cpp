/*
 * Reads the rows of one upgrade and passes the part after "level" on to its levels, using a single
 * reader that moves along the row.
 */
#include "combat/towers/TowerUpgrade.h"

#include "combat/LevelInterpolation.h"
#include "combat/towers/IndexedItem.h"
#include "data/rowformat/RowKeywords.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// The level continues with the same reader and stops at a keyword that it doesn't know, such as
// the next "level".
void ReadLevel(TowerUpgrade& upgrade, RowReader& row) {
    constexpr std::int32_t MaxCount = 10;
    if (auto* level = ReadIndexedItem(row, upgrade.levels, MaxCount, "tower upgrade level")) level->Parse(row);
}

}  // namespace

void TowerUpgrade::Parse(RowParams row) {
    // Skips the keyword and the index, as in "upgrade 0".
    constexpr int PARSE_START_INDEX = 2;
    using U = TowerUpgrade;
    static const RowKeywords<U> keywords = {
        {"title", &U::titleKey},
        {"text", &U::textKey},
        {"icon", FileName(&U::iconSpriteName)},
        {"show", &U::textTypeForShow},
        {"show_slug", &U::towerSlugUpgradeIndexForShow, &U::textTypeForShow},
        {"level", ReadLevel},
    };
    RowReader words(row, PARSE_START_INDEX);
    while (keywords.Read(*this, words)) {
    }
    // The rest of the row is skipped, because the values of an unknown keyword could look like keywords.
    if (words.HasMore()) Logging::LogErrorFormat("Not supported key for TowerUpgrade parsing {0}", words.Word());
}

// Only the levels hold numbers that grow.
void TowerUpgrade::Lerp(const TowerUpgrade& other, float factor) { LerpItems(levels, other.levels, factor); }

}  // namespace Qarn
