/*
 * Gives tagged units a timed change such as a freeze, another speed, damage or resistance, or ends
 * changes made earlier. The two uses are linked by `modTag_`: a row that makes changes with tag 7
 * can be undone by a later row that ends tag 7. Parse reads a common head and then values that
 * depend on the type, and ApplyMod passes just those values to the mods controller.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/UnitsController.h"
#include "framework/Logging.h"
#include "levels/ReadSeconds.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// Changes units for a while, or ends such changes.
class ActionUnitMod final : public ActionKind<ActionUnitMod> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        enable_ = row.Int() != 0;
        modTag_ = row.Int();
        allTags_ = row.Int() != 0;
        tags_ = row.Tags();
        // A row that ends changes has nothing after the tags. `modType_` keeps its initial value
        // then, which does no harm because Execute returns before it is used.
        if (!enable_) return;
        modType_ = UnitModUtils::GetUnitModTypeForString(row.Word());
        modDuration_ = ReadSeconds(row);
        switch (modType_) {
            case UnitModType::SPEED:
            case UnitModType::ASPEED:
                modSpeed_ = row.Float();
                break;
            // The interval stands before the damage list. After it the row has the same form as
            // for DAMAGE, hence the fall through.
            case UnitModType::IDAMAGE:
                modDamage_.interval = row.Float();
                [[fallthrough]];
            case UnitModType::DAMAGE:
                // The length of 3 includes the type number, so the callback has to read exactly
                // two values. They are read in separate statements to keep their order: base
                // first, then random. If a type is listed twice, the last item counts.
                ReadDamageTypes(row, 3, [&](DamageType type) {
                    modDamage_.base[type] = static_cast<float>(row.Int());
                    modDamage_.random[type] = static_cast<float>(row.Int());
                });
                // Runs after the list, when the interval and the damage are both complete.
                if (modType_ == UnitModType::IDAMAGE) CheckInterval(modDamage_);
                break;
            case UnitModType::RESIST:
                ReadDamageTypes(row, 2, [&](DamageType type) { modResist_[type] = static_cast<float>(row.Int()); });
                break;
            default:
                break;
        }
    }

    void Execute(FightController& fight) override {
        // The units' tags play no part in ending changes; they are found by `modTag_`.
        if (!enable_) return fight.ModsController().CancelModsByTag(modTag_, allTags_);
        const auto units = fight.UnitsController().GetUnitsWithTags(tags_);
        for (UnitModel* unit : AllOrOne(units, allTags_, fight.Random())) ApplyMod(fight.ModsController(), *unit);
    }

private:
    // Calls `read` for the rest of each list item that begins with the number of a damage type.
    static void ReadDamageTypes(RowReader& row, int itemLength, auto&& read) {
        // Stops when less than a whole item is left: with a length of 3 and 7 values, two items
        // are read and the last value is ignored.
        while (row.Left() >= itemLength) {
            const std::int32_t type = row.Int();
            if (type >= 0 && type < static_cast<std::int32_t>(DamageTypeCount)) {
                read(static_cast<DamageType>(type));
            } else {
                Logging::LogErrorFormat("Illegal damage type int value {0}", type);
            }
        }
    }

    void ApplyMod(UnitModsController& mods, UnitModel& unit) const {
        switch (modType_) {
            case UnitModType::FREEZE:
                return mods.AddModFreeze(unit, modDuration_, modTag_);
            case UnitModType::SPEED:
                return mods.AddModSpeed(unit, modSpeed_, modDuration_, modTag_);
            case UnitModType::ASPEED:
                return mods.AddModAccumulateSpeed(unit, modSpeed_, modDuration_, modTag_);
            case UnitModType::DAMAGE:
                return mods.AddModDamage(unit, modDamage_, modDuration_, modTag_);
            case UnitModType::IDAMAGE:
                return mods.AddModIntervalDamage(unit, modDamage_, modDuration_, modTag_);
            case UnitModType::RESIST:
                return mods.AddModResist(unit, modResist_, modDuration_, modTag_);
            default:
                // A type without a case here is not reported by Parse but on execution, once for
                // each chosen unit.
                Logging::LogErrorFormat("Not supported unit mod type {0}", static_cast<std::int32_t>(modType_));
        }
    }

    bool enable_ = false;      // whether changes are made or ended
    std::int32_t modTag_ = 0;  // of the changes
    bool allTags_ = false;     // of all units or changes, not just a random one
    Engine::OrderedSet<std::int32_t> tags_;
    UnitModType modType_ = UnitModType::FREEZE;
    float modDuration_ = 0, modSpeed_ = 0;
    Damage modDamage_;
    Resistance modResist_;
};

const BattleActionPart<ActionUnitMod, Constants::BattleActionNames::UNIT_MOD_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
