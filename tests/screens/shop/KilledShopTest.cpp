/*
 * Plays a shopping trip with double taps, and in the hurried runs also with interruptions and a
 * store that loses, repeats or delays its answers. Earn() prepares a save in a folder, and Play()
 * opens the same folder in a new Game, acts until IsDone() and writes the possessions to a result
 * file. Act() decides by the screen and the popup that are shown and remembers no step, so a run
 * can go on from the save after a kill at any point.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "engine/services/StoreStandIn.h"
#include "screens/shop/NewShopGameStateController.h"
#include "shop/NewShopGameStateData.h"
#include "shop/offers/ShopOffer.h"
#include "shop/purchases/IAPManager.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/Schedules.h"
#include "support/TemporaryFolder.h"
#include "ui/kit/TabButton.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/purchases/ShopOfferItemView.h"

namespace Qarn {
namespace {

using Engine::StoreStandIn;

// Buys one of each kind that the shop has, with double taps, in a store whose answers get lost.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}), folder_(folder) {}

    void Earn() {
        WinFirstBattle();
        Save().SetAvatarLevel(8);
        Save().AddCurrency(CurrencyType::Gems, 300, "Test");
        const auto offer = [](SpecialOfferSlot slot, const char* id) {
            auto content = SpecialOffersSaveData::CreateSlot(SpecialOfferContent::Item(id));
            Save().GetSpecialOffersSaveData().AddSlot(slot, std::move(*content));
        };
        offer(SpecialOfferSlot::Daily, "daily_gold");
        offer(SpecialOfferSlot::Avatar, "avatar_5");
        // Play() runs in another Game on the same folder, so what is earned here has to be in the
        // save before this one goes.
        Store();
    }

    // Ends when the shop has no more offers, and writes down what the player has and has paid.
    void Play(std::atomic<int>& seconds, bool isHurried) {
        isHurried_ = isHurried;
        PlayUntilIdle(seconds, [this] {
            // Set again before each step, because an answer from the server can bring other
            // schedules, and IsDone() would then judge by the wrong offers.
            SetSchedules({"weekend_chests"}, {"firewood", "thanks"});
            if (IsDone()) return false;
            Act();
            return true;
        });
        std::ofstream(folder_ + "/result") << Possessions();
    }

private:
    static bool HasGems() { return Save().GetPlayerTracker().AlreadyGotOneTimeOffer("gems_100"); }
    static bool HasSubscription() { return Save().GetAnnuitiesSaveData().HasGemsAnnuity("month"); }
    static int OpenOrders() {
        int open = 0;
        for (const auto& order : StoreStandIn::LoadOrders()) open += order.state == StoreStandIn::State::Open;
        return open;
    }
    // An empty list of offers isn't enough: the store must have its packs on sale, and no order
    // may be open, as an open one can still change what the player has.
    static bool IsDone() {
        return IAPManager::IsSold("gems_100") && HasGems() && HasSubscription() && ShopOffer::GetAll().empty() &&
               OpenOrders() == 0;
    }
    // Goods that are given twice show in the amounts. A pack that is paid twice shows in the
    // number of orders, even if it was given once. Orders are counted by their ids: A, A and B
    // make two.
    static std::string Possessions() {
        std::set<std::string> orders;  // the store can tell one twice
        for (const StoreStandIn::Order& order : StoreStandIn::LoadOrders()) orders.insert(order.orderId);
        std::string text = fmt::format("gold {} gems {} orders {}", Save().GetCurrency(CurrencyType::Gold),
                                       Save().GetCurrency(CurrencyType::Gems), orders.size());
        for (const MaterialId material : Engine::Enum::Values<MaterialId>()) {
            text += fmt::format(" {}", Save().GetMaterial(material));
        }
        for (const ChestId chest : {ChestId::GOLD, ChestId::VIP_PICK}) {
            text += fmt::format(" {}", Save().GetChestsSaveData().GetChestCount(chest));
        }
        return text;
    }

    void Act() {
        GameManager& game = *GameManager::Instance();
        if (Manager().CurrentGameState().StateId() != GameStateId::Shop) {
            const auto page = random_.Next(2) ? ShopCategory::Offers : ShopCategory::Gems;
            return game.ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(page));
        }
        // Comes before the pause below, so that an interruption can also hit the steps in which
        // the player only waits.
        if (isHurried_ && Interrupt(random_, 300)) return;
        // Next(6) gives 0 to 5, so about five of six steps pass without a tap and popups and
        // answers get time to appear.
        if (random_.Next(6) > 0) return;
        const CustomClosablePopup* popup = Shown<UI::YesNoPopup>();  // in front of the one that waits for the store
        if (!popup) popup = Shown<CustomClosablePopup>();
        if (popup) {
            // The fault must be in place before the tap on Yes, as it is the next answer that it
            // spoils.
            if (popup->Object().FindPart("Yes")) SpoilAnswer();
            // The first button that takes the tap ends the step. The order matters: a question is
            // agreed to before it could be closed.
            for (const char* button : {"Yes", "Ok", "Claim", "Close"}) {
                if (Tap(popup->Object(), button, 2)) return;
            }
            return;
        }
        const Engine::SceneObject& shop = Shown<NewShopGameStateController>()->Object();
        shop.Part<UI::TabButton>(random_.Next(2) ? "OffersTab" : "GemsTab").Open();
        const auto tiles = shop.GetAllInChildren<ShopOfferItemView>();
        if (!tiles.empty()) Tap(tiles[random_.Next(static_cast<int>(tiles.size()))]->Object(), "Buy", 2);
        // gems_100 stays on sale after the first purchase. Without isBought, each run would buy it
        // a different number of times and the results would differ.
        for (const auto& [pack, isBought] : {std::pair{"gems_100", HasGems()}, {"gems_daily", HasSubscription()}}) {
            const Engine::SceneObject* tile = shop.FindPart(pack);
            if (tile && !isBought) Tap(*tile, "Buy", 2);
        }
    }
    void SpoilAnswer() {
        if (!isHurried_) return;
        auto& store = dynamic_cast<StoreStandIn&>(Engine::Store::Instance());
        // 0 to 3 bring one fault each and 4 to 9 none, so that enough purchases go through for the
        // run to end.
        const int fault = random_.Next(10);
        if (fault == 0) store.FailNext(std::runtime_error("the store has a problem"));
        if (fault == 1) store.LoseNextAnswer();
        if (fault == 2) store.RepeatNext();
        if (fault == 3) store.DelayNext(0.5);
    }
    void TestBody() override {}

    const std::string folder_;
    // Turns on interruptions and faults of the store. The test passes isKilled for it, so the run
    // that isn't killed shops undisturbed.
    bool isHurried_ = false;
    // The process id as seed lets a process that starts after a kill choose differently from the
    // one before.
    Engine::Random random_{static_cast<int>(getpid())};
};

// A player who is killed again and again while they buy, ends with the same as another one who isn't.
TEST(KilledShop, EachOfferIsPaidAndGivenOnce) {
    ExpectSameAfterKills([](const std::string& folder) { Game(folder).Earn(); },
                         [](const std::string& folder, std::atomic<int>& seconds, bool isKilled) {
                             Game(folder).Play(seconds, isKilled);
                         },
                         4, 10, 3);
}

}  // namespace
}  // namespace Qarn
