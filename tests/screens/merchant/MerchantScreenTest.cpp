/*
 * Taps the merchant's buttons and compares the save, the labels and the number of popups with the
 * goods of the current generation. The fixture gives the player round sums and then shows the
 * screen, and the tests pick a slot by its reward and currency. One test sends touches through a
 * camera instead, and another builds a MerchantSlot from a table of cases. The last two change the
 * day or the save while the screen is open, to see what an outdated price on a button does.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "config/LibShopItemsData.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "notifications/BadgeUtils.h"
#include "screens/merchant/MerchantGameStateController.h"
#include "shop/MerchantUtils.h"
#include "shop/VipManager.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

using GameConfigs::LibMerchantItem;

class MerchantScreenTest : public PlayerTest {
protected:
    MerchantScreenTest() {
        Save().AddCurrency(CurrencyType::Gold, 100'000 - Gold(), "Test");
        Save().AddCurrency(CurrencyType::Gems, 1000 - Gems(), "Test");
        screen_ =
            &Instantiate(Engine::Template::Require("screens/Merchant/Merchant")).Require<MerchantGameStateController>();
        screen_->ShowMenu();
    }

    static int Gold() { return Save().GetCurrency(CurrencyType::Gold); }
    static MerchantSaveData& Bought() { return Save().GetMerchantSaveData(); }
    // Asks for the generation with each call, so after midnight the same slot number can give
    // another item. Keep a reference to the item if the old one is still needed.
    static auto Goods() {
        return GameManager::Instance()->LibraryManager()->MerchantData().GetItemsForGeneration(
            MerchantUtils::GetGeneration());
    }
    // The first slot with such goods.
    static std::int32_t SlotOf(RewardItemType type, CurrencyType currency) {
        // Kept in a local, as the found iterator and begin() must be of the same vector. Without a
        // match the result is goods.size(), which is no valid slot, so ask only for a pair that is
        // on sale.
        const auto goods = Goods();
        return static_cast<std::int32_t>(std::ranges::find_if(goods,
                                                              [&](const LibMerchantItem* item) {
                                                                  return item->reward.type == type &&
                                                                         item->currencyType == currency;
                                                              }) -
                                         goods.begin());
    }
    Engine::SceneObject& Slot(std::int32_t slot) const { return *screen_->Part("Goods").Children().at(slot); }
    // Taps even a button that has just gone, as the second touch of a double tap does.
    void Tap(std::int32_t slot, int times = 1) const {
        for (int i = 0; i < times; ++i) Slot(slot).Part<Engine::Button>("Buy").Tap();
    }
    std::string TextOf(std::int32_t slot, const char* part) const {
        return Slot(slot).Part<Engine::Label>(part).Text();
    }
    static int PopupCount() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }

    Engine::Ref<MerchantGameStateController> screen_;
};

TEST_F(MerchantScreenTest, GoldIsPaidAtOnceAndEachOneCostsMore) {
    const std::int32_t slot = SlotOf(RewardItemType::MATERIAL, CurrencyType::Gold);
    const LibMerchantItem& item = *Goods()[slot];
    const int price = item.cost, quota = item.purchaseQuota;
    Tap(slot);
    EXPECT_EQ(Gold(), 100'000 - price);
    EXPECT_EQ(TextOf(slot, "Buy/Content/Text"), std::to_string(price + item.costIncrement));
    // With the tap above these are quota + 2 taps, so the last two find the slot sold out and must
    // neither cost anything nor open a popup.
    Tap(slot, quota + 1);
    EXPECT_EQ(Gold(), 100'000 - quota * price - quota * (quota - 1) / 2 * item.costIncrement);
    EXPECT_EQ(item.reward.OwnedCount(), quota * item.reward.count);
    EXPECT_TRUE(Slot(slot).Part("SoldOut").IsActive());
    EXPECT_EQ(TextOf(slot, "Left"), "0 / " + std::to_string(quota));
    EXPECT_EQ(PopupCount(), 0);
}

TEST_F(MerchantScreenTest, ADoubleTapBuysOnce) {
    Engine::SceneObject& camera = Engine::SceneObject::Create("camera");
    camera.Add<Engine::Camera>().SetSize(Engine::Canvas::Height / 2);
    camera.Add<Engine::TouchLayer>();
    Wait(0.5f);
    const std::int32_t slot = SlotOf(RewardItemType::MATERIAL, CurrencyType::Gold);
    const Engine::Vec2 button = Slot(slot).Part("Buy").GetRectTransform().WorldBounds().Center();
    for (const int bought : {1, 2}) {
        for (int i = 0; i < 2; ++i) {
            // World positions count from the middle of the screen and touches from its corner, so
            // half the size is added: on a screen of 1000 x 600, a button at (100, -50) is touched
            // at (600, 250).
            Engine::Touches::Press(0, Engine::Screen::Size() / 2.0f + button);
            Wait(0.05f);
            Engine::Touches::Release(0);
            Wait(0.05f);
        }
        EXPECT_EQ(Bought().GetCountForSlot(slot), bought);
        // The two presses above are 0.1 seconds apart. This pause makes the next press a tap of
        // its own, so the second round ends with a count of 2, not 1.
        Wait(0.3f);
    }
}

TEST_F(MerchantScreenTest, GemsNeedASecondTap) {
    const std::int32_t slot = SlotOf(RewardItemType::GOLD, CurrencyType::Gems);
    Tap(slot);
    EXPECT_EQ(Gems(), 1000);
    // The first of these completes the purchase. All four taps together must take the price once.
    Tap(slot, 3);
    EXPECT_EQ(Gems(), 1000 - Goods()[slot]->cost);
    EXPECT_EQ(Gold(), 100'000 + Goods()[slot]->reward.count);
}

TEST_F(MerchantScreenTest, WhoCannotPayKeepsAll) {
    Save().SubtractCurrency(CurrencyType::Gold, Gold(), "Test");
    Save().SubtractCurrency(CurrencyType::Gems, Gems(), "Test");
    int popups = 0;
    for (std::int32_t slot = 0; slot < static_cast<std::int32_t>(Goods().size()); ++slot) {
        if (!Slot(slot).Part("Buy").IsActive()) continue;
        // The first tap on a gem slot doesn't try to pay yet, so the lack of gems only shows with
        // the second.
        Tap(slot, Goods()[slot]->currencyType == CurrencyType::Gems ? 2 : 1);
        EXPECT_EQ(Bought().GetCountForSlot(slot), 0);
        EXPECT_EQ(PopupCount(), ++popups) << "says what is missing";
    }
    EXPECT_GT(popups, 4);
}

TEST_F(MerchantScreenTest, SlotsAreOpenLockedOrSoldOut) {
    LibMerchantItem item;
    item.cost = 100;
    item.costIncrement = 50;
    item.purchaseQuota = 2;
    constexpr std::int32_t Index = 3;
    // The item has a quota of 2, so left is 2 - bought but not below 0, and cost is 100 + 50 *
    // bought even beyond the quota: 3 bought give 0 and 250. A slot is locked while
    // playersVipSlots is below vipSlots, and then it isn't for sale, whatever is left.
    struct Case {
        std::int32_t vipSlots, bought, playersVipSlots, left, cost;
        bool isLocked, isForSale;
    };
    for (const Case& each :
         {Case{0, 0, 0, 2, 100, false, true}, Case{0, 1, 0, 1, 150, false, true}, Case{0, 2, 0, 0, 200, false, false},
          Case{0, 3, 0, 0, 250, false, false}, Case{1, 0, 0, 2, 100, true, false}, Case{2, 2, 1, 0, 200, true, false},
          Case{1, 0, 1, 2, 100, false, true}, Case{2, 1, 2, 1, 150, false, true}}) {
        SCOPED_TRACE(testing::Message() << each.vipSlots << " " << each.bought << " " << each.playersVipSlots);
        item.vipSlots = each.vipSlots;
        // Setting the generation, even to the same value, has to clear the counts. Otherwise those
        // of earlier cases would add up: the third case would start with 1 and end with 3.
        Bought().SetGeneration(Bought().Generation());
        for (int i = 0; i < each.bought; ++i) Bought().IncrementCountForSlot(Index);
        const auto levelWith = [](std::int32_t slots) {
            return VipManager::LevelWith(&GameConfigs::LibVIP::merchantSlots, slots);
        };
        Save().GetVipSaveData().SetVipPointsCompensation(
            VipManager::GetVipPointsOfLevel(levelWith(each.playersVipSlots)));
        const MerchantSlot slot = MerchantSlot::Of(item, Index);
        EXPECT_EQ(slot.left, each.left);
        EXPECT_EQ(slot.cost, each.cost);
        EXPECT_EQ(slot.IsForSale(), each.isForSale);
        EXPECT_EQ(slot.missingVipLevel, each.isLocked ? std::optional(levelWith(each.vipSlots)) : std::nullopt);
    }
}

TEST_F(MerchantScreenTest, ANewDayBringsNewGoodsWhenThePlayerComesAgain) {
    EXPECT_EQ(BadgeUtils::GetMerchantBadgeCount(), 0) << "the player is looking at them";
    const std::int32_t slot = SlotOf(RewardItemType::MATERIAL, CurrencyType::Gold);
    const LibMerchantItem& yesterdays = *Goods()[slot];
    Tap(slot);
    deviceTime_ += Engine::TimeSpan::FromHours(12);  // it's midnight
    EXPECT_EQ(BadgeUtils::GetMerchantBadgeCount(), 1);
    const int gold = Gold();
    // The open screen still sells yesterday's goods at the price on its button, here that of the
    // second piece.
    Tap(slot);
    EXPECT_EQ(Gold(), gold - yesterdays.cost - yesterdays.costIncrement) << "as the button said";
    EXPECT_EQ(yesterdays.reward.OwnedCount(), 2 * yesterdays.reward.count);
    Wait(1.1f);
    EXPECT_FALSE(screen_->Part("Refresh").IsActiveSelf()) << "it would say that they stay for another day";

    screen_->HideMenu();
    screen_->ShowMenu();
    EXPECT_TRUE(screen_->Part("Refresh").IsActiveSelf());
    EXPECT_EQ(BadgeUtils::GetMerchantBadgeCount(), 0);
    EXPECT_EQ(TextOf(slot, "Buy/Content/Text"), std::to_string(Goods()[slot]->cost));
    // This purchase is the 1 that the loop below expects on the first day.
    Tap(slot);
    screen_->HideMenu();
    // After a restart, the clock can have gone back. That brings no second chance, but only the next day.
    std::optional<NetworkTimeManager> clock;
    for (const auto& [day, bought] : {std::pair{1, 1}, {2, 0}}) {
        // The time source stands still at zero, so each clock stays at noon of its day. The second
        // clock replaces the first.
        clock.emplace([] { return Engine::TimeSpan(); })
            .SetNetworkTimestamp({2024, 5, day, 12, 0, 0, Engine::DateKind::Utc});
        screen_->ShowMenu();
        EXPECT_EQ(Bought().GetCountForSlot(slot), bought) << "on day " << day;
        screen_->HideMenu();
    }
}

TEST_F(MerchantScreenTest, AnotherSaveIsNotChargedForWhatTheOldOneShowed) {
    const std::int32_t slot = SlotOf(RewardItemType::MATERIAL, CurrencyType::Gold);
    Tap(slot);
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    const int price = Goods()[slot]->cost, gold = Gold();
    // The new save has bought nothing, but the button still shows a price from the old one. This
    // tap must only correct the label, and the next one pays what it says.
    Tap(slot);
    EXPECT_EQ(Gold(), gold) << "the button said what the third costs";
    EXPECT_EQ(TextOf(slot, "Buy/Content/Text"), std::to_string(price));
    Tap(slot);
    EXPECT_EQ(Gold(), gold - price);
    EXPECT_EQ(Bought().GetCountForSlot(slot), 1);
}

}  // namespace
}  // namespace Qarn
