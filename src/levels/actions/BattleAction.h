#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "combat/BattleNumbers.h"
#include "data/rowformat/RowReader.h"
#include "shell/utils/FightCloneUtils.h"

namespace Qarn {

struct GroupLevelData;
struct UnitType;

// A step of a level's script, such as a unit that appears, a sound or a hint. Each kind is a class, which is registered
// by its keyword: see FactoriesHub. A battle has its own copies of its level's actions.
class BattleAction : public IFightClonable<BattleAction> {
public:
    // Units that an action sends into the battle.
    struct Enemies {
        const UnitType* type = nullptr;
        std::int32_t count = 0;
        bool isScoutable = false;  // the report on the level lists them
    };

    // Creates the action of a row "action KIND ...". None for an unknown kind, which is logged.
    static std::unique_ptr<BattleAction> Create(RowParams row);

    // Reads what all kinds have in common. Kinds that have more override this, and call it first.
    virtual void Parse(RowReader& row);
    // None if the action doesn't send any.
    virtual std::optional<Enemies> GetEnemies() const { return std::nullopt; }

    // Index of the wave at which the action runs, or a special value from Constants::WaveIndex.
    std::int32_t when = Constants::WaveIndex::WAVE_NEVER;
    bool isOnCall = false;             // it runs when the wave starts, not when its countdown does
    std::int32_t tag = 0;              // triggers and other actions run the actions with their tag
    std::int32_t spawnTag = 0;         // of the actions that run after this one; 0 for none
    float delay = 0, delayRandom = 0;  // seconds until the action runs, and how many more chance adds
};

}  // namespace Qarn
