/*
 * Plays a simulated year of battles and checks that payments match claims and that no slot stops
 * paying. The constructor configures slots and cards and stores a first document. The test then
 * sets a clock for each played day, lets PlayBattle claim and assign, and ends each battle with
 * Store or Restart. The counters travel with the stored document, so they stay comparable to the
 * player's gold and gems after a kill.
 */
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <string>
#include <utility>

#include "config/LibQuestsData.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/base/Random.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;

// Somebody plays for a year, but not every day. Some servers' clocks are wrong, and the game is killed again and again,
// which takes the player back to the document that was stored last.
class YearOfQuestsTest : public SaveTest {
protected:
    static constexpr int Days = 365;
    static constexpr const char* Slots[] = {"slot1", "slot2", "slot3"};
    static constexpr CardBaseId Cards[] = {CardBaseId::TOWER_ARCHER, CardBaseId::TOWER_MORTAR,
                                           CardBaseId::TOWER_ILLUMINATOR};

    YearOfQuestsTest() {
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER", "File": "archer"},
                "DescriptorInfos": [{"Rarity": "COMMON"}]},
            "TOWER_MORTAR": {"BaseDescriptor": {"BaseId": "TOWER_MORTAR", "Group": "TOWER", "File": "cannon"},
                "DescriptorInfos": [{"Rarity": "COMMON"}]},
            "TOWER_ILLUMINATOR": {"BaseDescriptor": {"BaseId": "TOWER_ILLUMINATOR", "Group": "TOWER", "File": "mage"},
                "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
        // A quest pays one gold and a mission one gem, so the player's currencies are themselves
        // counts of the claims. The slot names in both configurations must match Slots, because
        // PlayBattle claims by them.
        const std::string quest =
            R"("Reward": {"Type": "GOLD", "Count": 1}, "Templates": [{"Type": "Win", "TotalBase": 3}])";
        const std::string mission = R"("Missions": {"patrol": {"Duration": 72000000, "Score": 1,
            "Rewards": {"RewardItems": [{"Type": "GEMS", "Count": 1}]}}})";
        Configure(Configuration::QUESTS_DATA_FILE, R"({"QuestSlots": {"slot1": {"Delay": 600000, )" + quest +
                                                       R"(}, "slot2": {"Delay": 21600000, )" + quest +
                                                       R"(}, "slot3": {"Delay": 86400000, )" + quest + "}}}");
        Configure(Configuration::MISSIONS_DATA_FILE,
                  R"({"MissionSlotsDifficultyTitles": {}, "MissionSlots": {"slot1": {)" + mission + R"(}, "slot2": {)" +
                      mission + R"(}, "slot3": {)" + mission + "}}}");
        ResourcesCache::LoadAllTextAssets();
        for (const CardBaseId card : Cards) {
            Document().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
                GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({card, CardRarity::COMMON}));
        }
        // Even the first battle may end in Restart, which needs a stored document that already
        // holds the cards.
        Store();
    }

    // What the player has, and what they should have got for it. A kill takes both back.
    struct Stored {
        Json document;
        int quests = 0, missions = 0;
    };
    void Store() { stored_ = {Document().Save(), quests_, missions_}; }
    void Restart() {
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(stored_.document));
        quests_ = stored_.quests;
        missions_ = stored_.missions;
    }

    void PlayBattle() {
        QuestManager& quests = *GameManager::Instance()->QuestManager();
        MissionsManager& missions = *GameManager::Instance()->MissionsManager();
        quests.Update();
        missions.CheckMissionsState();
        QuestManager::Report({.event = QuestEvent::BattleWin});
        for (const char* slot : Slots) {
            // The second tap finds what the first one left. If it paid without returning a reward,
            // the currency would run ahead of the counter and the checks below would fail.
            for (int finger = 0; finger < 2; ++finger) {
                if (!quests.ClaimQuest(slot).empty()) ++quests_, lastQuest_[slot] = day_;
                if (missions.CompleteSlot(slot)) ++missions_, lastMission_[slot] = day_;
            }
            for (const CardBaseId card : Cards) {
                missions.AssignSlot(slot, {FuseEvolveCardIdentSaveLump({card, CardRarity::COMMON})});
            }
        }
        ASSERT_EQ(Document().GetCurrency(CurrencyType::Gold), quests_);
        ASSERT_EQ(Document().GetCurrency(CurrencyType::Gems), missions_);
    }

    Engine::Random random_{1};
    Stored stored_;
    int day_ = 0, quests_ = 0, missions_ = 0;
    // Restart doesn't roll these days back, so they tell when a claim was last made, even if a
    // kill took it away.
    std::map<std::string, int> lastQuest_, lastMission_;
};

TEST_F(YearOfQuestsTest, LeavesNoSlotStuckAndPaysNothingTwice) {
    const DateTime newYear(2024, 1, 1, 12, 0, 0, Engine::DateKind::Utc);
    for (; day_ < Days; ++day_) {
        if (random_.Range(0, 5) == 0) continue;
        const bool isClockWrong = random_.Range(0, 40) == 0;
        // Each run of the game asks the server again.
        NetworkTimeManager clock([this] { return deviceTime_; });
        // The error holds for all battles of the day. On day 10, an offset of -90 sets the clock
        // 80 days before newYear.
        clock.SetNetworkTimestamp(newYear + TimeSpan::FromDays(day_ + (isClockWrong ? random_.Range(-90, 900) : 0)));
        for (int battle = random_.Range(3, 13); battle > 0; --battle) {
            ASSERT_NO_FATAL_FAILURE(PlayBattle()) << "day " << day_;
            Wait(TimeSpan::FromMinutes(3));
            // Either way the player goes on from stored_, so a kill loses just the battle before
            // it, while the time that has passed stays passed.
            random_.Range(0, 8) == 0 ? Restart() : Store();
        }
        for (const char* slot : Slots) {
            // A slot that was never claimed reads as day 0 from the map, so it fails on the first
            // played day from day 14 on.
            ASSERT_LT(day_ - lastQuest_[slot], 14) << slot;
            ASSERT_LT(day_ - lastMission_[slot], 28) << slot;
        }
    }
    // Claims lost in a kill aren't in quests_, so this many were really kept: on average more than
    // one a day over the three slots.
    EXPECT_GT(quests_, Days);
}

}  // namespace
}  // namespace Qarn
