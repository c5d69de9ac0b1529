#include "combat/SummonMinionsData.h"

#include "shell/utils/ArrayExtensions.h"

namespace Qarn {

SummonMinionsData::SummonMinionsData(RowParams row) {
    constexpr int GROUP_START_INDEX = 3;
    RowReader words(row);
    if (words.Word() == "self") where = SummonMinionsWhere::SUMMON_MINIONS_SELF;
    reload = words.Float();
    if (words.HasMore()) group.Parse(ArrayExtensions::SubArray(row, GROUP_START_INDEX, words.Left()));
}

}  // namespace Qarn
