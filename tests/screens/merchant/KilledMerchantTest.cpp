/*
 * Plays the merchant in game processes that can be killed at any moment, and checks that money,
 * goods and counts in the save still fit together. Earn prepares the save in one process, and then
 * Play runs in others on the same folder, where CheckAccounts works out from the count of each
 * slot what the player should have. The day is in shared memory, as Earn writes it and the later
 * processes compare with it.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "screens/merchant/MerchantGameStateController.h"
#include "shop/MerchantUtils.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

// Buys all that the merchant has with double taps, and leaves him in all ways.
class Game final : LobbyTest {
public:
    Game(const std::string& folder, std::int32_t& day) : LobbyTest({.playerFolder = folder}), day_(day) {}

    void Earn() {
        Save().SetAvatarLevel(6);
        // Adding the difference makes the balance exact, whatever the save began with: 500 gold
        // get 29'500 more. CheckAccounts starts its sums from the same constants.
        Save().AddCurrency(CurrencyType::Gold, StartGold - Amount(CurrencyType::Gold), "Test");
        Save().AddCurrency(CurrencyType::Gems, StartGems - Amount(CurrencyType::Gems), "Test");
        // CheckAccounts counts materials from zero, so the player may own none of those on sale.
        for (const auto* item : Goods()) {
            if (item->reward.type == RewardItemType::MATERIAL) Save().SubtractMaterial(MaterialOf(*item), Owned(*item));
        }
        day_ = MerchantUtils::GetGeneration();
        Save().GetMerchantSaveData().SetGeneration(day_);
        Store();
    }
    // The first check judges what the process before has left in the save, and the second what
    // this one has added.
    void Play(std::atomic<int>& seconds) {
        CheckAccounts();
        PlayUntilIdle(seconds, [this] {
            if (IsDone()) return false;
            Act();
            return true;
        });
        CheckAccounts();
    }

private:
    static constexpr std::int32_t StartGold = 30'000, StartGems = 100;

    static std::vector<const GameConfigs::LibMerchantItem*> Goods() {
        return GameManager::Instance()->LibraryManager()->MerchantData().GetItemsForGeneration(
            MerchantUtils::GetGeneration());
    }
    static std::int32_t Amount(CurrencyType currency) { return Save().GetCurrency(currency); }
    static MaterialId MaterialOf(const GameConfigs::LibMerchantItem& item) {
        return std::get<MaterialId>(item.reward.id);
    }
    static std::int32_t Owned(const GameConfigs::LibMerchantItem& item) { return item.reward.OwnedCount(); }
    static bool IsDone() {
        // Counts along with the goods, so that each item is paired with its own slot.
        std::int32_t index = 0;
        return std::ranges::none_of(Goods(), [&](const GameConfigs::LibMerchantItem* item) {
            return MerchantSlot::Of(*item, index++).IsForSale();
        });
    }

    // What the player has paid and got must fit what the merchant has sold, whenever the game was killed.
    void CheckAccounts() const {
        if (MerchantUtils::GetGeneration() != day_) return;  // it was midnight, and the counts are gone
        std::int32_t gold = StartGold, gems = StartGems;
        std::map<MaterialId, std::int32_t> materials;
        std::int32_t index = 0;
        for (const auto* item : Goods()) {
            const std::int32_t count = Save().GetMerchantSaveData().GetCountForSlot(index++);
            // Each piece costs costIncrement more than the one before. Three pieces at 100 with an
            // increment of 50 cost 100 + 150 + 200, which is 3 * 100 + 3 * 2 / 2 * 50 = 450.
            const std::int32_t price = count * item->cost + count * (count - 1) / 2 * item->costIncrement;
            (item->currencyType == CurrencyType::Gold ? gold : gems) -= price;
            if (item->reward.type == RewardItemType::GOLD) gold += count * item->reward.count;
            if (item->reward.type == RewardItemType::MATERIAL) {
                // Added up, in case two slots sell the same material.
                materials[MaterialOf(*item)] += count * item->reward.count;
            }
        }
        const auto expect = [](const char* what, std::int32_t has, std::int32_t should) {
            if (has != should) throw std::runtime_error(fmt::format("{} {} instead of {}\n", has, what, should));
        };
        expect("gold", Amount(CurrencyType::Gold), gold);
        expect("gems", Amount(CurrencyType::Gems), gems);
        for (const auto& [material, count] : materials) expect("materials", Save().GetMaterial(material), count);
    }

    void Act() {
        GameManager& game = *GameManager::Instance();
        if (Manager().CurrentGameState().StateId() != GameStateId::Merchant) {
            return game.ChangeGameState(GameStateId::Merchant);
        }
        if (Interrupt(random_, 150)) return;
        if (random_.Next(4) > 0) return;
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        const auto& slots = Shown<MerchantGameStateController>()->Part("Goods").Children();
        // Two taps, because a slot that costs gems only sells with the second.
        Tap(*slots.at(random_.Next(static_cast<int>(slots.size()))), "Buy", 2);
    }
    // Game is created by hand and not by a TEST macro, so it has to define this pure virtual
    // method itself.
    void TestBody() override {}

    std::int32_t& day_;  // on which the player has come
    // Seeded with the process id, so that the processes don't all repeat the same moves.
    Engine::Random random_{static_cast<int>(getpid())};
};

TEST(KilledMerchant, PriceCountAndGoodsChangeTogether) {
    const SharedMemory<std::atomic<int>> seconds;
    const SharedMemory<std::int32_t> day;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path(), *day).Earn(); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path(), *day).Play(*seconds); }, *seconds, 3, 4), 1);
}

}  // namespace
}  // namespace Qarn
