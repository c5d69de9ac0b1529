#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Random.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/AnalyticsStandIn.h"
#include "screens/shop/MultiRewardItemSlot.h"
#include "screens/shop/NewShopGameStateController.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/kit/TabButton.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {
namespace {

constexpr ChestId Kinds[] = {ChestId::DAILY, ChestId::TIMED_4_HOUR, ChestId::STAR, ChestId::GOLD, ChestId::VIP_PICK};

// Opens and buys chests without any patience, and leaves the shop in all ways.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    void Earn() {
        Save().SetAvatarLevel(4);
        Save().AddCurrency(CurrencyType::Gems, 300 - Gems(), "Test");
        for (const ChestId kind : Kinds) Save().GetChestsSaveData().AddChest(kind, kind == ChestId::STAR ? 13 : 2);
        Save()
            .GetCampaignModeProgress()
            .GetOrCreateCampaignProgress("meadow_normal")
            .worldProgress.GetOrCreateMapNodeProgress(1)
            .SetStarsEarned(1);
        Store();
    }

    // Ends when all chests are open and all gems are spent, and writes down what the player has.
    void Play(std::atomic<int>& seconds) {
        PlayUntilIdle(seconds, [this] {
            if (IsDone()) return false;
            Act();
            return true;
        });
        std::ofstream(folder_ + "/result") << Possessions();
    }

private:
    static int Gems() { return Save().GetCurrency(CurrencyType::Gems); }
    static int GoldChestCost() {
        return GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(ChestId::GOLD)->gemCost;
    }
    static bool IsDone() {
        if (Gems() >= GoldChestCost()) return false;
        for (const ChestId kind : Kinds) {
            if (Save().GetChestsSaveData().AnyChest(kind)) return false;
        }
        return true;
    }
    static std::string Possessions() {
        std::string text = fmt::format("gold {} gems {}", Save().GetCurrency(CurrencyType::Gold), Gems());
        for (const MaterialId material : Engine::Enum::Values<MaterialId>()) {
            text += fmt::format(" {}", Save().GetMaterial(material));
        }
        for (const CardBaseId base : Engine::Enum::Values<CardBaseId>()) {
            for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
                const auto* card = Save().GetFuseEvolveCardSaveData().GetLumpByCardId({base, rarity});
                if (card) text += fmt::format(" {}:{}", Engine::Enum::Name(base), card->GetCard().Dups());
            }
        }
        // New equipment puts itself on. Which one comes first depends on the order in which chests are opened.
        for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
            text += Save().GetAvatarSaveData().GetAvatarEquipment(slot) ? " worn" : " nothing";
        }
        return text;
    }

    void Act() {
        GameManager& game = *GameManager::Instance();
        if (Manager().CurrentGameState().StateId() != GameStateId::Shop) {
            auto& links = dynamic_cast<Engine::AttributionStandIn&>(Engine::Attribution::Instance());
            random_.Next(2) ? links.OpenLink("game://open?action=switch_menu&target=chests")
                            : game.ChangeGameState(GameStateId::Shop);
            return;
        }
        if (const auto* popup = Shown<ChestPurchaseConfirmationPopup>()) {
            const auto& offers = popup->Part("Offers").Children();
            const Engine::SceneObject& offer = *offers.at(random_.Next(2));
            Tap(offer, "Buy", 3);
        }
        const Engine::SceneObject& shop = Shown<NewShopGameStateController>()->Object();
        shop.Part<UI::TabButton>("ChestsTab").Open();  // the shop begins with offers, if no chest is there to be opened
        if (Interrupt(random_, 400)) return;
        if (random_.Next(8) > 0) return;
        // Two fingers on two chests, and on the buttons of what opens.
        const auto& items = shop.Part("Chests").Part("Items").Children();
        for (int finger = 0; finger < 2 && items.size() > 0; ++finger) {
            const Engine::SceneObject& item = *items.at(random_.Next(static_cast<int>(items.size())));
            // All games buy golden chests for their gems, so that they end with the same.
            const bool sellsOther = item.Name() == Engine::Enum::Name(ChestId::VIP_PICK) &&
                                    !Save().GetChestsSaveData().AnyChest(ChestId::VIP_PICK);
            if (!sellsOther) Tap(item, "Buy");
        }
        for (const char* button : {"OpenMany", "OpenFirst", "OpenOne", "Claim", "Claim"}) {
            if (random_.Next(2)) Tap(shop.Part("Opening"), button);
        }
        const Engine::SceneObject& wheel = shop.Part("Wheel");
        // Who waits for each reward to land would be interrupted nearly every time.
        auto& land = wheel.Part<Engine::TapGesture>("Land");
        if (wheel.IsActive()) land.Tapped(land);
        // The same rewards are chosen in whatever order they have landed, so that all games end with the same.
        std::vector<MultiRewardItemSlot*> slots = wheel.Part("Slots").GetAllInChildren<MultiRewardItemSlot>();
        std::ranges::sort(slots, {}, [](const MultiRewardItemSlot* slot) {
            const RewardItem& reward = slot->Part<ResourceItemView>("Item").Item();
            return fmt::format("{} {}", reward.NameKey(), reward.count);
        });
        for (MultiRewardItemSlot* slot : slots) {
            if (wheel.Part("Claim").IsActive() && !slot->Selected()) slot->Clicked(*slot);
        }
        Tap(wheel, "Claim", 2);
    }
    void TestBody() override {}

    const std::string folder_;
    Engine::Random random_{static_cast<int>(getpid())};
};

// A player who is killed again and again while chests open, at any second, ends with the same as another one who isn't.
TEST(KilledChests, EachIsPaidAndGivesOnce) {
    ExpectSameAfterKills([](const std::string& folder) { Game(folder).Earn(); },
                         [](const std::string& folder, std::atomic<int>& seconds, bool) { Game(folder).Play(seconds); },
                         6, 12, 3);
}

}  // namespace
}  // namespace Qarn
