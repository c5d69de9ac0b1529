/*
 * Reads a summoner's row: the place, the reload time, and from index 3 on a complete group row of
 * its own.
 */
#include "combat/SummonMinionsData.h"

#include "data/rowformat/RowReader.h"

namespace Qarn {

SummonMinionsData::SummonMinionsData(RowParams row) {
    constexpr int GROUP_START_INDEX = 3;
    RowReader words(row);
    if (words.Word() == "self") where = SummonMinionsWhere::SUMMON_MINIONS_SELF;
    reload = words.Float();
    group.Parse(row.From(GROUP_START_INDEX));
}

}  // namespace Qarn
