#include <fmt/format.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <string>

#include "cards/ShardUtils.h"
#include "config/LibAssaultsData.h"
#include "config/LibShopItemsData.h"
#include "engine/base/Random.h"
#include "screens/shop/NewShopGameStateController.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ShardShop.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/OpenAssault.h"
#include "support/TemporaryFolder.h"
#include "ui/cards/CardView.h"
#include "ui/rewards/RewardsPopup.h"
#include "ui/shards/ShardConversionPopup.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {
namespace {

using enum CardRarity;

// Buys all packs of a day and forges a card. Then the assault ends. The player buys what is missing for another card,
// forges it, and exchanges the rest. KilledShop tests what is bought for money.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    void Earn() {
        WinFirstBattle();
        Save().SetAvatarLevel(40);
        Save().AddCurrency(CurrencyType::Gems, 1000, "Test");
        OpenAssault();
        ShardUtils::MarkShardShopSeen();
        for (const MaterialId shards : {MaterialId::SHARD_UNCOMMON, MaterialId::SHARD_RARE}) {
            Save().AddMaterial(shards, 150);
        }
        Store();
    }

    // Writes down what the player has at the end.
    void Play(std::atomic<int>& seconds, bool isHurried) {
        PlayUntilIdle(seconds, [this, isHurried] {
            // A login asks the server again.
            OpenAssault({.left = Engine::TimeSpan::FromDays(IsRunning() ? 1 : -1), .generation = 3});
            if (!IsRunning() && !ShardUtils::HasShards() && !Shown<CustomClosablePopup>()) return false;
            if (!isHurried || !Interrupt(random_, 300)) Act();
            return true;
        });
        std::string result = fmt::format("gems {} gold {}", Save().GetCurrency(CurrencyType::Gems),
                                         Save().GetCurrency(CurrencyType::Gold));
        for (const MaterialId id : Engine::Enum::Values<MaterialId>()) {
            result += fmt::format(" {}", Save().GetMaterial(id));
        }
        for (const auto& [ident, lump] : Save().GetFuseEvolveCardSaveData().GetAllLumps()) {
            result += fmt::format(" {}", lump.GetCard().Dups());
        }
        std::ofstream(folder_ + "/result") << result;
    }

private:
    static int Shards(CardRarity rarity) { return ShardUtils::GetShardCount(rarity); }
    static const AssaultProgress* Progress() {
        return Save().GetAssaultsProgress().GetAssaultProgress(AssaultId::Pibbin, 3);
    }
    // Until the player has forged the first card after the purchases, which bring more than one takes.
    static bool IsRunning() { return !Progress() || Progress()->GetForgedCardCount(UNCOMMON) == 0; }

    void Act() {
        if (Manager().CurrentGameState().StateId() != GameStateId::Shop) {
            return GameManager::Instance()->ChangeGameState(
                GameStateId::Shop, std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
        }
        if (random_.Next(4) > 0) return;
        if (const auto* popup = Shown<RewardsPopup>()) return void(Tap(popup->Object(), "Claim", 2));
        if (const auto* left = Shown<ShardConversionPopup>()) return void(Tap(left->Object(), "Convert", 2));
        if (const auto* popup = Shown<ShardPopup>()) return Use(*popup);
        if (const auto* message = Shown<CustomClosablePopup>()) return void(Tap(message->Object(), "Close"));
        if (!Shown<NewShopGameStateController>()->Part("Shards").IsActive()) return;
        const CardBaseId card = Wanted() == RARE ? CardBaseId::TOWER_SNOWBALL : CardBaseId::TOWER_LIGHTNING;
        OpenShardPopup({card, Wanted()});
    }
    // After the assault, the rare card comes first.
    static CardRarity Wanted() { return !IsRunning() && Shards(RARE) > 0 ? RARE : UNCOMMON; }
    static void Use(const ShardPopup& popup) {
        const CardRarity rarity = popup.Part<CardView>("Face").GetCard().CardDescriptor().rarity;
        const bool buys = IsRunning() || rarity == RARE;
        if (rarity != Wanted()) {
            Tap(popup.Object(), "Close");
        } else if (buys && ShardShop::GetGemOffer(rarity).left > 0) {
            Tap(popup.Object(), "Buy", 2);
        } else if (Shards(rarity) >= ShardShop::ForgeCost()) {
            Tap(popup.Object(), "Forge", 2);
        } else if (!Tap(popup.Object(), "Convert", 2)) {
            Tap(popup.Object(), "Close");
        }
    }
    void TestBody() override {}

    const std::string folder_;
    Engine::Random random_{static_cast<int>(getpid())};
};

// A player who is killed again and again ends with the same as another one who isn't.
TEST(KilledShards, AreBoughtForgedAndExchangedOnce) {
    ExpectSameAfterKills([](const std::string& folder) { Game(folder).Earn(); },
                         [](const std::string& folder, std::atomic<int>& seconds, bool isKilled) {
                             Game(folder).Play(seconds, isKilled);
                         },
                         4, 5, 1);
}

}  // namespace
}  // namespace Qarn
