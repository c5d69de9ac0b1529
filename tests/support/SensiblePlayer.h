#pragma once

#include <algorithm>
#include <limits>

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/towers/TowerSlot.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "cards/Card.h"
#include "levels/LevelData.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

// Plays a battle like somebody who knows the game a little: builds towers where they see most of the roads, lets heroes
// stand there, and then buys upgrades. Never calls a wave early.
class SensiblePlayer {
public:
    explicit SensiblePlayer(FightController& fight) : fight_(fight) {}

    // To be called once in each second of the battle or so.
    void Act() {
        while (Build() || DeployHero() || Upgrade()) {
        }
        if (!fight_.BattleStarted()) fight_.WaveController().CallWaveButtonClicked();
    }

private:
    // Takes the castable card of the group that was played least, so that there are all kinds of towers.
    const Card* TakeCard(CardGroup group) {
        const BattleCard* best = nullptr;
        for (const BattleCard& card : fight_.BattleCardsController().BattleCards()) {
            if (card.GetCard().CardDescriptor().base.group != group || !card.IsCastable(fight_.CurrentMana())) continue;
            if (!best || card.RemainingCasts() > best->RemainingCasts()) best = &card;
        }
        if (best) fight_.BattleCardsController().SetActiveCard(best);
        return best ? &best->GetCard() : nullptr;
    }

    // The length of the roads, in steps, that can be seen from a point.
    int RoadInSight(const Engine::Vec2& point, float range) const {
        int steps = 0;
        for (const auto& path : fight_.Level().Paths()) {
            const auto& nodes = path->PathNodes();
            for (std::size_t i = 1; i < nodes.size(); ++i) {
                for (float t = 0; t < 1; t += 0.1f) {
                    const Engine::Vec2 road = nodes[i - 1].point + t * (nodes[i].point - nodes[i - 1].point);
                    if (Geometrics::AsqDist(road, point) < range * range) ++steps;
                }
            }
        }
        return steps;
    }

    bool Build() {
        const auto& slots = fight_.TowerSlotsController().TowerSlots();
        if (slots.empty()) return false;
        const Card* card = TakeCard(CardGroup::TOWER);
        if (!card) return false;
        TowerSlot& best = **std::ranges::max_element(slots, {}, [&](const TowerSlot* slot) {
            return RoadInSight(slot->LevelPosition(), card->GetTowerType()->maxRange);
        });
        if (fight_.TowersController().Towers().empty()) heroPosition_ = best.LevelPosition();
        fight_.PlaceTower(best);
        return true;
    }

    // Heroes stand on the road beside the first tower.
    bool DeployHero() {
        if (fight_.TowersController().Towers().empty() || !TakeCard(CardGroup::UNIT)) return false;
        const Pathway* path = GetNearestContinuousPath(fight_.Level().Paths(), heroPosition_);
        const auto& nodes = path->PathNodes();
        const auto& nearest = *std::ranges::min_element(
            nodes, {}, [&](const PathNode& node) { return Geometrics::AsqDist(node.point, heroPosition_); });
        fight_.UseActiveHeroCard(nearest.point);
        return true;
    }

    bool Upgrade() {
        TowerModel* best = nullptr;
        std::size_t bestIndex = 0;
        std::int32_t bestCost = fight_.CurrentMana() + 1;
        for (TowerModel& tower : fight_.TowersController().Towers()) {
            for (std::size_t i = 0; i < Constants::Tower::MAX_TOWER_UPGRADES; ++i) {
                const TowerUpgradeLevel* level = tower.GetNextUpgradeLevel(i);
                if (!level || level->cost >= bestCost) continue;
                best = &tower;
                bestIndex = i;
                bestCost = level->cost;
            }
        }
        if (best) fight_.TowersController().PerformUpgrade(*best, bestIndex);
        return best;
    }

    FightController& fight_;
    Engine::Vec2 heroPosition_{0, 0};
};

}  // namespace Qarn
