/*
 * Turns a row of a level's script into an action: the factory picks the class by the keyword, then
 * its Parse reads the rest from the same reader, the common values first.
 */
#include "levels/actions/BattleAction.h"

#include "framework/Logging.h"
#include "levels/ReadSeconds.h"
#include "shell/FactoriesHub.h"

namespace Qarn {

std::unique_ptr<BattleAction> BattleAction::Create(RowParams row) {
    RowReader cells(row);
    const std::string_view kind = cells.Word();
    auto action = FactoriesHub::BattleActionsFactory().Create(kind);
    if (action) {
        action->Parse(cells);
    } else {
        Brimwick::Logging::LogErrorFormat("Failed to create action for name \"{0}\"", kind);
    }
    return action;
}

void BattleAction::Parse(RowReader& row) {
    when = row.Int();
    tag = row.Int();
    spawnTag = row.Int();
    // Only the lowest bit counts, so 1 and 3 both set it.
    isOnCall = row.Int() & 1;
    delay = ReadSeconds(row);
    delayRandom = ReadSeconds(row);
}

void ActionOnTags::Parse(RowReader& row) {
    BattleAction::Parse(row);
    on_ = row.Int() != 0;
    tags_ = row.Tags();
}

}  // namespace Qarn
