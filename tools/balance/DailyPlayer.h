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

    // The avatar level of somebody who plays 40 minutes a day.
    static std::int32_t AvatarLevelOn(int day);

    // Takes what a day brings: battles, quests, missions, scavenging, the calendar and free chests. The first day is 0.
    void Earn(int day);
    // The same without the campaigns, as far as it is open at this avatar level. Returns how many battles that takes.
    int EarnBesideCampaigns(int day, std::int32_t level);
    void OpenGoldenChests();
    // Earns all that, and spends it: first on what he takes into battle, then on his weakest cards.
    void PlayDay(int day);
    // Upgrades his weakest cards.
    void Upgrade();
    // Upgrades first what he takes into battle, then his weakest cards.
    void UpgradeDeck();
    // Whether he upgrades other cards only if his deck doesn't wait for gold. Who doesn't never has enough for rank 3.
    bool savesForDeck = false;
    int Upgrades() const { return upgrades_; }

protected:
    static PlayerSaveData& Save() { return *GameManager::PlayerSave(); }
    static std::int32_t Gold() { return Save().GetCurrency(CurrencyType::Gold); }
    static std::int32_t Gems() { return Save().GetCurrency(CurrencyType::Gems); }
    // Those that can be upgraded. The weakest come first.
    static std::vector<FuseEvolveCardSaveLump*> Cards();

    Engine::Random random_;

private:
    void EndQuests(int day, std::int32_t level);
    void EndMissions(int day, std::int32_t level);
    void Scavenge(int day);

    // Those that he takes into battle: the best of each group.
    static std::vector<FuseEvolveCardSaveLump*> Deck();
    void Upgrade(std::vector<FuseEvolveCardSaveLump*> (*cards)());

    int upgrades_ = 0;
};

}  // namespace Qarn
