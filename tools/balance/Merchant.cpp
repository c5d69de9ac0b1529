/*
 * Lets 20 players live through 30 days twice with the same seed, first without the merchant and
 * then with daily visits, and compares their upgrades. A Player works on the game's own save, so
 * what he buys changes what Upgrade can do next. Both runs of a seed cover the same dates of a
 * simulated clock. The differences are then printed as averages over the players.
 */
#include "balance/Merchant.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>

#include "balance/DailyPlayer.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "network/NetworkTimeManager.h"
#include "shell/GameManager.h"
#include "shop/MerchantUtils.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

using GameConfigs::LibMerchantItem;

constexpr int Days = 30;

class Player final : public DailyPlayer {
public:
    explicit Player(int seed)
        : DailyPlayer(seed, GameManager::Instance()->LibraryManager()->MerchantData().RequiredAvatarLevel()) {}

    // The first Upgrade spends what the player has already, so the merchant is asked only for what
    // is still lacking. The second one uses what the chests brought.
    void PlayDay(int day, bool visitsMerchant) {
        Earn(day);
        Upgrade();
        if (visitsMerchant) VisitMerchant();
        OpenGoldenChests();
        Upgrade();
    }

    int daysWithPurchase = 0;
    std::map<std::string, int> purchases;  // of each kind of goods

private:
    // Buys what completes another upgrade, if the player can pay for both.
    void VisitMerchant() {
        const std::int32_t today = MerchantUtils::GetGeneration();
        // The save has to be on the generation of these goods before purchases are counted for its
        // slots.
        Save().GetMerchantSaveData().SetGeneration(today);
        const auto goods = GameManager::Instance()->LibraryManager()->MerchantData().GetItemsForGeneration(today);
        bool hasBought = false;
        for (std::int32_t i = 0; i < static_cast<std::int32_t>(goods.size()); ++i) {
            // Each purchase and upgrade changes what the player has, so the same goods are judged
            // again until none are wanted.
            while (const int count = CountWanted(*goods[i], i)) {
                for (int k = 0; k < count; ++k) Buy(*goods[i], i);
                Upgrade();
                hasBought = true;
            }
        }
        daysWithPurchase += hasBought;
    }
    // Returns how many of these goods to buy now, for the first card whose next upgrade they would
    // complete, or 0. Gold helps if it is all that is lacking, other goods if they are the one
    // missing material.
    static int CountWanted(const LibMerchantItem& item, std::int32_t index) {
        const MerchantSlot slot = MerchantSlot::Of(item, index);
        if (!slot.IsForSale()) return 0;
        for (const auto* lump : Cards()) {
            const FuseEvolveUpgradeCost cost = lump->GetCard().GetUpgradeCost();
            const auto lacks = [](const MaterialAmount& need) { return Save().GetMaterial(need.id) < need.count; };
            const auto missing = std::ranges::count_if(cost.materials, lacks);
            if (item.reward.type == RewardItemType::GOLD) {
                // With 300 gold and an upgrade for 500, a purchase of 250 is enough, but one of
                // 150 isn't.
                const bool isEnough = Gold() < cost.gold && Gold() + item.reward.count >= cost.gold;
                if (missing == 0 && isEnough && Gems() >= slot.cost) return 1;
            }
            if (item.currencyType != CurrencyType::Gold || missing != 1) continue;
            const MaterialAmount& need = *std::ranges::find_if(cost.materials, lacks);
            if (item.reward.id != RewardItem::Id(need.id)) continue;
            // Rounds up: if 10 are needed, 3 are there and a purchase brings 4, this is (7 + 3) /
            // 4 = 2.
            const std::int32_t count =
                (need.count - Save().GetMaterial(need.id) + item.reward.count - 1) / item.reward.count;
            // The price rises with each purchase: three at 100 with an increment of 20 cost 300 +
            // 3 * 20 = 360, which is 100 + 120 + 140.
            const std::int32_t price = count * slot.cost + count * (count - 1) / 2 * item.costIncrement;
            // The gold for the upgrade itself has to remain, or the materials would lie unused.
            if (count <= slot.left && price + cost.gold <= Gold()) return count;
        }
        return 0;
    }
    // Looks up the price before the purchase is counted, because the count raises the next one.
    void Buy(const LibMerchantItem& item, std::int32_t index) {
        Save().SubtractCurrency(item.currencyType, MerchantSlot::Of(item, index).cost, "Merchant");
        Save().GetMerchantSaveData().IncrementCountForSlot(index);
        RewardsGiver::GiveRewardItem(item.reward, random_);
        ++purchases[std::string(Engine::Enum::Name(item.reward.type)) +
                    (item.reward.type == RewardItemType::MATERIAL
                         ? " " + std::string(Engine::Enum::Name(std::get<MaterialId>(item.reward.id)))
                         : "")];
    }
};

}  // namespace

void PrintMerchant() {
    constexpr int Players = 20;
    const TestBattle battle;  // has the game's configuration
    Engine::TimeSpan time;
    NetworkTimeManager clock([&] { return time; });
    clock.SetNetworkTimestamp({2024, 5, 1, 18, 0, 0, Engine::DateKind::Utc});
    // Indexed by visitsMerchant: 0 is without visits, 1 with them.
    int upgrades[2] = {}, daysWithPurchase = 0;
    std::map<std::string, int> purchases;
    for (int seed = 1; seed <= Players; ++seed) {
        for (const bool visitsMerchant : {false, true}) {
            Player player(seed);
            const Engine::TimeSpan start = time;
            for (int day = 0; day < Days; ++day) {
                player.PlayDay(day, visitsMerchant);
                time += Engine::TimeSpan::FromDays(1);
            }
            // Sets the clock back so that the second run sees the same days as the first. The next
            // seed then goes on 30 days later.
            if (!visitsMerchant) time = start;
            upgrades[visitsMerchant] += player.Upgrades();
            // Players who don't visit add 0 here, so the share below is divided by the days of one
            // run only.
            daysWithPurchase += player.daysWithPurchase;
            for (const auto& [goods, count] : player.purchases) purchases[goods] += count;
        }
    }
    fmt::print(
        "After {} days, a player has {:.0f} upgrades. Who visits the merchant each day has {:+.1f}%, and buys on "
        "{:.0f}% of the days:\n",
        Days, static_cast<double>(upgrades[0]) / Players, 100.0 * upgrades[1] / upgrades[0] - 100,
        100.0 * daysWithPurchase / (Players * Days));
    for (const auto& [goods, count] : purchases) {
        fmt::print("{:30}{:5.1f}\n", goods, static_cast<double>(count) / Players);
    }
}

}  // namespace Qarn
