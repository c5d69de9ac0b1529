/*
 * Tests the progress that a save keeps for campaigns, scavenging, clans and special offers: when
 * rewards can be claimed, what makes the save dirty, and how the records react to time and
 * configuration. The fixture sets up a small campaign of three nodes, and campaigns_ and the
 * records reached through Document() share one save. Rewards are therefore checked by the
 * currencies of that document. Several tests run their steps in a fixed order, because a later
 * step needs what an earlier one left behind.
 */
#include <gmock/gmock.h>

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "config/LibCampaignsData.h"
#include "engine/base/Errors.h"
#include "shell/GlobalNotifier.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using testing::ElementsAre;
using testing::IsEmpty;

// As a base listed before SaveTest, it creates the folder before SaveTest needs the path and
// removes it only after SaveTest is gone.
struct Content {
    Engine::TemporaryFolder folder;
};

class ProgressTest : Content, public SaveTest {
protected:
    ProgressTest() : SaveTest({.contentFolder = folder.Path()}) {
        // The third number of a line is the node that the milestones and SetStars refer to: 5, 10
        // and 15.
        folder.Write("map/progress_test.txt",
                     "mapnode 0 0 5 level 0 0 // a\nmapnode 0 0 10 level 0 0 // b\nmapnode 0 0 15 raid 0 0");
        Configure(Configuration::CAMPAIGNS_DATA_FILE, R"({"Campaigns": {"NORMAL": [
            {"CampaignID": "forest", "File": "map/progress_test", "Available": true,
             "RewardPerfect": {"RewardItems": [{"Type": "GEMS", "Count": 50}]}, "Milestones": [
                {"MapNode": 5, "Reward": {"RewardItems": [{"Type": "GOLD", "Count": 100}]}},
                {"MapNode": 10, "Reward": {"RewardItems": [{"Type": "GOLD", "Count": 10}]}},
                {"MapNode": 15, "Reward": {"RewardItems": [{"Type": "GOLD", "Count": 1}]}}]},
            {"CampaignID": "desert", "File": "map/progress_test", "Available": true, "RequiredCampaignIds": ["forest"]}
        ]}})");
    }

    void SetStars(std::int32_t node, std::int32_t stars) {
        campaigns_.GetOrCreateCampaignProgress("forest").worldProgress.GetOrCreateMapNodeProgress(node).SetStarsEarned(
            stars);
    }

    // Initialized after the bases but before the constructor's body, so it is bound before
    // Configure is called. It stays usable because it refers to the document's own record.
    CampaignModeProgress& campaigns_ = Document().GetCampaignModeProgress();
};

TEST_F(ProgressTest, CampaignRewardsAreClaimedOnceAndInOrder) {
    const auto& desert =
        *GameManager::Instance()->LibraryManager()->CampaignsData().GetCampaignWithCampaignId("desert");
    // Node 10 is left out on purpose. The milestone of node 15 can't be claimed past it, yet the
    // desert is open, since that depends on node 15, the last one.
    SetStars(5, 1);
    SetStars(15, 3);
    const auto first = campaigns_.GetUnclaimedCompletedMilestone();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->milestone->mapNode, 5);
    // Claiming twice must pay once: 100 gold and not 200. The perfect reward below is claimed
    // twice for the same reason.
    for (int i = 0; i < 2; ++i) campaigns_.ClaimMilestoneReward("forest", *first->milestone);
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), 100);
    EXPECT_FALSE(campaigns_.GetUnclaimedCompletedMilestone()) << "node 10 comes before node 15";
    EXPECT_EQ(campaigns_.GetUnclaimedPerfectCampaign(), nullptr);
    EXPECT_FALSE(campaigns_.IsCampaignLocked(desert));

    SetStars(5, 3);
    SetStars(10, 3);
    EXPECT_EQ(campaigns_.GetUnclaimedCompletedMilestone()->milestone->mapNode, 10);
    // All three nodes now have 3 stars, 9 in total, and that is enough for the perfect reward: the
    // milestones of nodes 10 and 15 are still unclaimed.
    ASSERT_TRUE(campaigns_.GetUnclaimedPerfectCampaign());
    for (int i = 0; i < 2; ++i) campaigns_.ClaimPerfectCampaignReward("forest");
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gems), 50);
    EXPECT_EQ(campaigns_.GetUnclaimedPerfectCampaign(), nullptr);
    EXPECT_EQ(campaigns_.GetCampaignTotalStars(), 9);

    // Only the last node loses its stars, and the forest counts as unfulfilled again although
    // nodes 5 and 10 keep theirs.
    SetStars(15, 0);
    EXPECT_THAT(campaigns_.GetUnfulfilledRequiredCampaignIds(desert), ElementsAre("forest"));
}

TEST_F(ProgressTest, AMilestoneIsPaidAlthoughAScreenFails) {
    // The reporter is shared by the whole program, so the former one is kept and put back at the
    // end. The check before that is an EXPECT, which doesn't leave the test when it fails.
    const auto reporter = Engine::SetErrorReporter([](std::exception_ptr) {});
    const auto subscription = GlobalNotifier::Instance().SubscribeOn(
        "WorldMilestoneCompletedEvent",
        [](const Brimwick::Events::Event&) { throw std::runtime_error("the screen can't show this"); });
    SetStars(5, 1);
    campaigns_.ClaimMilestoneReward("forest", *campaigns_.GetUnclaimedCompletedMilestone()->milestone);
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), 100);
    Engine::SetErrorReporter(reporter);
}

TEST_F(ProgressTest, SomeChangesMakeTheSaveDirty) {
    using Dirtiness = PlayerSaveData::Dirtiness;
    PlayerSaveData& save = Document();
    CampaignProgress& campaign = campaigns_.GetOrCreateCampaignProgress("forest");
    MapNodeProgress& node = campaign.worldProgress.GetOrCreateMapNodeProgress(5);
    ScavengeModeProgress& scavenges = save.GetScavengeModeProgress();
    ClanSaveData& clan = save.GetClanSaveData();
    ClanQuestSaveData& clanQuests = clan.GetClanQuestSaveData();
    MerchantSaveData& merchant = save.GetMerchantSaveData();
    SpecialOffersSaveData& offers = save.GetSpecialOffersSaveData();

    // Later changes need earlier ones: the raid iron has to be inserted before its grade, since
    // GetRaidProgress is dereferenced, and an invasion has to be there before clearing the
    // inactive ones is a change.
    const std::vector<std::function<void()>> dirty = {
        [&] { node.IncrementPlayCount(); },
        [&] { node.SetStarsEarned(0); },
        [&] { node.SetIsPassed(true); },
        [&] { campaign.SetClaimedPerfectReward(true); },
        [&] { scavenges.PlayScavengeLevel("mine"); },
        [&] { scavenges.ResetAllScavenges(); },
        [&] { save.GetRaidsProgress().InsertRaidProgress("iron", 1); },
        [&] { save.GetRaidsProgress().GetRaidProgress("iron")->InsertGradeProgress(RaidGradeKey::Easy); },
        [&] { save.GetInvasionsProgress().InsertInvasionProgress(InvasionId::Yeti, 1); },
        [&] { save.GetInvasionsProgress().ClearInactiveInvasions(); },
        [&] { save.GetAssaultsProgress().InsertAssaultProgress(AssaultId::Pibbin, 1).AddForgedCard(CardRarity::RARE); },
        [&] { save.GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::RAID_RESET, clock_.CurrentTime()); },
        [&] { clan.SetSeenMessagesCount(3); },
        [&] { clanQuests.SetShift(0); },
        [&] { clanQuests.ClaimStage(1); },
        [&] { merchant.IncrementCountForSlot(2); },
        [&] { offers.SetHasSeenStarterKits(true); },
        [&] { save.GetVipSaveData().SetVipPointsCompensation(0); },
    };
    // Some of these repeat a change from the list above, such as SetIsPassed(true) or
    // SetSeenMessagesCount(3), and are clean because the value is already there. The others change
    // something without marking the save, so it can be lost unless another change causes a save.
    const std::vector<std::function<void()>> clean = {
        [&] { node.SetIsShown(true); },
        [&] { node.SetIsPassed(true); },
        [&] { node.SetIsPassed(false, false); },
        [&] { campaign.seen = true; },
        [&] { campaign.SetClaimedPerfectReward(true); },
        [&] { scavenges.MarkAllScavengesSeen(); },
        [&] { save.GetInvasionsProgress().ClearInactiveInvasions(); },
        [&] { clan.SetSeenMessagesCount(3); },
        [&] { clan.GiftsExpireBefore(5); },
        [&] { clan.UpdateDailyQuotas(); },
        [&] { merchant.SetGeneration(4); },
        [&] { offers.AddConsumedItem("wood"); },
        [&] { save.GetHintProgress().AddKnownHint("mana"); },
        [&] { save.GetVideoAdData().BeginCooldown(5); },
    };
    for (const auto& [changes, expected] :
         {std::pair{&dirty, Dirtiness::DirtyPuntSave}, {&clean, Dirtiness::NotDirty}}) {
        for (std::size_t i = 0; i < changes->size(); ++i) {
            save.SetClean();
            (*changes)[i]();
            EXPECT_EQ(save.DataDirtiness(), expected) << "change " << i;
        }
    }
}

TEST_F(ProgressTest, SearchedPlacesAreResetAtATimeOfDay) {
    // 14400000 milliseconds are four hours, so the reset is at 04:00. One second before it the
    // reset is still on the same day; at 04:00:00 exactly it is already the one of the next day.
    Configure(Configuration::SCAVENGE_DATA_FILE, R"({"ResetTimeOffsetFromMidnight": 14400000})");
    ScavengeModeProgress& scavenges = Document().GetScavengeModeProgress();
    for (const auto& [time, reset] : {std::pair{"2024-05-02T03:59:59Z", "2024-05-02"},
                                      {"2024-05-02T04:00:00Z", "2024-05-03"},
                                      {"2024-05-02T23:00:00Z", "2024-05-03"}}) {
        clock_.SetNetworkTimestamp(Engine::DateTime::Parse(time)->ToUtc());
        const std::int32_t seed = scavenges.PlayScavengeLevel("mine");
        EXPECT_EQ(scavenges.PlayScavengeLevel("mine"), seed + 1);
        EXPECT_EQ(scavenges.ScavengeResetTime()->ToText(), std::string(reset) + "T04:00:00.0000000Z");
        // Leaves the next round with nothing searched, so that its first play determines a new
        // reset time.
        scavenges.ResetAllScavenges();
        EXPECT_EQ(scavenges.GetUnseenCount(), 1);
    }
}

TEST_F(ProgressTest, ClanQuestRewardsAreWrittenAsDigits) {
    // Readable texts come back as they were. Empty text and text that doesn't begin with 1 give
    // 100. Where a later character can't be used, the part before it is kept and filled up with
    // zeros: 1? gives 100 and 111? gives 11100.
    for (const auto& [text, expected] : {std::pair{"1110812", "1110812"},
                                         {"10116z", "10116z"},
                                         {"100", "100"},
                                         {"", "100"},
                                         {"2110812", "100"},
                                         {"1?", "100"},
                                         {"12", "100"},
                                         {"111?", "11100"}}) {
        EXPECT_EQ(ClanQuestRewardsStage::Decode(text).Encode(), expected) << text;
    }
    Engine::CapturedLog log;
    ClanQuestSaveData& quests = Document().GetClanSaveData().GetClanQuestSaveData();
    quests.ClaimStage(3, 1, 7);
    // The largest values that are accepted without a message: stage 31, as there are 32 entries,
    // and 62 for the other two. The three calls after the check go beyond a limit, with 32, 63 and
    // -1.
    quests.ClaimStage(31, 62, 62);
    EXPECT_EQ(log.Take(), "");
    quests.ClaimStage(32);
    quests.ClaimStage(1, 63);
    quests.ClaimStage(1, 0, -1);
    EXPECT_NE(log.Take(), "");
    const Json saved = quests.Save();
    EXPECT_EQ(saved["rewards"].Values().size(), 32u);
    // Clears the claims first, so that those found below can only come from the saved JSON.
    quests.ResetRewardStages();
    quests.Load(saved);
    EXPECT_TRUE(quests.HasClaimedStage(3, 1, 7));
    EXPECT_TRUE(quests.HasClaimedStage(31, 62, 62));
    EXPECT_FALSE(quests.HasClaimedStage(3, 1, 8));
    EXPECT_FALSE(quests.HasClaimedStage(1, 63));
}

TEST_F(ProgressTest, OnlyTheMessagesOfAnotherClanAreNew) {
    ClanSaveData& clan = Document().GetClanSaveData();
    clan.SetSeenMessagesCount(5);
    // The first clan id isn't a change of clan, and neither is the same id again, so the count
    // stays at 5. Only a different id sets it to 0.
    for (const char* id : {"wolves", "wolves"}) clan.CbClanUpdated(id);
    EXPECT_EQ(clan.SeenMessagesCount(), 5);
    clan.CbClanUpdated("bears");
    EXPECT_EQ(clan.SeenMessagesCount(), 0);
}

TEST_F(ProgressTest, AnOfferThatIsGoneFreesItsSlot) {
    Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [{"Id": "wood", "ExpirationDuration": 1000,
        "PaymentMethod": {"Type": "Gems", "GemsCost": 5}, "Goods": {"Materials": {"WOOD_1": 5}}}]})");
    SpecialOffersSaveData& offers = Document().GetSpecialOffersSaveData();
    // The item old isn't in the configuration, so its slot isn't active, and the seen mark that
    // the JSON has for Avatar is gone too. CreateSlot refuses the same item.
    offers.Load(ParseJson(R"({"Slots": {
        "Daily": {"Content": {"ItemId": "wood"}, "ExpirationDate": "2024-05-02T00:00:00Z"},
        "Avatar": {"Content": {"ItemId": "old"}, "ExpirationDate": "2024-05-02T00:00:00Z"},
        "Card": {"Content": {"Type": "Card", "FuseEvolveCardId": {"BaseId": "TOWER_ARCHER", "Rarity": "RARE"}},
                 "ExpirationDate": "2024-05-02T00:00:00Z"}}, "SeenItems": ["Avatar", "Daily"]})"));
    EXPECT_THAT(offers.GetActiveOffers(), ElementsAre(SpecialOfferSlot::Daily));
    EXPECT_FALSE(offers.HasSeenItem(SpecialOfferSlot::Avatar));
    EXPECT_EQ(offers.GetSpecialOfferForDashboardBox(), SpecialOfferSlot::Daily);
    EXPECT_FALSE(offers.CreateSlot(SpecialOfferContent::Item("old")));
    // Takes the clock past the midnight at which the Daily offer expires. The slot is free then
    // without any call that removes the offer.
    Wait(TimeSpan::FromHours(12));
    EXPECT_THAT(offers.GetActiveOffers(), IsEmpty());
    EXPECT_FALSE(offers.IsSlotBusy(SpecialOfferSlot::Daily));
}

}  // namespace
}  // namespace Qarn
