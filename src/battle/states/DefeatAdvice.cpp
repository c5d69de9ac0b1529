/*
 * Chooses one hint after a defeat. The state of the lost fight gives a list of fitting hints in
 * order of importance, partly from the enemies that escaped, and the history in `told` then
 * decides which of them is due. Since that history is changed with each choice, the caller has to
 * keep it between defeats.
 */
#include "battle/states/DefeatAdvice.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>

#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "combat/units/UnitType.h"
#include "levels/hints/HintManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// The most important advice comes first.
static std::vector<const Hint*> FindFittingAdvice(const FightController& fight) {
    constexpr std::int32_t TwoTowers = 150;  // in mana
    const HintManager& hints = *GameManager::Instance()->HintManager();
    std::vector<const Hint*> advice;
    const auto add = [&](const Hint* hint) {
        // Hints that don't exist are dropped, and one that fits twice keeps its first, more
        // important place.
        if (hint && std::ranges::find(advice, hint) == advice.end()) advice.push_back(hint);
    };
    if (fight.ManaController().CurrentMana() >= TwoTowers) {
        add(hints.GetHintById(fight.TowerSlotsController().TowerSlots().empty() ? "upgrade" : "mana"));
    }
    for (const UnitType* enemy : FindWinners(fight)) add(hints.FindHintAboutUnit(enemy->name));
    const auto hasCard = [](const UnitModel* hero) { return hero->sourceCard != nullptr; };
    if (std::ranges::none_of(fight.UnitsController().Heroes(), hasCard)) add(hints.GetHintById("block"));
    add(hints.GetHintById("odds"));
    return advice;
}

const Hint* FindDefeatAdvice(const FightController& fight, std::vector<const Hint*>& told) {
    const std::vector<const Hint*> fitting = FindFittingAdvice(fight);
    if (fitting.empty()) return nullptr;
    // Those that weren't told yet, then the one that was told the longest time ago.
    const auto lastTold = [&](const Hint* hint) {
        const auto place = std::ranges::find(told, hint);
        // Untold hints get -1 and so come before all told ones; among several, min_element takes
        // the first, the most important. If A and B were told in this order and both fit, A with 0
        // is taken before B with 1.
        return place == told.end() ? -1 : place - told.begin();
    };
    const Hint* advice = *std::ranges::min_element(fitting, {}, lastTold);
    // Moving the hint to the end keeps `told` sorted by time and without duplicates.
    std::erase(told, advice);
    told.push_back(advice);
    return advice;
}

std::vector<const UnitType*> FindWinners(const FightController& fight) {
    std::map<const UnitType*, std::int32_t> lives;
    std::vector<const UnitType*> winners;
    for (const UnitModel& unit : fight.UnitsController().AllUnits()) {
        if (!unit.escaped || unit.Allegiance() != Allegiance::ENEMY) continue;
        const auto [entry, isNew] = lives.try_emplace(&unit.Type());
        // A new entry starts at 0 and sums up the wards of its kind: three escaped enemies with 1
        // each come before a single one with 2.
        entry->second += unit.Type().wards;
        if (isNew) winners.push_back(&unit.Type());
    }
    std::ranges::stable_sort(winners, std::greater<>(), [&](const UnitType* type) { return lives[type]; });
    return winners;
}

}  // namespace Qarn
