#include "battle/states/DefeatAdvice.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>

#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "combat/units/UnitType.h"
#include "levels/hints/HintManager.h"
#include "shell/GameManager.h"

namespace Qarn {

const Hint* FindDefeatAdvice(const FightController& fight) {
    constexpr std::int32_t TwoTowers = 150;  // in mana
    const HintManager& hints = *GameManager::Instance()->HintManager();
    if (fight.ManaController().CurrentMana() >= TwoTowers) return hints.GetHintById("mana");
    const Hint* advice = hints.GetHintById("odds");
    std::map<const Hint*, std::int32_t> lives;
    std::int32_t most = 0;
    for (const UnitModel& unit : fight.UnitsController().AllUnits()) {
        if (!unit.escaped || unit.Allegiance() != Allegiance::ENEMY) continue;
        const Hint* hint = hints.FindHintAboutUnit(unit.Type().name);
        if (!hint || (lives[hint] += unit.Type().wards) <= most) continue;
        most = lives[hint];
        advice = hint;
    }
    return advice;
}

std::vector<const UnitType*> FindWinners(const FightController& fight) {
    std::map<const UnitType*, std::int32_t> lives;
    for (const UnitModel& unit : fight.UnitsController().AllUnits()) {
        if (unit.escaped && unit.Allegiance() == Allegiance::ENEMY) lives[&unit.Type()] += unit.Type().wards;
    }
    std::vector<const UnitType*> winners;
    for (const auto& [type, taken] : lives) winners.push_back(type);
    std::ranges::stable_sort(winners, std::greater<>(), [&](const UnitType* type) { return lives[type]; });
    return winners;
}

}  // namespace Qarn
