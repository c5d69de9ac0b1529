#include "balance/DailyPlayer.h"

#include <algorithm>
#include <map>

#include "cards/chests/ChestOpener.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibChestsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"

namespace Qarn {

namespace {

// What 40 minutes a day bring besides chests: battles, quests, raids, scavenging and all else. From this week on, it is
// this often a day.
struct Income {
    RewardItem reward;
    int week;
    float timesADay;
};
const std::vector<Income>& Incomes() {
    using Type = RewardItemType;
    static const std::vector<Income> incomes = {
        {{Type::GOLD, 100, {}}, 0, 17},
        {{Type::GOLD, 100, {}}, 2, 5},
        {{Type::GEMS, 5, {}}, 0, 9},
        {{Type::NEST_PRIZE, 30, NestPrizeId::LEVELUP_BATTLE_1}, 0, 12},
        {{Type::NEST_PRIZE, 30, NestPrizeId::LEVELUP_BATTLE_2}, 1, 5},
        {{Type::NEST_PRIZE, 15, NestPrizeId::LEVELUP_BATTLE_3}, 2, 4},
        {{Type::NEST_PRIZE, 3, NestPrizeId::EVOLVE_ALL_1}, 0, 4},
        {{Type::NEST_PRIZE, 3, NestPrizeId::EVOLVE_ALL_2}, 2, 3},
    };
    return incomes;
}

void Open(ChestId id, std::int32_t count) {
    GameManager::PlayerSave()->GetChestsSaveData().AddChest(id, count);
    ChestOpener::Open(id, count);
}

}  // namespace

DailyPlayer::DailyPlayer(int seed, std::int32_t level) : random_(seed) {
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    Save().SetAvatarLevel(level);
}

void DailyPlayer::Earn(int day) {
    for (const Income& income : Incomes()) {
        if (day < 7 * income.week) continue;
        const float times = income.timesADay * static_cast<float>(day + 1);
        const int count = static_cast<int>(times) - static_cast<int>(times - income.timesADay);
        for (int i = 0; i < count; ++i) RewardsGiver::GiveRewardItem(income.reward, random_);
    }
    Open(ChestId::DAILY, 1);
    Open(ChestId::TIMED_4_HOUR, 3);
    Open(ChestId::STAR, day % 2);
}

void DailyPlayer::OpenGoldenChests() {
    const std::int32_t cost =
        GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(ChestId::GOLD)->gemCost;
    while (Gems() >= cost) {
        Save().SubtractCurrency(CurrencyType::Gems, cost, "PurchaseChest");
        Save().GetChestsSaveData().AddChest(ChestId::GOLD, 1);
        ChestOpener::Take(ChestOpener::Show(ChestId::GOLD), {0, 1, 2});
    }
}

std::vector<FuseEvolveCardSaveLump*> DailyPlayer::Cards() {
    std::vector<FuseEvolveCardSaveLump*> cards;
    for (auto& [ident, lump] : Save().GetFuseEvolveCardSaveData().GetAllLumps()) {
        if (!lump.GetCard().IsMaxed()) cards.push_back(&lump);
    }
    std::ranges::stable_sort(cards, {}, [](const auto* lump) { return lump->GetCard().Score(); });
    return cards;
}

std::vector<FuseEvolveCardSaveLump*> DailyPlayer::Deck() {
    std::map<CardGroup, int> places = {{CardGroup::TOWER, 3}, {CardGroup::UNIT, 2}, {CardGroup::SPELL, 3}};
    std::vector<FuseEvolveCardSaveLump*> deck = Cards();
    std::ranges::reverse(deck);
    std::erase_if(deck, [&](const auto* lump) { return places[lump->GetCard().CardDescriptor().base.group]-- <= 0; });
    std::ranges::reverse(deck);
    return deck;
}

void DailyPlayer::Upgrade(std::vector<FuseEvolveCardSaveLump*> (*cards)()) {
    const auto upgradeOne = [&] {
        return std::ranges::any_of(cards(), [this](const auto* lump) {
            const FuseEvolveCardIdent ident = lump->GetCard().CardDescriptor().Ident();
            const bool isUpgraded = Save().GetFuseEvolveCardSaveData().UpgradeLump(ident).upgradeSuccess;
            upgrades_ += isUpgraded;
            return isUpgraded;
        });
    };
    while (upgradeOne()) {
    }
}

}  // namespace Qarn
