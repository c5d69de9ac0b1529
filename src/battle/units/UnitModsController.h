#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "engine/base/Enum.h"

namespace Qarn {

class FightController;
class UnitModel;

ENGINE_ENUM(UnitModType, std::int32_t, FREEZE, SPEED, ASPEED, DAMAGE, IDAMAGE, RESIST, MULTIPLIERS, DOMINATE)

class UnitModUtils {
public:
    // Returns the type for a word of a level's script, such as "idamage". Logs an error if there is none.
    static UnitModType GetUnitModTypeForString(std::string_view text);
};

// Changes of units that last for a while: frozen, slowed, stronger, more resistant. A unit has at most one of each
// type. The tag lets a level's script end them.
class UnitModsController {
public:
    explicit UnitModsController(FightController& fight) : fight_(fight) {}

    void UpdateTick(float dt);

    // These respect the unit's immunities and resistances.
    void AddModFreeze(UnitModel& unit, float duration, std::int32_t tag = 0);
    // A slower speed replaces a less slow one, a faster speed one that is less fast.
    void AddModSpeed(UnitModel& unit, float speed, float duration, std::int32_t tag = 0);
    void AddModAccumulateSpeed(UnitModel& unit, float speed, float duration, std::int32_t tag = 0);

    void AddModDamage(UnitModel& unit, const Damage& damage, float duration, std::int32_t tag = 0);
    void AddModIntervalDamage(UnitModel& unit, const Damage& damage, float duration, std::int32_t tag = 0);
    void AddModResist(UnitModel& unit, const Resistance& resistance, float duration, std::int32_t tag = 0);
    void AddModMultipliers(UnitModel& unit, const FactionMultipliers& multipliers, float duration,
                           std::int32_t tag = 0);

    // Ends all changes with the tag, or a random one of them.
    void CancelModsByTag(std::int32_t tag, bool allTags);
    // The unit leaves the battle: its changes end with it.
    void RemoveMods(const UnitModel& unit);
    void ResetBattle() { unitMods_.clear(); }

private:
    struct UnitMod {
        UnitModel* unit;
        UnitModType type;
        std::int32_t tag;
        float timeLeft = 0;
    };

    UnitMod& FindOrAdd(UnitModel& unit, UnitModType type, std::int32_t tag);
    template <class T>
    void Replace(UnitModel& unit, UnitModType type, T UnitModel::* stat, const T& value, float duration,
                 std::int32_t tag);
    static void RevokeMod(const UnitMod& mod);

    FightController& fight_;
    std::vector<UnitMod> unitMods_;
};

}  // namespace Qarn
