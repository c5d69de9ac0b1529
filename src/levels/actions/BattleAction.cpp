#include "levels/actions/BattleAction.h"

#include <algorithm>

#include "framework/Logging.h"
#include "levels/ReadSeconds.h"
#include "shell/FactoriesHub.h"

namespace Qarn {

namespace {

// Kinds that level files may use already, though nothing happens yet. Remove each when its class is registered.
constexpr std::string_view KindsWithoutClass[] = {
    "nop",    "visible", "filter_action", "trigger", "open_region", "rain_ramp", "light_ramp", "quake_ramp",
    "sfx",    "group",   "flare",         "anim",    "effect",      "lightning", "music",      "hint",
    "move",   "chat",    "flash",         "walk",    "cutscene",    "despawn",   "spell",      "unit_action",
    "wendle", "spriter", "spawn",         "switch",  "luck",        "flip",      "unit_mod",   "random",
    "scale",  "rotate",  "bezier",        "hurt",    "change_cmap",
};

}  // namespace

std::unique_ptr<BattleAction> BattleAction::Create(RowParams row) {
    RowReader cells(row);
    const std::string_view kind = cells.Word();
    auto action = FactoriesHub::BattleActionsFactory().Create(kind);
    if (action) {
        action->Parse(cells);
    } else if (std::ranges::find(KindsWithoutClass, kind) == std::end(KindsWithoutClass)) {
        Brimwick::Logging::LogErrorFormat("Failed to create action for name \"{0}\"", kind);
    }
    return action;
}

void BattleAction::Parse(RowReader& row) {
    when = row.Int();
    tag = row.Int();
    spawnTag = row.Int();
    isOnCall = row.Int() & 1;
    delay = ReadSeconds(row);
    delayRandom = ReadSeconds(row);
}

}  // namespace Qarn
