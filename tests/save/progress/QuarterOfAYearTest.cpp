/*
 * Plays 92 simulated days on one save and checks that nothing gets stuck, is paid twice or makes
 * the save grow. The constructor puts small event tables in place. The test's loop announces the
 * day's events, lets the helpers play them, stores the document as Json, loads it into a new
 * PlayerSaveData and moves the clock on by a day. The helpers fetch their progress through
 * Document() whenever they run, because the save object is replaced daily. The tallies paid_,
 * assaultDays_ and offers_ live in the fixture, so they outlast the reloads and can be compared at
 * the end.
 */
#include <gmock/gmock.h>

#include <map>
#include <string>

#include "config/LibQuestsData.h"
#include "config/LibShopItemsData.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/InvasionManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;
using testing::Each, testing::Pair;

// Somebody plays every day at noon. Each day the save is stored and loaded again.
class QuarterOfAYearTest : public SaveTest {
protected:
    // The totals at the end of the test rest on this number. It reaches into a tenth invasion
    // cycle of 10 days and past the event in the seventh assault cycle of 14, and it is even, so
    // Days / 2 is exact.
    static constexpr int Days = 92;

    // Durations are in milliseconds: 86400000 is a day, 28800000 eight hours, 14400000 four hours
    // and 129600000 a day and a half.
    QuarterOfAYearTest() {
        Configure(Configuration::INVASIONS_DATA_FILE, R"({"Invasions": [{"Id": "Slime"}, {"Id": "Yeti"}]})");
        Configure(Configuration::ASSAULTS_DATA_FILE, R"({"ShardValues": {}, "Assaults": [{"Id": "Pibbin",
            "Scheduler": {"Part": 0, "Total": 1, "Unit": 86400000}, "Levels": {}, "WorldMaps": {}}]})");
        Configure(Configuration::RAIDS_DATA_FILE, R"({"Raids": [{"Id": "iron",
            "Scheduler": {"Part": 2, "Total": 7, "Unit": 86400000}}]})");
        Configure(Configuration::SCAVENGE_DATA_FILE, R"({"ResetTimeOffsetFromMidnight": 14400000})");
        Configure(Configuration::QUESTS_DATA_FILE, R"({"QuestSlots": {"easy1": {"Reward": {}, "AvoidDepth": 1,
            "Delay": 28800000, "Templates": [{"Type": "Win", "TotalBase": 1, "TotalRound": 1},
                                             {"Type": "Mana", "TotalBase": 9, "TotalRound": 1}]}}})");
        Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [{"Id": "wood", "ExpirationDuration": 129600000,
            "PaymentMethod": {"Type": "Gems", "GemsCost": 5}, "Goods": {"Materials": {"WOOD_1": 5}}}]})");
        // Both managers are built from the tables configured above, so this has to come after the
        // Configure calls.
        game_.InvasionManager.Build(configuration_.InvasionsData());
        game_.AssaultManager.Build(configuration_.AssaultsData());
    }

    // An event of some days at the beginning of each cycle, as the server announces it.
    Json Schedule(int day, int cycle, int length) const {
        // Integer division finds the cycle. For day 25, cycle 10 and length 6 it gives 2: the
        // event starts on day 20, ends on day 26, is cleared on day 28, belongs to "Slime" and is
        // announced as generation 3.
        const int generation = day / cycle;
        const DateTime start = firstDay_ + TimeSpan::FromDays(generation * cycle);
        return Json::Object("InvasionId", generation % 2 == 0 ? "Slime" : "Yeti", "AssaultId", "Pibbin", "Generation",
                            generation + 1, "StartDate", start.ToText(), "EndDate",
                            (start + TimeSpan::FromDays(length)).ToText(), "ClearanceDate",
                            (start + TimeSpan::FromDays(length + 2)).ToText());
    }

    void PlayInvasion() {
        const GameConfigs::LibInvasion* invasion = game_.InvasionManager()->GetActiveInvasion();
        if (!invasion) return;
        const std::int32_t generation = game_.InvasionManager()->GetCurrentGeneration();
        InvasionsProgress& invasions = Document().GetInvasionsProgress();
        // The running generation is stored before ClearInactiveInvasions, so that the clean-up
        // doesn't work with the one seen last time.
        invasions.latestSeenInvasion = invasion->id;
        invasions.latestSeenInvasionGeneration = generation;
        invasions.ClearInactiveInvasions();
        InvasionProgress* progress = invasions.GetInvasionProgress(*invasion);
        if (!progress) progress = &invasions.InsertInvasionProgress(invasion->id, generation);
        InvasionGradeProgress* grade = progress->GetGradeProgress(InvasionGradeId::Normal);
        if (!grade) grade = &progress->InsertGradeProgress(InvasionGradeId::Normal);
        // An invasion is met at noon on six days in a row. The first visit claims, the other five
        // must find the claim in the reloaded save and stop here, or the tally of this generation
        // would exceed 1.
        if (grade->IsRewardClaimed()) return;
        grade->SetRewardClaimed(true);
        ++paid_["invasion " + std::to_string(generation)];
    }

    void PlayAssault() {
        const GameConfigs::LibAssault* assault = game_.AssaultManager()->GetActiveAssault();
        if (!assault) return;
        const std::int32_t generation = game_.AssaultManager()->GetCurrentEventGeneration();
        AssaultsProgress& assaults = Document().GetAssaultsProgress();
        assaults.latestSeenAssault = assault->id;
        assaults.latestSeenAssaultEventGeneration = generation;
        assaults.ClearInactiveAssaults();
        AssaultProgress* progress = assaults.GetCurrentAssaultProgress(*assault);
        if (!progress) progress = &assaults.InsertAssaultProgress(assault->id, generation);
        // The assault's scheduler has a unit of one day, so yesterday's entry mustn't count as
        // today's. A failure leaves just this method; the rest of the day is still played.
        ASSERT_FALSE(progress->GetCurrentDailyAssaultProgress()) << "each day begins anew";
        progress->InsertDailyAssaultProgress(assault->scheduler.GetCurrentGeneration(ServerTime()))
            .InsertGradeProgress(AssaultGradeId::Easy)
            .SetPerfectRewardClaimed(true);
        EXPECT_TRUE(progress->GetCurrentDailyAssaultProgress());
        ++assaultDays_;
    }

    void PlayRaid() {
        const GameConfigs::LibRaid& raid = configuration_.RaidsData().Raids()[0];
        RaidsProgress& raids = Document().GetRaidsProgress();
        // Progress of an earlier raid is offered for removal first. The pointer isn't used after
        // that, as the entry may be gone.
        if (const RaidProgress* old = raids.GetRaidProgress(raid.id)) raids.TryRemoveRaidProgress(raid, *old);
        const std::int32_t generation = raid.scheduler.GetCurrentGeneration(ServerTime());
        // A negative generation counts as a closed raid. Existing progress for the current one
        // means that it has been played and paid.
        if (generation < 0 || raids.GetCurrentRaidProgress(raid)) return;
        raids.InsertRaidProgress(raid.id, generation).InsertGradeProgress(RaidGradeKey::Easy).SetRewardClaimed(true);
        ++paid_["raid " + std::to_string(generation)];
    }

    void Scavenge() {
        ScavengeModeProgress& scavenges = Document().GetScavengeModeProgress();
        // The reset time can be empty, so it is tested before it is compared with the clock.
        if (const auto reset = scavenges.ScavengeResetTime(); reset && *reset <= clock_.CurrentTime()) {
            scavenges.ResetAllScavenges();
        }
        const ScavengeLevelProgress* mine = scavenges.GetScavengeLevelProgress("mine");
        EXPECT_EQ(mine ? mine->GetPlayCount() : 0, 0);
        // The number returned by the play becomes part of the key. If a reload or reset made it
        // repeat, the tally of that key would rise to 2.
        ++paid_["scavenge " + std::to_string(scavenges.PlayScavengeLevel("mine"))];
    }

    void DoQuest() {
        QuestSlotProgress& slot = Document().GetQuestsProgress().GetOrCreateQuestSlotProgress("easy1");
        EXPECT_FALSE(slot.Quest());
        // Yesterday's quest was consumed at noon with a delay of eight hours, so the slot must be
        // free again from 20:00, well before this visit.
        EXPECT_TRUE(!slot.Date() || *slot.Date() <= clock_.CurrentTime());
        const GameConfigs::LibQuestSlot& configuration = *configuration_.QuestsData().GetQuestSlotByKey("easy1");
        slot.SpawnQuest(configuration);
        ASSERT_TRUE(slot.Quest());
        // There are two templates and AvoidDepth is 1: the new quest must differ from the one
        // before, which is remembered outside the save.
        EXPECT_NE(slot.Quest()->Id(), lastQuest_);
        lastQuest_ = slot.Quest()->Id();
        slot.ConsumeQuest(configuration.delay);
    }

    void LookAtOffers() {
        SpecialOffersSaveData& offers = Document().GetSpecialOffersSaveData();
        if (offers.IsSlotBusy(SpecialOfferSlot::Daily)) return;
        // An expired offer no longer makes the slot busy but can still occupy it, so it is removed
        // before a new one is added.
        if (offers.Slots().Contains(SpecialOfferSlot::Daily)) offers.RemoveSlot(SpecialOfferSlot::Daily);
        offers.AddSlot(SpecialOfferSlot::Daily, offers.CreateSlot(SpecialOfferContent::Item("wood")).value());
        EXPECT_EQ(offers.GetUnseenOffersCount(), 1);
        offers.AddSeenItem(SpecialOfferSlot::Daily);
        ++offers_;
    }

    GameManager& game_ = *GameManager::Instance();
    const Configuration& configuration_ = *game_.LibraryManager();
    // Midnight of the first day. Events start at midnight and are visited at noon, so an event of
    // six days is met exactly six times.
    const DateTime firstDay_ = clock_.CurrentTime().Date();
    std::map<std::string, int> paid_;
    int assaultDays_ = 0, offers_ = 0;
    std::string lastQuest_;
};

TEST_F(QuarterOfAYearTest, NothingIsStuckOrPaidTwiceOrGrows) {
    GameConfigs::LibGemsAnnuity month;
    month.durationDays = 30;
    Document().GetAnnuitiesSaveData().AddGemsAnnuity("month", {month, clock_.CurrentTime()});
    int paidDays = 0;
    std::size_t largest = 0;
    for (int day = 0; day < Days; ++day) {
        SCOPED_TRACE(day);
        const DateTime today = clock_.CurrentTime().Date();
        game_.InvasionManager()->SetSchedules(Json::Object("CurrentInvasion", Schedule(day, 10, 6)));
        game_.AssaultManager()->SetSchedules(Json::Object("CurrentAssault", Schedule(day, 14, 4)));
        PlayInvasion();
        PlayAssault();
        PlayRaid();
        Scavenge();
        DoQuest();
        LookAtOffers();

        QuotaSaveData& quota = Document().GetQuotaSaveData();
        EXPECT_EQ(quota.GetDailyCount(DailyQuotaType::ENERGY_FILL, today), 0);
        quota.IncreaseDailyCount(DailyQuotaType::ENERGY_FILL, today);
        quota.IncreaseDailyCount(DailyQuotaType::ENERGY_FILL, today);
        EXPECT_EQ(quota.GetDailyCount(DailyQuotaType::ENERGY_FILL, today), 2);

        ClanSaveData& clan = Document().GetClanSaveData();
        clan.GiftsExpireBefore(clock_.CurrentTimeInSecondsSinceEpoch());
        // A gift lasts eight days and expired ones are dropped before the new one is added, so the
        // list levels off instead of reaching 92 entries.
        clan.GiftsAdd(day, clock_.CurrentTimeInSecondsSinceEpoch() + 8 * 86400);

        AnnuitiesSaveData& annuities = Document().GetAnnuitiesSaveData();
        // Collected on days 3, 7, 11 and so on. Day 27 is the last of these within the 30 days, so
        // the rest must still be there on day 31 for paidDays to reach 30.
        if (day % 4 == 3 && annuities.HasGemsAnnuity("month")) paidDays += annuities.ConsumeGemsAnnuity("month", today);

        const Json saved = Document().Save();
        const std::size_t size = PrintJson(saved).size();
        // The first 46 days set the mark, when the lists have had time to fill. A list that is
        // never emptied would pass it in the second half.
        if (day < Days / 2) {
            largest = std::max(largest, size);
        } else {
            EXPECT_LE(size, largest + 10) << "numbers may have another digit";
        }
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(saved));
        Wait(TimeSpan::FromDays(1));
    }
    EXPECT_THAT(paid_, Each(Pair(testing::_, 1)));
    // Ten invasions begin on days 0, 10 and so on to 90. 92 days are 13 raid cycles of seven days
    // and one day more, which brings no further raid here. With 92 searches this makes 115 keys.
    EXPECT_EQ(paid_.size(), 10u + 13u + Days) << "invasions, raids and searches";
    EXPECT_EQ(assaultDays_, 7 * 4);
    EXPECT_EQ(offers_, Days / 2) << "an offer lasts for a day and a half";
    EXPECT_EQ(paidDays, 30);
}

}  // namespace
}  // namespace Qarn
