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

// Plays a battle like somebody who knows the game a little: looks at the next two waves, builds the towers that hurt
// them most where they pass, lets heroes stand there, and buys upgrades. Never calls a wave early.
class SensiblePlayer {
public:
    explicit SensiblePlayer(FightController& fight) : fight_(fight) {}

    // To be called once in each second of the battle or so.
    void Act() {
        while (DeployHero() || Build() || Upgrade()) {
        }
        if (!fight_.BattleStarted()) fight_.WaveController().CallWaveButtonClicked();
    }

private:
    // Calls `act` for each card of a group that can be played now.
    void ForEachCard(CardGroup group, auto&& act) const {
        for (const BattleCard& card : fight_.BattleCardsController().BattleCards()) {
            const bool isOfGroup = card.GetCard().CardDescriptor().base.group == group;
            if (isOfGroup && card.IsCastable(fight_.CurrentMana())) act(card);
        }
    }

    // Returns the health that a shot takes, if it hits one unit and those around it.
    static float DamageOfShot(const SlugType& slug, const UnitType& unit) {
        const float resistance = std::min(unit.resist[slug.damage.GetDamageType()], 1.0f);
        const float damage = std::min(Damage::CalculateAvgDamage(slug.damage) * (1 - resistance), unit.health);
        return damage * (1 + slug.blast / 200);
    }

    // Returns the part of a road, from 0 to 1, that can be seen from a point.
    static float RoadInSight(const Pathway& path, const Engine::Vec2& point, float range) {
        constexpr int Steps = 40;
        int inSight = 0;
        for (int i = 0; i < Steps; ++i) {
            const Engine::Vec2 road = path.PointAtDistance(path.TotalLength() * static_cast<float>(i) / Steps);
            if (Geometrics::AsqDist(road, point) < range * range) ++inSight;
        }
        return static_cast<float>(inSight) / Steps;
    }

    float Worth(const TowerType& tower, const Engine::Vec2& position) const {
        float worth = 0;
        const auto& waves = fight_.Level().Waves();
        const auto first = static_cast<std::size_t>(fight_.WaveController().CurrentWaveIndex());
        for (std::size_t i = first; i < std::min(first + 2, waves.size()); ++i) {
            for (const SpawnUnitData& spawn : waves[i].spawns) {
                worth += DamageOfShot(tower.slugs[0].type, *spawn.type) / tower.reload / spawn.type->health *
                         RoadInSight(*spawn.path, position, tower.maxRange) * spawn.path->TotalLength() /
                         spawn.type->velocity;
            }
        }
        return worth / static_cast<float>(tower.CastingCost());
    }

    bool Build() {
        const BattleCard* bestCard = nullptr;
        TowerSlot* bestSlot = nullptr;
        float bestWorth = 0;
        ForEachCard(CardGroup::TOWER, [&](const BattleCard& card) {
            for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) {
                const float worth = Worth(*card.GetCard().GetTowerType(), slot->LevelPosition());
                if (worth <= bestWorth) continue;
                bestCard = &card;
                bestSlot = slot;
                bestWorth = worth;
            }
        });
        if (!bestCard) return false;
        fight_.BattleCardsController().SetActiveCard(bestCard);
        fight_.PlaceTower(*bestSlot);
        return true;
    }

    // Heroes stand on the road beside the first tower.
    bool DeployHero() {
        const BattleCard* hero = nullptr;
        ForEachCard(CardGroup::UNIT, [&](const BattleCard& card) { hero = hero ? hero : &card; });
        const auto& towers = fight_.TowersController().Towers();
        if (!hero || towers.empty()) return false;
        const Engine::Vec2 tower = towers.front().LevelPosition();
        const Pathway* road = GetNearestContinuousPath(fight_.Level().Paths(), tower);
        fight_.BattleCardsController().SetActiveCard(hero);
        fight_.UseActiveHeroCard(road->PointAtDistance(road->DistanceAtPoint(tower)));
        return true;
    }

    // Buys the cheapest upgrade.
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
};

}  // namespace Qarn
