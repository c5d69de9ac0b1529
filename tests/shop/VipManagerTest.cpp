/*
 * Checks how purchases and compensation add up to VIP points, which level the points give and
 * which benefits and daily gifts follow from it. The fixture configures five levels and one or
 * more products for each kind of offer, and Buy records a purchase in the player tracker without
 * going through a store. Points are worked out from these records, so a purchase takes effect on
 * levels, events and limits without a further call.
 */
#include "shop/VipManager.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "cards/CurrencyUtils.h"
#include "cards/chests/ChestsUtils.h"
#include "cards/rewards/RewardItem.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ShopEvents.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using GameConfigs::LibVIP;

class VipManagerTest : public SaveTest {
protected:
    VipManagerTest() {
        // Levels 2 and 3 both need 50 points on purpose, so a player can pass over level 2 but
        // never stop there.
        Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [
            {}, {"Points": 10, "MerchantSlots": 2, "EnergyCapBonus": 5}, {"Points": 50, "VipChestAvailable": true},
            {"Points": 50, "MerchantSlots": 4}, {"Points": 200, "BattleTicketCapBonus": 1}]})");
        Configure(Configuration::SHOP_ITEMS_DATA_FILE,
                  R"({"ShopItems": [{"ProductIdentifier": "gems", "VipPoints": 4, "Content": {}}]})");
        // Purchases are found by the IAPId, not by the Id of the offer.
        Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [
            {"Id": "a", "VipPoints": 7, "PaymentMethod": {"Type": "IAP", "IAPId": "offer"}},
            {"Id": "b", "VipPoints": 1000, "PaymentMethod": {"Type": "Gems", "GemsCost": 5}}]})");
        Configure(Configuration::STARTER_KITS_DATA_FILE, R"({"Kits": [{"IAPId": "kit", "VipPoints": 11}]})");
        Configure(Configuration::TIMED_OFFERS_DATA_FILE, R"({
            "Offers": [{"PackageId": "weekend", "VipPoints": 50}, {"PackageId": "not_in_the_store", "VipPoints": 3}],
            "IAPMap": {"weekend_1": "weekend", "weekend_2": "weekend"}})");
    }
    static void Buy(const std::string& id) {
        Document().GetPlayerTracker().PurchaseAdd(id, NetworkTimeManager::Instance().CurrentTime());
    }
};

TEST_F(VipManagerTest, AddsUpAllPurchases) {
    // Repeated purchases count each time, an offer that no store product maps to still counts, and
    // an unknown id adds nothing.
    for (const char* id : {"gems", "gems", "offer", "kit", "weekend", "not_in_the_store", "unknown"}) Buy(id);
    VipManager::AddCompensationPoints(100);
    // The sum is 8 + 7 + 11 + 50 + 3 + 100 = 179.
    EXPECT_EQ(VipManager::VipPoints(), 2 * 4 + 7 + 11 + 50 + 3 + 100);
}

TEST_F(VipManagerTest, PointsDecideTheLevel) {
    // The highest level whose points are reached wins, so 50 gives level 3. Negative points give
    // level 0, and points beyond the last level stay at 4.
    const std::pair<int, int> cases[] = {{-5, 0}, {0, 0}, {9, 0}, {10, 1}, {49, 1}, {50, 3}, {200, 4}, {1'000'000, 4}};
    for (const auto& [points, level] : cases) EXPECT_EQ(VipManager::VipLevelForPoints(points), level) << points;
    // Levels outside the table are clamped to its first or last entry.
    EXPECT_EQ(VipManager::GetVipPointsOfLevel(-1), 0);
    EXPECT_EQ(VipManager::GetVipPointsOfLevel(99), 200);
    // The lowest level with at least this many is returned: level 1 has 2 slots, level 3 has 4.
    EXPECT_EQ(VipManager::LevelWith(&LibVIP::merchantSlots, 3), 3);
    EXPECT_EQ(VipManager::LevelWith(&LibVIP::merchantSlots, 5), 0) << "no level has so many";
    EXPECT_EQ(VipManager::LevelWith(&LibVIP::vipChestAvailable), 2);
}

TEST_F(VipManagerTest, TellsOfEachRiseOnce) {
    std::vector<std::string> events;
    const auto updates = GlobalNotifier::Instance().SubscribeOn(
        VipUpdatedEvent::Name, [&](const ResourceEvent& event) { events.push_back(std::to_string(event.NewValue())); });
    const auto rises = GlobalNotifier::Instance().SubscribeOn(VipLevelUpEvent::Name, [&](const VipLevelUpEvent& event) {
        events.push_back(std::to_string(event.OldLevel()) + " to " + std::to_string(event.NewLevel()));
    });
    Buy("gems");
    Buy("kit");
    Buy("weekend");
    Buy("gems");
    // The points run 4, 15, 65, 69. An update comes before the rise that it causes, a jump over
    // level 2 is told as one rise, and the last purchase changes only the points.
    EXPECT_THAT(events, testing::ElementsAre("4", "15", "0 to 1", "65", "1 to 3", "69"));
}

TEST_F(VipManagerTest, BenefitsCountAtOnce) {
    EXPECT_EQ(CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::Energy, 1), 0);
    // 10 points reach level 1, whose bonus of 5 is added to a limit of 0.
    RewardItem{RewardItemType::VIP, 10, {}}.AddToPlayerSave();
    EXPECT_EQ(CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::Energy, 1), 5);
    EXPECT_FALSE(ChestsUtils::IsAvailable(ChestAvailabilityType::VIP_CHEST));
    EXPECT_EQ(Document().Save()["Diagnostics"]["VipLevel"].AsInt(), 1) << "the server gives benefits, too";
    // 10 + 190 = 200 points reach level 4.
    VipManager::AddCompensationPoints(190);
    EXPECT_EQ(CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::BattleTicket, 1), 1);
}

TEST_F(VipManagerTest, ADailyGiftWaitsInTheInbox) {
    Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [{}, {"Points": 10, "DailyAutomatonCharges": 2}]})");
    const Engine::DateTime midnight(2024, 5, 3, 0, 0, 0, Engine::DateKind::Utc);
    const auto hours = [](double count) { return Engine::TimeSpan::FromHours(count); };
    // The cases build on each other: points and the day of the last gift stay in the document, and
    // only the inbox is emptied in between.
    struct {
        const char* what;
        Engine::DateTime time;
        int points;
        std::size_t gifts;
    } const cases[] = {
        {"no VIP", midnight - hours(1), 0, 0},
        {"the first purchase", midnight - hours(0.5), 10, 1},
        {"the last second of the day", midnight - Engine::TimeSpan::FromSeconds(1), 0, 0},
        {"the next day", midnight, 0, 1},
        {"later on it", midnight + hours(23), 0, 0},
        {"a clock that is ahead", midnight + hours(24 * 400), 0, 1},
        {"which is corrected", midnight + hours(25), 0, 0},
        {"and a day later", midnight + hours(49), 0, 1},
    };
    for (const auto& [what, time, points, gifts] : cases) {
        NetworkTimeManager clock([this] { return deviceTime_; });  // the game is started again
        clock.SetNetworkTimestamp(time);
        if (points > 0) VipManager::AddCompensationPoints(points);
        InboxSaveData& inbox = Document().GetInboxSaveData();
        inbox.Load(ParseJson("{}"));
        // The second check in the same second must not bring another gift.
        for (int second = 0; second < 2; ++second) VipManager::CheckVipDailyGift();
        // A gift dated 400 days ahead holds the next one back for the first start after the
        // correction only, not until that date is reached.
        ASSERT_EQ(inbox.InboxMessages().Size(), gifts) << what;
        // With an empty inbox there is no first message to read below.
        if (gifts == 0) continue;
        const InboxMessage& message = inbox.InboxMessages().begin()->second;
        EXPECT_EQ(message.type, InboxMessageType::DailyVip);
        EXPECT_EQ(message.rewardList,
                  (RewardItemList{{RewardItemType::MATERIAL, 2, MaterialId::ITEM_AUTOMATON_CHARGE_1}}));
    }
}

}  // namespace
}  // namespace Qarn
