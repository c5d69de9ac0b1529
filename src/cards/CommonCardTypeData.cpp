/*
 * Reads the stats common to all cards from rows, one keyword per row, and blends them between two
 * sets.
 */
#include "cards/CommonCardTypeData.h"

#include "combat/LevelInterpolation.h"
#include "data/rowformat/RowKeywords.h"

namespace Qarn {

bool CommonCardTypeData::TryParse(RowParams row) {
    using C = CommonCardTypeData;
    static const RowKeywords<C> keywords = {
        {"score", &C::cardScore},
        {"casting_count", &C::castingCount},
        {"casting_cost", &C::castingCost},
        {"dup_bonus",
         [](C& data, RowReader& words) {
             // Passes the whole row, because the constructor skips the first two words itself. A
             // row without a name adds no bonus but still counts as read.
             if (words.HasMore()) data.duplicateBonuses.Set(words.Word(), CardDuplicateBonus(words.Row()));
         }},
    };
    RowReader words(row, 0);
    return keywords.Read(*this, words);
}

void CommonCardTypeData::Lerp(const CommonCardTypeData& other, float factor) {
    using C = CommonCardTypeData;
    LerpFields<&C::cardScore, &C::castingCount, &C::castingCost>(*this, other, factor);
}

}  // namespace Qarn
