/*
 * Puts timed changes on units and takes them back. The adding methods check the unit, find or
 * create its entry in one shared list, set the time left and write the value into the unit at
 * once. UpdateTick counts the times down and hands entries that have run out to RevokeMod, which
 * sets the unit's value back to its default. Cancelling by tag takes the same way, since it only
 * sets the time to zero.
 */
#include "battle/units/UnitModsController.h"

#include <algorithm>

#include "battle/hub/FightController.h"
#include "battle/units/UnitModel.h"
#include "framework/Logging.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

UnitModType UnitModUtils::GetUnitModTypeForString(std::string_view text) {
    return StringToEnumMapUtils::GetMemberForString<UnitModType>(text);
}

void UnitModsController::UpdateTick(float dt) {
    for (UnitMod& mod : unitMods_) mod.timeLeft -= dt;
    // A unit that thaws acts at once, which can add and remove other changes.
    const auto isOver = [](const UnitMod& mod) { return mod.timeLeft <= 0; };
    for (auto over = std::ranges::find_if(unitMods_, isOver); over != unitMods_.end();
         over = std::ranges::find_if(unitMods_, isOver)) {
        // The entry is copied and erased before it is revoked, because RevokeMod may lead to
        // changes of the list, which would leave a reference or iterator dangling. For the same
        // reason the search starts from the front each time.
        const UnitMod mod = *over;
        unitMods_.erase(over);
        RevokeMod(mod);
    }
}

// A new entry starts with no time left, so the caller has to set it, or the next tick ends the
// change. The reference holds only until the list changes.
UnitModsController::UnitMod& UnitModsController::FindOrAdd(UnitModel& unit, UnitModType type, std::int32_t tag) {
    for (UnitMod& mod : unitMods_) {
        if (mod.unit == &unit && mod.type == type) return mod;
    }
    return unitMods_.emplace_back(&unit, type, tag);
}

void UnitModsController::AddModFreeze(UnitModel& unit, float duration, std::int32_t tag) {
    if (unit.Dead() || unit.Type().IsImmune(ImmunityType::FREEZE)) return;
    duration *= 1 - unit.Type().resistFreezeDuration;
    UnitMod& mod = FindOrAdd(unit, UnitModType::FREEZE, tag);
    // A second freeze can lengthen the first but not shorten it: with 3 left, a new one of 4 at a
    // resistance of 0.5 counts as 2, so 3 stays.
    mod.timeLeft = std::max(mod.timeLeft, duration);
    unit.SetFrozen(true);
}

void UnitModsController::AddModSpeed(UnitModel& unit, float speed, float duration, std::int32_t tag) {
    const UnitType& type = unit.Type();
    if (unit.Dead() || type.IsImmune(ImmunityType::SPEED)) return;
    if (speed < 0) {
        if (type.resistSlowDuration == 1) return;
        duration *= 1 - type.resistSlowDuration;
        speed *= 1 - type.resistSlowValue;
    }
    const float current = unit.SpeedModifier();
    // Compares after the resistances: at a current -0.3, a slowdown of -0.4 with a value
    // resistance of 0.5 becomes -0.2 and is dropped along with its duration. A change of the
    // opposite sign gets through.
    if (speed < 0 ? speed > current : speed < current) return;
    FindOrAdd(unit, UnitModType::SPEED, tag).timeLeft = duration;
    unit.SetSpeedModifier(speed);
}

void UnitModsController::AddModAccumulateSpeed(UnitModel& unit, float speed, float duration, std::int32_t tag) {
    const UnitType& type = unit.Type();
    if (unit.Dead() || type.IsImmune(ImmunityType::SPEED)) return;
    if (speed < 0) {
        duration *= 1 - type.resistSlowDuration;
        speed *= 1 - type.resistSlowValue;
    }
    FindOrAdd(unit, UnitModType::ASPEED, tag).timeLeft = duration;
    // Adds up, unlike AddModSpeed: two calls with 0.2 on a unit at 0 give 0.4, under a single
    // entry whose time starts anew.
    unit.SetSpeedModifier(unit.SpeedModifier() + speed);
}

template <class T>
void UnitModsController::Replace(UnitModel& unit, UnitModType type, T UnitModel::* stat, const T& value, float duration,
                                 std::int32_t tag) {
    if (unit.Dead()) return;
    // The new time and value win even if they are shorter or weaker.
    FindOrAdd(unit, type, tag).timeLeft = duration;
    unit.*stat = value;
}

void UnitModsController::AddModDamage(UnitModel& unit, const Damage& damage, float duration, std::int32_t tag) {
    Replace(unit, UnitModType::DAMAGE, &UnitModel::modDamage, damage, duration, tag);
}

void UnitModsController::AddModIntervalDamage(UnitModel& unit, const Damage& damage, float duration, std::int32_t tag) {
    Replace(unit, UnitModType::IDAMAGE, &UnitModel::modIntervalDamage, damage, duration, tag);
}

void UnitModsController::AddModResist(UnitModel& unit, const Resistance& resistance, float duration, std::int32_t tag) {
    Replace(unit, UnitModType::RESIST, &UnitModel::modResistance, resistance, duration, tag);
}

void UnitModsController::AddModMultipliers(UnitModel& unit, const FactionMultipliers& multipliers, float duration,
                                           std::int32_t tag) {
    Replace(unit, UnitModType::MULTIPLIERS, &UnitModel::modFactionMultipliers, multipliers, duration, tag);
}

void UnitModsController::RevokeMod(const UnitMod& mod) {
    UnitModel& unit = *mod.unit;
    switch (mod.type) {
        case UnitModType::FREEZE:
            return unit.SetFrozen(false);
        case UnitModType::SPEED:
        case UnitModType::ASPEED:
            return unit.SetSpeedModifier(0);
        case UnitModType::DAMAGE:
            unit.modDamage = {};
            return;
        case UnitModType::IDAMAGE:
            unit.modIntervalDamage = {};
            return;
        case UnitModType::RESIST:
            unit.modResistance = {};
            return;
        case UnitModType::MULTIPLIERS:
            unit.modFactionMultipliers = {};
            return;
        case UnitModType::DOMINATE:
            break;
    }
    Brimwick::Logging::LogErrorFormat("Not supported unit mod type {0}", static_cast<std::int32_t>(mod.type));
}

void UnitModsController::CancelModsByTag(std::int32_t tag, bool allTags) {
    const auto hasTag = [&](const UnitMod& mod) { return mod.tag == tag; };
    auto count = static_cast<std::int32_t>(std::ranges::count_if(unitMods_, hasTag));
    if (count == 0) return;
    std::int32_t chosen = allTags ? 0 : fight_.Random().Next(count);
    for (UnitMod& mod : unitMods_) {
        // For a single pick, chosen counts down over the matches: starting at 1, the first match
        // lowers it to 0 and the second is ended. The change itself is undone in the next
        // UpdateTick.
        if (hasTag(mod) && (allTags || chosen-- == 0)) mod.timeLeft = 0;
    }
}

void UnitModsController::RemoveMods(const UnitModel& unit) {
    const auto isOfUnit = [&](const UnitMod& mod) { return mod.unit == &unit; };
    for (const UnitMod& mod : unitMods_) {
        if (isOfUnit(mod)) RevokeMod(mod);
    }
    std::erase_if(unitMods_, isOfUnit);
}

}  // namespace Qarn
