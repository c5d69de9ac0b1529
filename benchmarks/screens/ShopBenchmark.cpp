/*
 * Times the shop: opening it, opening single pages, and frames of the offers, the wheel and the
 * chests. Every benchmark builds its own Shop, which starts a new player, adds chests and leaves
 * the screen open after one frame. FillWithOffers replaces the gifts and schedules of the running
 * game, and OpenPage is the loop shared by the benchmarks of single pages. A page is chosen by
 * passing its data to the screen before ShowMenu.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <memory>
#include <string>

#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/ChestMultiRewardWheelSpinner.h"
#include "screens/shop/NewShopGameStateController.h"
#include "screens/shop/NewestChestLock.h"
#include "shell/GameManager.h"
#include "shop/offers/ScheduleManager.h"
#include "support/NewPlayer.h"
#include "support/OpenAssault.h"

namespace Qarn {
namespace {

constexpr float Frame = 1 / 60.0f;

// The shop for a player who has all kinds of chests.
class Shop {
public:
    Shop() {
        StartAsNewPlayer(app);
        for (const ChestId id :
             {ChestId::DAILY, ChestId::TIMED_4_HOUR, ChestId::STAR, ChestId::GOLD, ChestId::VIP_PICK}) {
            // Enough for OpenChests, which opens ten at a time and would need 100,000 rounds to
            // use them up. That benchmark subtracts what is left from this same number, so both
            // must change together.
            GameManager::PlayerSave()->GetChestsSaveData().AddChest(id, 1'000'000);
        }
        screen = &Instantiate(Engine::Template::Require("screens/Shop/Shop")).Require<NewShopGameStateController>();
        screen->ShowMenu();
        app.Step(Frame);
    }

    Engine::App app;
    NewShopGameStateController* screen = nullptr;
};

// With the first frame. Should take less than 8 ms.
void OpenShop(benchmark::State& state) {
    Shop shop;
    for (auto _ : state) {
        state.PauseTiming();
        shop.screen->HideMenu();
        shop.app.Step(Frame);
        state.ResumeTiming();
        shop.screen->ShowMenu();
        shop.app.Step(Frame);
    }
}
BENCHMARK(OpenShop)->Unit(benchmark::kMillisecond);

// The page with twenty offers: gifts of six rewards, half of them cards.
void FillWithOffers(Shop& shop) {
    std::string gifts, schedules;
    for (int i = 0; i < 20; ++i) {
        // The gift and its schedule get the same id, which ties them together. The comma comes
        // before every entry but the first, so the joined text is a valid JSON list without a
        // comma at either end.
        const std::string id = "gift" + std::to_string(i), comma = i > 0 ? "," : "";
        gifts += comma + R"({"Id": ")" + id + R"(", "TitleKey": "SHOP_GIFT_PARTY", "TextKey": "SHOP_GIFT_PARTY_TEXT",
            "Rewards": {"RewardItems": [{"Type": "GOLD", "Count": 500}, {"Type": "GEMS", "Count": 25},
                {"Type": "CHEST", "Count": 1, "Params": {"ChestId": "GOLD"}},
                {"Type": "CARD", "Count": 1, "Params": {"Base": "TOWER_ARCHER", "Rarity": "COMMON"}},
                {"Type": "CARD", "Count": 1, "Params": {"Base": "UNIT_TEMPLAR", "Rarity": "COMMON"}},
                {"Type": "CARD", "Count": 1, "Params": {"Base": "SPELL_FREEZE", "Rarity": "COMMON"}}]}})";
        schedules += comma + R"({"Id": ")" + id + R"(", "Type": "SpecialGiftSchedule",
            "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-09T00:00:00Z"})";
    }
    using GameConfigs::LibraryManager;
    const auto& files = GameManager::Instance()->LibraryManager()->Files();
    // Loads the gifts into the record that the library already holds, in place of a file. The list
    // must contain a file of this name, as the result of the search is used at once.
    std::ranges::find(files, LibraryManager::SPECIAL_GIFTS_DATA_FILE, &GameConfigs::ConfigFile::name)
        ->record->Load(ParseJson("{\"Gifts\": [" + gifts + "]}"));
    GameManager::Instance()->ScheduleManager()->SetSchedules(ParseJson("{\"schedules\": [" + schedules + "]}"));
    // The constructor of Shop left the menu open. It is closed here so that the next ShowMenu
    // opens the page with the new offers.
    shop.screen->HideMenu();
    shop.app.Step(Frame);
}

// Measures choosing the page, showing it and its first frame. Hiding it and the frame after that
// are not timed, and the menu is hidden when the loop ends.
void OpenPage(benchmark::State& state, Shop& shop, ShopCategory page) {
    for (auto _ : state) {
        shop.screen->ObtainData(std::make_shared<NewShopGameStateData>(page));
        shop.screen->ShowMenu();
        shop.app.Step(Frame);
        state.PauseTiming();
        shop.screen->HideMenu();
        shop.app.Step(Frame);
        state.ResumeTiming();
    }
}

// With the first frame. Should take less than 8 ms.
void OpenOffers(benchmark::State& state) {
    Shop shop;
    FillWithOffers(shop);
    OpenPage(state, shop, ShopCategory::Offers);
}
BENCHMARK(OpenOffers)->Unit(benchmark::kMillisecond);

// The same for the cards that are forged from shards.
void OpenShards(benchmark::State& state) {
    Shop shop;
    GameManager::PlayerSave()->AddMaterial(MaterialId::SHARD_RARE, 50);
    OpenAssault();
    OpenPage(state, shop, ShopCategory::Shards);
    // OpenPage left the menu hidden, so the page is opened once more to count its cards. If there
    // aren't three, the benchmark reports an error, so that the time of an incomplete page isn't
    // taken for a result.
    shop.screen->ObtainData(std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
    shop.screen->ShowMenu();
    if (shop.screen->Part("Shards").Part("Items").Children().size() != 3) state.SkipWithError("cards are missing");
}
BENCHMARK(OpenShards)->Unit(benchmark::kMillisecond);

// A frame of that page. Should take less than 0.5 ms.
void ShowOffers(benchmark::State& state) {
    Shop shop;
    FillWithOffers(shop);
    shop.screen->ObtainData(std::make_shared<NewShopGameStateData>(ShopCategory::Offers));
    shop.screen->ShowMenu();
    // The page stays open, so an iteration is one frame and nothing else. The first of them is the
    // frame that follows ShowMenu.
    for (auto _ : state) shop.app.Step(Frame);
}
BENCHMARK(ShowOffers)->Unit(benchmark::kMillisecond);

// Draws all that will ride past, with the first frame. Should take less than 8 ms.
void StartWheel(benchmark::State& state) {
    Shop shop;
    shop.screen->Part("Wheel").SetActive(true);
    for (auto _ : state) {
        // The same wheel is set up anew each time without a pause, so replacing the previous cards
        // is part of the time.
        shop.screen->Part<ChestMultiRewardWheelSpinner>("Wheel").InitCardWheel(ChestId::GOLD);
        shop.app.Step(Frame);
    }
}
BENCHMARK(StartWheel)->Unit(benchmark::kMillisecond);

// A frame while ten chests open. Should take less than 1 ms.
void OpenChests(benchmark::State& state) {
    constexpr int Frames = 360;
    Shop shop;
    shop.screen->Part("Opening").SetActive(true);
    auto& opening = shop.screen->Part<NewestChestLock>("Opening");
    const auto& chests = GameManager::PlayerSave()->GetChestsSaveData();
    int frame = 0;
    for (auto _ : state) {
        // Starts a new opening at iterations 0, 360, 720 and so on, which is every six seconds of
        // game time at 60 frames a second. Opening the chests and handing over the rewards is not
        // timed, but the frames that show them are.
        if (frame++ % Frames == 0) {
            state.PauseTiming();
            opening.DisplayReward(ChestId::STAR, ChestOpener::Open(ChestId::STAR, 10));
            state.ResumeTiming();
        }
        shop.app.Step(Frame);
    }
    // Tells how many chests were used: 1000 iterations start three openings of ten, which makes
    // 30.
    state.counters["chests"] = 1'000'000 - chests.GetChestCount(ChestId::STAR);
}
BENCHMARK(OpenChests)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
