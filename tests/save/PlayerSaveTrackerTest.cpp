/*
 * Feeds a PlayerSaveTracker with JSON and a chosen day, and checks which attribution events it
 * sends and what it saves. The tracker is given nothing but a change callback, so SetDay must set
 * the clock before a call that depends on the day. Events sent through send_ collect in events_,
 * which TakeEvents empties, so each check sees new events alone.
 */
#include "save/PlayerSaveTracker.h"

#include <gmock/gmock.h>

#include <optional>
#include <string>
#include <vector>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "network/NetworkTimeManager.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;
using testing::ElementsAre;

class PlayerSaveTrackerTest : public testing::Test {
protected:
    // Returns the events that were sent since the last call.
    std::vector<std::string> TakeEvents() { return std::exchange(events_, {}); }
    // Starts the game on this day.
    void SetDay(int day) {
        // The time source stands still, so it is 18:00 for as long as the day is set. A new clock
        // for each call also lets a test go back, as from day 400 to day 3.
        clock_.emplace([] { return TimeSpan(); })
            .SetNetworkTimestamp(DateTime(2024, 5, 1, 18) + TimeSpan::FromDays(day));
    }

    Engine::App app_;
    int changes_ = 0;
    PlayerSaveTracker tracker_{[this] { ++changes_; }};
    std::vector<std::string> events_;
    PlayerSaveTracker::SendAttributionEvent send_ = [this](const std::string& name) { events_.push_back(name); };
    std::optional<NetworkTimeManager> clock_;
};

TEST_F(PlayerSaveTrackerTest, SendsTheDayAfterTheInstallationOnce) {
    // On the day 400 the server's clock was wrong.
    for (const int day : {0, 1, 1, 2, 400, 3, 7, 30, 31}) {
        SetDay(day);
        tracker_.SendAttributionRetention(send_);
    }
    EXPECT_THAT(TakeEvents(), ElementsAre("D1", "D3", "D7", "D30"));

    // Day 400 comes first here and is taken for the installation. D1 on day 1 shows that the
    // earlier day 0 has replaced it.
    PlayerSaveTracker installedInTheFuture([] {});
    SetDay(400);
    installedInTheFuture.SendAttributionRetention(send_);
    for (const int day : {0, 1}) {
        SetDay(day);
        installedInTheFuture.SendAttributionRetention(send_);
    }
    EXPECT_THAT(TakeEvents(), ElementsAre("D1"));
}

TEST_F(PlayerSaveTrackerTest, SendsEachVipLevelOnce) {
    // Counting up from this level would send two billion events, but the first one sent is level
    // 1. Loading and the repeated level 3 are no changes, hence the 2 below.
    tracker_.Load(ParseJson(R"({"AppsFlyerVipLevel": -2000000000})"));
    tracker_.SendAttributionVipLevel(2, send_);
    tracker_.SendAttributionVipLevel(3, send_);
    tracker_.SendAttributionVipLevel(3, send_);
    EXPECT_THAT(TakeEvents(), ElementsAre("vip_level_1", "vip_level_2", "vip_level_3"));
    EXPECT_EQ(changes_, 2);
}

TEST_F(PlayerSaveTrackerTest, KeepsTheLatestPurchases) {
    Json loaded = Json::Array();
    for (int i = 0; i < 25; ++i) loaded.Append(Json::Object("Identifier", std::to_string(i)));
    tracker_.Load(Json::Object("LatestPurchases", std::move(loaded), "Purchases", Json::Object("gems", 2)));
    tracker_.PurchaseAdd("gems", DateTime(2024, 5, 1));

    const Json saved = tracker_.Save();
    const std::vector<Json>& latest = saved["LatestPurchases"].Values();
    ASSERT_EQ(latest.size(), 20u);
    // 25 loaded purchases and a new one make 26, so the oldest six, 0 to 5, are dropped. The count
    // of 3 is the loaded 2 plus 1 and doesn't depend on this list.
    EXPECT_EQ(latest.front()["Identifier"].AsText(), "6");
    EXPECT_EQ(latest.back()["Identifier"].AsText(), "gems");
    EXPECT_EQ(tracker_.PurchaseCount("gems"), 3);
}

TEST_F(PlayerSaveTrackerTest, GivesTheBonusesOfOneTimeOffersASecondTime) {
    tracker_.Load(ParseJson(R"({"OneTimeOffers": ["gems"]})"));
    EXPECT_TRUE(tracker_.MinorBonusEligible("gems"));
    tracker_.AddOneTimeOffer("gems");
    tracker_.Load(tracker_.Save());
    EXPECT_FALSE(tracker_.MinorBonusEligible("gems"));
}

}  // namespace
}  // namespace Qarn
