/*
 * Checks the player's document as a whole: that it survives loading and saving, that old, damaged
 * and newer documents are handled, and that changes are logged, announced and marked for storing.
 * GrownDocument is the common material for the round trip and for the damage test, where Replace
 * swaps one value at a time. The remaining tests change the current document and look at its
 * amounts, log entries, orders or dirtiness. Since Document() returns whatever save was set last,
 * a test that sets another one must fetch its parts anew.
 */
#include "save/PlayerSaveData.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "cards/library/FuseEvolveCardDescriptor.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "data/json/JsonText.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum MaterialId;
using enum CurrencyType;
using Engine::DateTime, Engine::TimeSpan;
using testing::ElementsAre;
using Dirtiness = PlayerSaveData::Dirtiness;

// The save of somebody who has played for long. Some of it is only known to newer versions of the game.
constexpr std::string_view GrownDocument = R"({
"Avatar":{"AvatarLevel":12,"AvatarXp":340,"EquippedCards":{"HELMET":{"Base":"HELMET_BASIC","Rarity":"COMMON"}}},
"Currencies":{"Gold":5400,"Gems":-20,"Rubies":7},
"Materials":{"WOOD_1":30,"MOONSTONE_1":2},
"Chests":{"StarChest":{"CurrentStars":4,"UnassignedStars":2},"Chests":{
    "DAILY":{"Count":1,"Seed":77,"ResetTime":"2024-05-01T13:30:00.0000001Z","Opened":9},"HUGE":{"Count":1}},
    "RandomSeedBase":1234567},
"Campaigns":{"CampaignProgress":{"forest":{"World":{"Mapnodes":{
    "0":{"IsShown":true,"IsPassed":true,"WonCount":2,"PlayCount":3,"Stars":3,
         "ReducedEnemyStrength":"2024-05-01T13:00:00.0000000Z"},"4":{"IsShown":true,"IsNew":true,"LostCount":1}},
    "Milestones":["0"]},"ClaimedPerfectReward":true,"Seen":true}},"LastPlayedCampaignId":"forest","Difficulty":"HARD"},
"Scavenges":{"ScavengeLevels":{"mine":{"PlayCount":2,"Seen":false}},
    "ScavengedResetTime":"2024-05-02T04:00:00.0000000Z","RandomSeed":5},
"CardFilter":{"CardRarity":{},"AffinityDomain":{},"CardGroup":{}},
"FuseEvolveCards":{"CardLumps":[
    {"Base":"TOWER_ARCHER","Rarity":"COMMON","Rank":2,"Level":1,"Dups":3,"Converts":1},
    {"Base":"SPELL_FREEZE","Rarity":"COMMON","Rank":1,"Level":4,"Dups":0,"IsNew":true},
    {"Base":"TOWER_COMET","Rarity":"MYTHIC","Rank":1,"Level":1,"Dups":0}],
    "VideoAdSlot":true,"VideoAdSlotCard":{"Base":"SPELL_FREEZE","Rarity":"COMMON"},
    "BattleDecks":{"Neutral":[{"Base":"TOWER_ARCHER","Rarity":"COMMON"},{"Base":"TOWER_COMET","Rarity":"MYTHIC"}]},
    "CurrentBattleDeckIndex":"Neutral","UnconvertedCardIdents":[{"Base":"TOWER_ARCHER","Rarity":"COMMON"}],
    "IsMultipleBattleDecksEnabled":true},
"EnergyRegenTimestamp":"2024-05-01T11:58:00.0000000Z",
"BattleTicketRegenTimestamp":"0001-01-01T00:00:00.0000000",
"PreviousSaveTimestamp":"2024-05-01T12:00:00.0000000Z",
"Tracker":{"Kills":{"wolf/runner":12},"Purchases":{"gems_small":1},"LatestPurchases":[
    {"Identifier":"gems_small","Timestamp":"2024-04-30T08:00:00.0000000Z"}],
    "AwardedOrders":[{"OrderId":"a1","ProductId":"gems_small"}],
    "NextRateAppPopupShownDate":"2024-06-01T00:00:00.0000000Z","AppRateDone":1,"LoginIncentiveReceived":true,
    "WalletLinkRewardReceived":true,"Summer2020OneTimeOfferResetDone":true,"ProgressMain":1,"RoundId":2,"MaxLevelId":3,
    "MaxLevelFunnelStep":4,"TotalSessionTime":5,"TotalGameTime":6,"PurchasesFail":7,"PurchasesError":8,
    "PremiumChests":9,"AdminGiveIAPCount":10,"AdminCommandSeq":11,"GlobalAdminCommandSeq":12,"TotalPlay":13,
    "TotalWon":14,"TotalLost":15,"OneTimeOffers":["gems_small"],"LatestMaterialRequest":"WOOD_1",
    "AppsFlyerRetention":"2024-05-01T00:00:00.0000000Z","AppsFlyerVipLevel":2,
    "FirstInstallDate":"2024-04-01T00:00:00.0000000Z","OfferwallTotalCredits":16,"FinalFriendGoldReceived":true,
    "SeenActiveOffers":["spring"],"DevMessageSeqKey":17},
"Quests":{"QuestSlots":{"easy1":{"Quest":{"Id":"win","Count":1,"Total":5},"Unseen":true,"AvoidQuestIds":["win"]},
    "easy2":{"Unseen":false,"Date":"2024-05-01T13:00:00.0000000Z","AvoidQuestIds":[]}},
    "MilestoneQuests":{"level_5":{"Reported":true,"Quest":{"Id":"win","Count":5,"Total":5}},
        "tamer_5":{"Reported":false,"Quest":{"Id":"tame","Beast":"wolf","Tamed":3}},
        "comet_5":{"Reported":false,"Quest":{"Id":"kill_card","CardBaseId":"TOWER_COMET","Count":3,"Total":5}}},
    "UpdateMilestoneProgress":false},
"Bestiary":{"KnownEnemyIds":["wolf/runner"]},
"Raids":{"RaidProgresses":{"iron":{"Generation":9,"GradeProgresses":{"Medium":{"IsRewardClaimed":true,
    "WorldProgress":{"Mapnodes":{},"Milestones":[]},"ResetCount":2},"Brutal":{"ResetCount":1}}}}},
"Hints":{"KnownHintIds":["mana"]},
"Tutorial":{"CompletedTutorialSections":["WELCOME","BATTLE_1"]},
"SpecialOffers":{"Slots":{"Material":{"Content":{"Type":"Material","Goods":{"Materials":{"WOOD_1":5}},
    "PaymentMethod":{"Type":"Gems","GemsCost":2}},"ExpirationDate":"2024-05-02T00:00:00.0000000Z"},
    "Monthly":{"Content":{"Type":"Pet"}}},
    "SlotCooldowns":{"Card":"2024-05-03T00:00:00.0000000Z","Monthly":"2024-06-01T00:00:00.0000000Z"},
    "ConsumedItems":["starter"],"SeenItems":["Material"],"KeptForPurchases":{"back":{"Type":"Churning","ItemId":"card",
    "FuseEvolveCardId":{"BaseId":"SPELL_FREEZE","Rarity":"COMMON"}}},"HasSeenStarterKits":true,
    "HasSeenBRELLCOINStarterKit":true,"IsFromShopWithOffers":true},
"SpecialGifts":{"ClaimedItemIds":["spring"]},
"Annuities":{"GemsAnnuities":{"month":{"ActivationTimeStamp":"2024-04-20T09:00:00.0000000Z","DaysConsumed":10,
    "DaysLeft":20}}},
"AttendanceRewards":{"CurrentMonthCatchUpCount":1,"CurrentMonthAttendanceCount":2,
    "LastAttendanceDate":"2024-05-01T07:00:00.0000000Z","CatchUpInfoPopupShown":true},
"Missions":{"MissionSlots":{"slot1":{"MissionId":"patrol","Cards":[{"Base":"TOWER_ARCHER","Rarity":"COMMON"}],
    "FinishDate":"2024-05-01T16:00:00.0000000Z","Outcome":42,"Seen":true},
    "slot2":{"MissionId":"comet","Cards":[],"Outcome":0}},"RefreshDate":"2024-05-04T00:00:00.0000000Z"},
"VideoAds":{"CooldownVideoAdChest":"2024-05-01T13:00:00.0000000Z","GdprConsent":"ACCEPT"},
"ApplicationVersion":"0.1",
"SaveStructureVersion":1,
"Clans":{"seen_messages_count":7,"gifts":[{"id":5000000000,"ts":1714600000}],"daily_quota_value":4,
    "daily_quota_date":1714600000,"donations_ns":1714500000000000000,"request_date":1714500000,
    "seen_material_requests_ns":3,"last_seen_message_ns":4,"quests":{"rewards":["100","1110812"],
    "active_configuration":1,"active_season":2,"participant_stage":3,"shift":4,"arena_mask":5,"refreshes":6,
    "badge_configuration":7,"badge_season":8,"badge_stage":9,
    "exchange_items":[{"season":2,"stage":3,"index":1,"count":2}]}},
"Invasion":{"InvasionProgresses":{"Yeti":{"Generation":4,"GradeProgresses":{"Hard":{"IsRewardPerfect":true,
    "WorldProgress":{"Mapnodes":{"1":{}},"Milestones":[]}},"Brutal":{}}},"Volcano":{"Generation":5}},
    "LatestSeenInvasion":"Yeti","LatestSeenInvasionGeneration":4},
"Assault":{"AssaultProgresses":{"Pibbin":{"EventGeneration":3,"DailyProgresses":{"2024-05-01":{"DailyGeneration":90,
    "GradeProgresses":{"Hard":[{"ExactGeneration":90,"IsPerfectRewardClaimed":true,
    "WorldProgress":{"Mapnodes":{},"Milestones":[]},"DailyShardsBought":1}]}}},"CardsForged":{"RARE":1},
    "ShardScore":{"RARE":30,"MYTHIC":2,"DIVINE":1},"FinalGemOfferUsed":{"EPIC":true},
    "ExchangeItems":[{"generation":3,"productIdentifier":"shards","count":2,"assault":"Pibbin"}]}},
    "LatestSeenAssault":"Pibbin","LatestSeenAssaultEventGeneration":3},
"Quota":{"DailyQuota":{"ENERGY_FILL":{"LastDateTimestamp":"2024-05-01T00:00:00.0000000Z","Count":2},
        "BOSS_RESET":{"Count":4}},
    "DailyQuotaString":{"quest_refresh_easy1":{"LastDateTimestamp":"2024-05-01T00:00:00.0000000Z","Count":1}}},
"Vip":{"LastVipGiftTimestamp":"2024-05-01T00:00:00.0000000Z","VipPointsCompensation":500},
"MerchantSaveData":{"Generation":800,"SlotCounts":[0,2]},
"Cocos2dData":{"Cocos2dGameState":{"gold":100}},
"Diagnostics":{"VipLevel":2},
"NonFirebaseAuth":{"AuthId":"abc","Email":"ann@example.com"},
"NLogEntries":41,
"ConfigFetchTimeStamp":"2024-05-01T11:00:00.0000000Z",
"Inbox":{"Messages":{"12":{"MessageId":"12","Created":"2024-05-01T07:00:00.0000000Z","Description":"Hello","Type":"Dev",
    "Importance":"High","IsClaimed":false,"IsRead":true,"RewardItemList":{"RewardItems":[{"Type":"GOLD","Count":5}]},
    "Params":{"Message":"How are you?"}}}},
"Referral":{"ClaimedMilestones":{"level_5":2}}
})";

class PlayerSaveDataTest : public SaveTest {
protected:
    PlayerSaveDataTest() {
        // TOWER_COMET is left out on purpose of this list, so GrownDocument contains a card, and a
        // deck entry, that the library can't resolve.
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}]},
            "SPELL_FREEZE": {"BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
    }

    // Works on a separate PlayerSaveData and leaves the current document alone. Loading and saving
    // run in full, so a value that Save forgets or rewrites shows up as a difference in the text.
    static std::string Reload(std::string_view document) {
        return PrintJson(PlayerSaveData(ParseJson(document)).Save());
    }

    const Engine::CapturedLog log_;
};

TEST_F(PlayerSaveDataTest, ComesOutAsItWentIn) {
    // The document has 500 points of compensation and a VipLevel of 2. This table agrees with
    // that, since its entry at index 2 asks for 500 points.
    Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [{}, {"Points": 100}, {"Points": 500}]})");
    // The expected text is parsed and printed too, which removes the differences in white space.
    // The order of keys, unknown names and the negative gems still have to match.
    EXPECT_EQ(Reload(GrownDocument), PrintJson(ParseJson(GrownDocument)));

    Configure(Configuration::DEFAULT_PLAYER_SAVE_DATA_FILE, R"({"StartCurrencies": {"Gold": 200}, "StartAvatarLevel": 1,
        "StartCards": [{"Base": "SPELL_FREEZE", "Rarity": "COMMON"}, {"Base": "TOWER_ARCHER", "Rarity": "COMMON"}]})");
    PlayerSaveData newPlayer(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData());
    // A new player isn't stored anywhere yet, so the save starts out dirty.
    EXPECT_EQ(newPlayer.DataDirtiness(), Dirtiness::DirtyPuntSave);
    clock_.SetNetworkTimestamp(clock_.CurrentTime());  // the chests get their seeds
    const Json document = newPlayer.Save();
    // The first document may differ from the defaults it was made of, but from then on loading and
    // saving must change nothing.
    EXPECT_EQ(Reload(PrintJson(document)), PrintJson(document));
    // A base of 0 would count as missing at the next load, and the chests would get other seeds.
    EXPECT_NE(document["Chests"]["RandomSeedBase"].AsInt(), 0);
    // The start cards also form the first deck, in the order of the configuration.
    EXPECT_EQ(PrintJson(document["FuseEvolveCards"]["BattleDecks"]),
              R"({"Neutral":[{"Base":"SPELL_FREEZE","Rarity":"COMMON"},{"Base":"TOWER_ARCHER","Rarity":"COMMON"}]})");
}

TEST_F(PlayerSaveDataTest, ReadsWhatOldVersionsWrote) {
    // A document without a structure version, with keys and a deck format that are no longer
    // written. The tests below look at what becomes of them.
    PlayerSaveData old(ParseJson(R"({"Tutorials": [3], "Purchases": {}, "Chests": {}, "Tutorial": {},
        "EnergyRegenTimestamp": "2024-05-01T14:00:00+02:00", "Tracker": {"OneTimeOffers": ["gems_small"]},
        "FuseEvolveCards": {"BattleDeckCardIdents": [{"Base": "TOWER_ARCHER", "Rarity": "COMMON"}]}})"));
    EXPECT_EQ(old.DataDirtiness(), Dirtiness::DirtyPuntSave);
    EXPECT_TRUE(old.GetTutorialSaveData().HasCompletedTutorialSection(TutorialSectionId::FILL_BATTLE_DECK));
    // 14:00 at an offset of +02:00 is 12:00 UTC, the time at which the test's clock stands.
    // Dropping the offset would put the regeneration two hours into the future.
    EXPECT_EQ(old.GetCurrencyRegeneratorTimestamp(Energy), clock_.CurrentTime());
    EXPECT_TRUE(old.GetPlayerTracker().MajorBonusEligible());

    const std::string saved = PrintJson(old.Save());
    // One save completes the conversion: the new form loads and saves without further change, and
    // the old key is gone.
    EXPECT_EQ(Reload(saved), saved);
    EXPECT_THAT(saved, testing::Not(testing::HasSubstr("Tutorials")));
}

// Returns a copy in which the value with this number is replaced, counted in the order of the text.
Json Replace(const Json& json, int& number, const Json& replacement) {
    // Numbers go depth first, a container before its contents. In {"a":[5,6],"b":7} the whole is
    // 0, the list 1, then 5, 6 and 7 are 2, 3 and 4. After the hit, number is -1 and falls
    // further, so nothing else matches. If the document has too few values, number comes back as 0
    // or more, which tells the caller to stop.
    if (number-- == 0) return replacement.Clone();
    const bool isObject = json.GetKind() == Json::Kind::Object;
    // Plain values have no contents to count, so they are copied as they are.
    if (!isObject && json.GetKind() != Json::Kind::Array) return json.Clone();
    Json copy = isObject ? Json::Object() : Json::Array();
    for (std::size_t i = 0; i < json.Values().size(); ++i) {
        // The same counter is passed down by reference, so the numbering goes on from one branch
        // to the next.
        Json value = Replace(json.Values()[i], number, replacement);
        // Keys and values are parallel lists; an array has no use for keys.
        isObject ? copy.Add(json.Keys()[i], std::move(value)) : copy.Append(std::move(value));
    }
    return copy;
}

TEST_F(PlayerSaveDataTest, LoadsDamagedDocumentsWholeOrNotAtAll) {
    const Json document = ParseJson(GrownDocument);
    // Wrong kinds, empty and nested containers, the limits of a 32-bit integer, a number far
    // beyond them, and a date at the end of the calendar. Each value of the document is replaced
    // by each of these in turn.
    const Json replacements = ParseJson(R"([null, true, "x", "9999-12-31T23:59:59Z", -2147483648, 2147483647, 1e38, [],
        {}, [[]], {"Gold": 1}])");
    int loaded = 0, refused = 0;
    // left starts at -1 so that the loop is entered. It stays negative as long as Replace finds
    // value i, and the first i beyond the last value ends both loops.
    for (int i = 0, left = -1; left < 0; ++i) {
        for (const Json& replacement : replacements.Values()) {
            // Replace counts this down, so it has to be set again for each replacement.
            left = i;
            const Json damaged = Replace(document, left, replacement);
            if (left >= 0) break;  // there are no more values
            SCOPED_TRACE(PrintJson(damaged));
            // Refusing means throwing a runtime_error from the constructor. Any other exception
            // isn't caught here and fails the test.
            try {
                // The save is built before it is set, so a refused document leaves the previous
                // one in place.
                GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(damaged));
                ++loaded;
            } catch (const std::runtime_error&) {
                ++refused;
                // Document() still returns an earlier save here, which has been through the checks
                // below already.
                continue;
            }
            // Loading may drop or correct damaged values, so the result needn't equal the damaged
            // text. But what was saved once must load again, and stay the same from then on.
            const std::string saved = Reload(PrintJson(Document().Save()));
            ASSERT_EQ(Reload(saved), saved);

            // These calls use the values that damage could have hit, such as dates, counts, seeds
            // and cards. Most of their results don't matter; they just have to return without
            // throwing.
            Document().AddCurrency(Gold, 1, "");
            Document().GetPlayerTracker().SendAttributionRetention([](const std::string&) {});
            Document().GetPlayerTracker().SendAttributionVipLevel(3, [](const std::string&) {});
            Document().GetPlayerTracker().PurchaseAdd("gems", clock_.CurrentTime());
            Document().GetChestsSaveData().OpenChests(ChestId::DAILY, 1);
            Document().GetChestsSaveData().AnyChestToClaim(ChestId::DAILY);
            Document().GetFuseEvolveCardSaveData().FindUpgradeableLump();
            // A Dups of 2147483647 is loaded from one of the damaged documents if it isn't
            // refused. One list entry for each duplicate would then fill the memory, so the list
            // has to be bounded.
            EXPECT_LE(Document().GetFuseEvolveCardSaveData().FindDuplicateCard().size(), 10'000u);
            Document().GetFuseEvolveCardSaveData().GetBattleDeckCards(BattleDeckIndex::Neutral);
        }
    }
    // Keeps the test from passing when nearly everything is refused or nearly everything is let
    // through.
    EXPECT_GT(loaded, 100);
    EXPECT_GT(refused, 100);
}

TEST_F(PlayerSaveDataTest, RefusesDocumentsOfNewerVersions) {
    // This document lacks chests as well, yet the exception asks for an update. So the version is
    // looked at before the contents, whose form a newer version may have changed.
    EXPECT_THROW(PlayerSaveData(ParseJson(R"({"SaveStructureVersion": 2})")), ClientRequiresUpdateException);
    // Without a version the document counts as an old one, and chests are enough for it to load.
    EXPECT_NO_THROW(PlayerSaveData(ParseJson(R"({"Chests": {}})")));
    EXPECT_THROW(PlayerSaveData(ParseJson(R"({"SaveStructureVersion": 1})")), JsonError) << "has no chests";
}

TEST_F(PlayerSaveDataTest, AnUpgradeNeedsTheSumOfWhatItNamesTwice) {
    Document().AddMaterial(WOOD_1, 5);
    EXPECT_TRUE(Document().HasUpgradeResource({.materials = {{WOOD_1, 3}, {WOOD_1, 2}}}));
    // Either entry alone could be paid from the 5 wood, but 3 + 3 = 6 can't. Checking the entries
    // one by one would allow it.
    EXPECT_FALSE(Document().HasUpgradeResource({.materials = {{WOOD_1, 3}, {WOOD_1, 3}}}));
    // An empty list of materials doesn't make the upgrade free: the gold is checked too, and the
    // player has none.
    EXPECT_FALSE(Document().HasUpgradeResource({.materials = {}, .gold = 1}));
}

TEST_F(PlayerSaveDataTest, ReportsTheNewAmountOfACurrency) {
    std::vector<std::int32_t> amounts;
    // The subscription is declared after amounts, so it ends first and the callback can't write to
    // a list that is gone.
    const auto subscription = GlobalNotifier::Instance().SubscribeOn(
        "GemsUpdated", [&](const ResourceEvent& event) { amounts.push_back(event.NewValue()); });
    Document().AddCurrency(Gems, 30, "LoginIncentive");
    // The false keeps this change silent, but it still counts: 30 + 5 - 50 = -15. The event
    // carries the resulting amount and not the change, and a subtraction may go below zero.
    Document().AddCurrency(Gems, 5, "BattleComplete", false);
    Document().SubtractCurrency(Gems, 50, "PurchaseChest");
    EXPECT_THAT(amounts, ElementsAre(30, -15));
}

TEST_F(PlayerSaveDataTest, KeepsLogEntriesAndOrdersUntilTheyAreStored) {
    PlayerSaveData& save = Document();
    save.AddCurrency(Gems, 30, "LoginIncentive");
    save.AddMaterial(WOOD_1, 5);
    save.AddOrderId("first");
    // This is the id that the next entry will get: 2, after the entries 0 and 1.
    const std::int32_t sent = save.GetLatestRunningNumber();
    // A copy, so that the order added below isn't part of it.
    const std::vector<std::string> sentOrders = save.GetOrderIds();

    // These come while the server stores the others.
    PlayerLogEntries::Add({.command = "QuestSkip"});
    save.AddOrderId("second");

    std::string log;
    // Fields without a value are left out of the printed entry, as with the missing Target2 of the
    // material.
    for (const PlayerLogEntry& entry : save.GetPlayerLogEntries()) log += PrintJson(entry.Save()) + '\n';
    EXPECT_EQ(log, R"({"Id":0,"ClientCreated":"2024-05-01T12:00:00.0000000Z","Command":"AddResource","Target1":"Gems",)"
                   R"("Target2":"LoginIncentive","Amount":30}
{"Id":1,"ClientCreated":"2024-05-01T12:00:00.0000000Z","Command":"AddMaterial","Target1":"WOOD_1","Amount":5}
{"Id":2,"ClientCreated":"2024-05-01T12:00:00.0000000Z","Command":"QuestSkip"}
)");
    // The bound itself is excluded: with 2, the entries 0 and 1 go, and the entry 2 that came in
    // the meantime stays. Orders have no numbers, so they are removed by the names that were sent.
    save.ClearPlayerLogEntriesUptoRunningNumber(sent);
    save.ClearOrderIds(sentOrders);
    ASSERT_EQ(save.GetPlayerLogEntries().size(), 1u);
    EXPECT_EQ(save.GetPlayerLogEntries()[0].command, "QuestSkip");
    EXPECT_THAT(save.GetOrderIds(), ElementsAre("second"));

    // The entries aren't needed for this: the count is part of the document, so a loaded save
    // doesn't hand out ids that were used before.
    PlayerSaveData later(save.Save());
    EXPECT_EQ(later.GetLatestRunningNumber(), 3) << "ids go on after the game was closed";
}

TEST_F(PlayerSaveDataTest, SomeChangesMakeItDirty) {
    PlayerSaveData& save = Document();
    PlayerSaveTracker& tracker = save.GetPlayerTracker();
    // The order of the cases matters, since they all change the same save. "Worse level" needs the
    // 5 set before it, and "the same offer" and "the same material" repeat the value of the case
    // above them.
    const struct {
        const char* name;
        Dirtiness expected;
        std::function<void()> change;
    } cases[] = {
        {"currency added", Dirtiness::DirtyPuntSave, [&] { save.AddCurrency(FriendGold, 1, ""); }},
        {"currency taken", Dirtiness::DirtyPuntSave, [&] { save.SubtractCurrency(Gold, 1, ""); }},
        {"no currencies added", Dirtiness::NotDirty, [&] { save.AddCurrencies({}, ""); }},
        {"material added", Dirtiness::DirtyPuntSave, [&] { save.AddMaterial(WOOD_1, 1); }},
        {"material taken", Dirtiness::DirtyPuntSave, [&] { save.SubtractMaterial(WOOD_1, 1); }},
        {"energy grew", Dirtiness::DirtyPuntSave, [&] { save.SetCurrencyRegeneratorTimestamp(Energy, {}); }},
        {"gold doesn't grow", Dirtiness::NotDirty, [&] { save.SetCurrencyRegeneratorTimestamp(Gold, {}); }},
        {"log entry", Dirtiness::NotDirty, [&] { PlayerLogEntries::Add({.command = "QuestSkip"}); }},
        {"snapshot", Dirtiness::NotDirty, [&] { PlayerLogEntries::AddSnapshotOfCurrentState(save); }},
        {"configuration fetched", Dirtiness::NotDirty, [&] { save.OnRemoteConfigFetched(); }},
        {"battle started", Dirtiness::DirtyPuntSave, [&] { tracker.StartPlayReport(); }},
        {"enemy killed", Dirtiness::NotDirty, [&] { tracker.UnitKillsReport("wolf"); }},
        {"best level", Dirtiness::DirtyPuntSave, [&] { tracker.SetMaxLevelId(5); }},
        {"worse level", Dirtiness::NotDirty, [&] { tracker.SetMaxLevelId(4); }},
        {"one-time offer", Dirtiness::DirtyPuntSave, [&] { tracker.AddOneTimeOffer("gems"); }},
        {"the same offer", Dirtiness::NotDirty, [&] { tracker.AddOneTimeOffer("gems"); }},
        {"material requested", Dirtiness::DirtyPuntSave, [&] { tracker.SetLatestMaterialKey("WOOD_1"); }},
        {"the same material", Dirtiness::NotDirty, [&] { tracker.SetLatestMaterialKey("WOOD_1"); }},
    };
    for (const auto& [name, expected, change] : cases) {
        SCOPED_TRACE(name);
        // Otherwise the dirtiness left by the previous case would hide that a change sets none.
        save.SetClean();
        change();
        EXPECT_EQ(save.DataDirtiness(), expected);
        // The same change runs again on a save that is already marked more urgently. It may raise
        // the mark but must never lower it to its own, or a save that was due at the end of the
        // frame would be put off.
        save.SetDataDirtiness(Dirtiness::DirtyForceSaveAtEndOfFrame);
        change();
        EXPECT_EQ(save.DataDirtiness(), Dirtiness::DirtyForceSaveAtEndOfFrame);
    }
    // Writing the document clears even the most urgent mark, which the last case left behind.
    save.Save();
    EXPECT_EQ(save.DataDirtiness(), Dirtiness::NotDirty);
}

}  // namespace
}  // namespace Qarn
