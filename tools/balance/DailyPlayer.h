#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "cards/Card.h"
#include "engine/base/Random.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

// Somebody who plays 40 minutes a day and upgrades cards as soon as possible. All functions change the current save.
class DailyPlayer {
public:
    // Begins a new save, for an avatar of this level.
    DailyPlayer(int seed, std::int32_t level);
    // Goes on with the current save.
    explicit DailyPlayer(int seed) : random_(seed) {}

    // Takes what a day brings: from battles, quests and raids, and from free chests. The first day is 0.
    void Earn(int day);
    void OpenGoldenChests();
    void Upgrade() { Upgrade(&Cards); }
    // Upgrades only what he takes into battle: the best cards of each group.
    void UpgradeDeck() { Upgrade(&Deck); }
    int Upgrades() const { return upgrades_; }

protected:
    static PlayerSaveData& Save() { return *GameManager::PlayerSave(); }
    static std::int32_t Gold() { return Save().GetCurrency(CurrencyType::Gold); }
    static std::int32_t Gems() { return Save().GetCurrency(CurrencyType::Gems); }
    // Those that can be upgraded. The weakest come first.
    static std::vector<FuseEvolveCardSaveLump*> Cards();

    Engine::Random random_;

private:
    static std::vector<FuseEvolveCardSaveLump*> Deck();
    void Upgrade(std::vector<FuseEvolveCardSaveLump*> (*cards)());

    int upgrades_ = 0;
};

}  // namespace Qarn
