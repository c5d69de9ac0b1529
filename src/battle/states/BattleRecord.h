#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "battle/states/BattleResultController.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "framework/events/Slot.h"

namespace Qarn {

class BattleLocation;
class FightController;

// Keeps in the player's save what a battle costs and brings, and what the player does in it. It listens to the battle
// from its beginning. Battles that are only tried out have none.
class BattleRecord final : public Engine::WeakTarget {
public:
    explicit BattleRecord(FightController& fight);

    // Whether the player can pay for a battle, which costs its energy with the first wave. If not, a popup offers
    // energy, and calls `retry` when the player has got some.
    static bool CheckEnergy(const BattleLocation& location, Engine::Delegate<void()> retry);
    // If the game was closed in the middle of the last battle, returns the key of its level's title, but only once.
    static std::optional<std::string> TakeInterruptedLevel();
    // Gives the player what the battle has brought. To be called once, when it has ended.
    BattleResult KeepResult();
    // The player leaves without a result.
    void Abandon();
    // The player breaks off the fight, to leave or to begin again. If it had begun, it counts as fought.
    void BreakOff();

private:
    void HandleBattleStarted();
    // Begins to count what the battle does for the clan's quests, if it is about them.
    void CountForClan();
    std::optional<ClanQuestsBattleResultConfig> ReportToClan();
    void AddLogEntry(std::string command, std::int32_t amount = 0) const;

    FightController& fight_;
    Brimwick::Events::Slot evtSlot_;
    std::unique_ptr<ClanQuestsBattleReporter> clanReporter_;
};

}  // namespace Qarn
