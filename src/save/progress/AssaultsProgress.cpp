/*
 * Keeps what a player has done in assaults as a tree: an assault has days by date, a day has
 * grades, and a grade has a list of plays, one more for each reset. Generation numbers tell
 * whether an entry belongs to the running event or day, so the lookups for current progress return
 * null for an outdated one. BeginDay creates the missing levels down to the day, and
 * InsertGradeProgress adds a play to it. The levels pass on the same modified hook. Returned
 * pointers lead into the tree and end with the entry that they point to.
 */
#include "save/progress/AssaultsProgress.h"

#include <algorithm>
#include <utility>
#include <variant>

#include "cards/rewards/RewardItem.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

// The number by which each further play of a grade on the same day shifts its generation.
std::int32_t ResetFactor() { return Configuration().AssaultsData().AssaultGradeResetFactor(); }

// The saved form of one entry of exchangeItems_. The key there has several parts and can't be a
// name in JSON, so the map is saved as a list of these.
struct AssaultExchangeItemSaveData final : JsonRecord {
    AssaultExchangeItemIdent ident;
    std::uint32_t count = 0;

private:
    void Fields(JsonFields& f) override {
        f("generation", ident.generation)("productIdentifier", ident.productIdentifier)("count", count);
        f("assault", ident.assaultId);
    }
};

}  // namespace

void AssaultGradeProgress::Fields(JsonFields& f) {
    f("ExactGeneration", generation_)("IsPerfectRewardClaimed", isPerfectRewardClaimed_);
    f("WorldProgress", worldProgress)("DailyShardsBought", dailyShardsBought_);
}

void AssaultGradeProgress::SetPerfectRewardClaimed(bool claimed) {
    isPerfectRewardClaimed_ = claimed;
    modified_();
}

void AssaultGradeProgress::SetDailyShardsBought(std::int32_t count) {
    dailyShardsBought_ = count;
    modified_();
}

// --- A day

void AssaultDailyProgress::Fields(JsonFields& f) {
    f("DailyGeneration", generation_);
    // The factory gives the hook to the plays that are loaded. Their setters call it to mark the
    // save.
    f("GradeProgresses", grades_, [this] { return AssaultGradeProgress(modified_); });
}

std::int32_t AssaultDailyProgress::CountPlays(AssaultGradeId grade) const {
    const auto* plays = grades_.Find(grade);
    return plays ? static_cast<std::int32_t>(plays->size()) : 0;
}

std::int32_t AssaultDailyProgress::CountResets(AssaultGradeId grade) const {
    // The first play isn't a reset: 0 or 1 plays give 0, and 3 plays give 2.
    return std::max(CountPlays(grade) - 1, 0);
}

AssaultGradeProgress* AssaultDailyProgress::GetCurrentGradeProgress(AssaultGradeId grade) {
    auto* plays = grades_.Find(grade);
    return plays && !plays->empty() ? &plays->back() : nullptr;
}

AssaultGradeProgress* AssaultDailyProgress::GetGradeProgress(AssaultGradeId grade, std::int32_t resetCount) {
    auto* plays = grades_.Find(grade);
    // The number of resets is the index of the play: 0 is the first one, and the result of
    // CountResets leads to the current one.
    return plays && std::cmp_less(resetCount, plays->size()) ? &(*plays)[resetCount] : nullptr;
}

AssaultGradeProgress& AssaultDailyProgress::InsertGradeProgress(AssaultGradeId grade) {
    // Counted before the new play is added. With a daily generation of 40 and a factor of 100, the
    // third play gets 40 + 2 * 100 = 240. IsAssaultPerfected works out the same number from
    // CountResets, so the two formulas have to change together.
    const std::int32_t generation = generation_ + CountPlays(grade) * ResetFactor();
    AssaultGradeProgress& progress = grades_.GetOrAdd(grade).emplace_back(modified_, generation);
    modified_();
    return progress;
}

// --- An assault

void AssaultProgress::Fields(JsonFields& f) {
    f("EventGeneration", generation_);
    f("DailyProgresses", days_, [this] { return AssaultDailyProgress(modified_); });
    f("CardsForged", cardsForged_)("ShardScore", shardScore_)("FinalGemOfferUsed", gemOfferUsed_);

    // This runs in both directions. When saving, the list is filled from the map and then written.
    // When loading, it starts empty and is filled by the call below.
    std::vector<AssaultExchangeItemSaveData> items;
    if (!f.IsLoading()) {
        for (const auto& [ident, count] : exchangeItems_) {
            AssaultExchangeItemSaveData& item = items.emplace_back();
            item.ident = ident;
            item.count = count;
        }
    }
    f.OmitEmpty("ExchangeItems", items);
    // Fills the map after loading. When saving, it only sets the counts that are there already.
    for (const AssaultExchangeItemSaveData& item : items) exchangeItems_.Set(item.ident, item.count);
}

AssaultDailyProgress* AssaultProgress::GetCurrentDailyAssaultProgress() {
    const GameConfigs::LibAssault* assault = Assaults().GetActiveAssault();
    AssaultDailyProgress* day = assault ? days_.Find(Now().ToDateText()) : nullptr;
    // Today's date alone isn't enough: the day must also have the generation that the active
    // assault's schedule gives now. Without an active assault the day is null, so the assault
    // isn't dereferenced.
    const bool isCurrent = day && day->DailyGeneration() == assault->scheduler.GetCurrentGeneration(ServerTime());
    return isCurrent ? day : nullptr;
}

AssaultDailyProgress* AssaultProgress::GetDailyProgress(std::int32_t dailyGeneration) {
    // The days are keyed by date, so one has to be searched for by its generation.
    for (auto& [date, day] : days_) {
        if (day.DailyGeneration() == dailyGeneration) return &day;
    }
    return nullptr;
}

AssaultDailyProgress& AssaultProgress::InsertDailyAssaultProgress(std::int32_t dailyGeneration) {
    const std::string today = Now().ToDateText();
    // There is one day for each date. If today's has another generation, it is still returned,
    // after an error, and its plays aren't overwritten.
    if (AssaultDailyProgress* day = days_.Find(today)) {
        Brimwick::Logging::LogErrorFormat("Trying to create daily assault progress which already exists. Key: {0}",
                                          today);
        return *day;
    }
    AssaultDailyProgress& day = days_.Add(today, AssaultDailyProgress(modified_, dailyGeneration));
    modified_();
    return day;
}

// Who has only bought shards on a day can still play for it.
std::int32_t AssaultProgress::CountDaysPlayed(AssaultGradeId grade) {
    std::int32_t count = 0;
    for (auto& [date, day] : days_) {
        const AssaultGradeProgress* play = day.GetCurrentGradeProgress(grade);
        const bool hasOnlyBought = play && play->DailyShardsBought() > 0 && play->worldProgress.GetTotalStar() == 0;
        // Two plays of which the current one has bought shards but no stars count as 1, and as 2
        // once a star is won. Earlier plays count in full, whatever was bought in them.
        count += day.CountPlays(grade) - (hasOnlyBought ? 1 : 0);
    }
    return count;
}

std::int32_t AssaultProgress::GetCount(const Counts& counts, CardRarity rarity) {
    const std::int32_t* count = counts.Find(rarity);
    return count ? *count : 0;
}

void AssaultProgress::IncreaseShardScore(CardRarity rarity, std::int32_t value) {
    shardScore_.GetOrAdd(rarity) += value;
    modified_();
}

void AssaultProgress::AddForgedCard(CardRarity rarity) {
    ++cardsForged_.GetOrAdd(rarity);
    modified_();
}

bool AssaultProgress::IsGemOfferUsed(CardRarity rarity) const {
    const bool* used = gemOfferUsed_.Find(rarity);
    // No entry means the same as an entry that is false.
    return used && *used;
}

void AssaultProgress::SetGemOfferUsed(CardRarity rarity, bool used) {
    gemOfferUsed_.Set(rarity, used);
    modified_();
}

std::uint32_t AssaultProgress::GetExchangeItemsCount(const AssaultExchangeItemIdent& ident) const {
    const std::uint32_t* count = exchangeItems_.Find(ident);
    return count ? *count : 0;
}

void AssaultProgress::IncreaseExchangeItemCount(const AssaultExchangeItemIdent& ident) {
    ++exchangeItems_.GetOrAdd(ident);
    modified_();
}

// --- All assaults

void AssaultsProgress::Fields(JsonFields& f) {
    f("AssaultProgresses", assaults_, [this] { return AssaultProgress(modified_); });
    f.EnumOr("LatestSeenAssault", latestSeenAssault, AssaultId::Pibbin);
    f("LatestSeenAssaultEventGeneration", latestSeenAssaultEventGeneration);
}

AssaultProgress* AssaultsProgress::GetAssaultProgress(AssaultId id, std::int32_t eventGeneration) {
    AssaultProgress* progress = assaults_.Find(id);
    // Progress from another event of the same assault counts as missing, which lets BeginDay start
    // afresh.
    return progress && progress->EventGeneration() == eventGeneration ? progress : nullptr;
}

void AssaultsProgress::SetLatestSeenAssault(AssaultId id, std::int32_t eventGeneration) {
    latestSeenAssault = id;
    latestSeenAssaultEventGeneration = eventGeneration;
    modified_();
}

AssaultProgress* AssaultsProgress::GetCurrentAssaultProgress(const LibAssault& assault) {
    return GetAssaultProgress(assault.id, Assaults().GetCurrentEventGeneration());
}

AssaultProgress* AssaultsProgress::GetLatestSeenAssaultProgress() {
    return latestSeenAssault ? GetAssaultProgress(*latestSeenAssault, latestSeenAssaultEventGeneration) : nullptr;
}

AssaultProgress& AssaultsProgress::InsertAssaultProgress(AssaultId id, std::int32_t eventGeneration) {
    // Set and not Add, because BeginDay also gets here when the id still has the progress of an
    // earlier event, which is replaced.
    AssaultProgress& progress = assaults_.Set(id, AssaultProgress(modified_, eventGeneration));
    modified_();
    return progress;
}

AssaultDailyProgress& AssaultsProgress::BeginDay(const LibAssault& assault) {
    AssaultProgress* progress = GetCurrentAssaultProgress(assault);
    if (!progress) progress = &InsertAssaultProgress(assault.id, Assaults().GetCurrentEventGeneration());
    // The assault passed in has to be the active one. This call checks the day against the active
    // assault, while a new day below takes its generation from the parameter.
    AssaultDailyProgress* day = progress->GetCurrentDailyAssaultProgress();
    return day ? *day : progress->InsertDailyAssaultProgress(assault.scheduler.GetCurrentGeneration(ServerTime()));
}

void AssaultsProgress::RemoveAssaultProgress(AssaultId id) {
    Brimwick::Logging::AssertFormat(assaults_.Remove(id), "Failed to remove assault progress for assault id {0}.",
                                    Engine::Enum::Describe(id));
    modified_();
}

void AssaultsProgress::ClearInactiveAssaults() {
    const AssaultProgress* latest = GetLatestSeenAssaultProgress();
    // The ids are collected first, because removing entries inside the loop would disturb the
    // iteration over the same map.
    std::vector<AssaultId> inactive;
    for (const auto& [id, progress] : assaults_) {
        // Comparing addresses keeps one entry at most. If the latest seen assault has no progress
        // for the event in which it was seen, latest is null and the whole map is cleared.
        if (&progress != latest) inactive.push_back(id);
    }
    for (const AssaultId id : inactive) RemoveAssaultProgress(id);
}

bool AssaultsProgress::IsAssaultPerfected(const LibAssault& assault) {
    AssaultProgress* progress = GetCurrentAssaultProgress(assault);
    AssaultDailyProgress* day = progress ? progress->GetCurrentDailyAssaultProgress() : nullptr;
    if (!day) return false;
    const std::int32_t avatarLevel = AvatarLevel();
    return std::ranges::all_of(assault.grades, [&](const auto& entry) {
        const auto& [id, grade] = entry;
        // A grade that the avatar can't enter yet doesn't count against the player. If that is so
        // for all of them, the result is true.
        if (avatarLevel < grade.requiredAvatarLevel) return true;
        const AssaultGradeProgress* played = day->GetCurrentGradeProgress(id);
        if (!played) return false;
        // Gives the generation of the current play, and with it the world whose stars are the
        // measure. After two resets, a daily generation of 40 and a factor of 100 give 240. Stars
        // from plays before a reset don't count.
        const std::int32_t generation = day->DailyGeneration() + day->CountResets(id) * ResetFactor();
        const auto& world = assault.GetWorldForGeneration(generation, grade.worldOffset);
        return played->worldProgress.GetTotalStar() >= WorldMapData::Get(world.worldFilePath).GetMaxStars();
    });
}

void AssaultsProgress::UpdateCurrentShardScore(const RewardItemList& rewards) {
    const LibAssault* assault = Assaults().GetActiveShardShop();
    if (!assault) return;
    AssaultProgress* progress = GetCurrentAssaultProgress(*assault);
    for (const auto& [material, rarity] : {std::pair{MaterialId::SHARD_UNCOMMON, CardRarity::UNCOMMON},
                                           {MaterialId::SHARD_RARE, CardRarity::RARE},
                                           {MaterialId::SHARD_EPIC, CardRarity::EPIC}}) {
        std::int32_t sum = 0;
        for (const RewardItem& reward : rewards) {
            if (reward.id == RewardItem::Id(material)) sum += reward.count;
        }
        // Rewards without shards mustn't create progress for the assault, so this check comes
        // before the insertion.
        if (sum == 0) continue;
        // Created for the first rarity that has shards and used again for the following ones.
        // Inserting it once more would replace the score just added.
        if (!progress) progress = &InsertAssaultProgress(assault->id, Assaults().GetCurrentEventGeneration());
        progress->IncreaseShardScore(rarity, sum);
    }
}

}  // namespace Qarn
