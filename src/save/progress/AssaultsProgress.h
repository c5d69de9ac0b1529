#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "cards/CardRarity.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "map/AssaultId.h"
#include "save/SavedMap.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

struct RewardItemList;
namespace GameConfigs {
struct LibAssault;
}

// Something that the shop of an assault sells.
struct AssaultExchangeItemIdent {
    AssaultId assaultId = AssaultId::Pibbin;
    std::int64_t generation = 0;
    std::string productIdentifier;

    friend bool operator==(const AssaultExchangeItemIdent&, const AssaultExchangeItemIdent&) = default;
};

}  // namespace Qarn

template <>
struct std::hash<Qarn::AssaultExchangeItemIdent> {
    std::size_t operator()(const Qarn::AssaultExchangeItemIdent& ident) const noexcept {
        return std::hash<std::string>()(ident.productIdentifier) + static_cast<std::size_t>(ident.generation);
    }
};

namespace Qarn {

class AssaultGradeProgress final : public JsonRecord {
public:
    explicit AssaultGradeProgress(ModifiedHook modified, std::int32_t generation = 0)
        : worldProgress(modified), modified_(std::move(modified)), generation_(generation) {}

    Qarn::WorldProgress worldProgress;

    // Whether the reward for all stars is claimed.
    bool IsPerfectRewardClaimed() const { return isPerfectRewardClaimed_; }
    void SetPerfectRewardClaimed(bool claimed);
    // How often the player has bought shards of this grade today.
    std::int32_t DailyShardsBought() const { return dailyShardsBought_; }
    void SetDailyShardsBought(std::int32_t count);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t generation_;
    bool isPerfectRewardClaimed_ = false;
    std::int32_t dailyShardsBought_ = 0;
};

// What the player has done in an assault on one day.
class AssaultDailyProgress final : public JsonRecord {
public:
    explicit AssaultDailyProgress(ModifiedHook modified, std::int32_t generation = 0)
        : modified_(std::move(modified)), generation_(generation) {}

    std::int32_t DailyGeneration() const { return generation_; }
    // How often the player has begun the grade. Each time it has another map.
    std::int32_t CountPlays(AssaultGradeId grade) const;
    std::int32_t CountResets(AssaultGradeId grade) const;
    // These return null if the player hasn't begun the grade, or not so often.
    AssaultGradeProgress* GetCurrentGradeProgress(AssaultGradeId grade);
    AssaultGradeProgress* GetGradeProgress(AssaultGradeId grade, std::int32_t resetCount);
    AssaultGradeProgress& InsertGradeProgress(AssaultGradeId grade);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t generation_;
    SavedMap<AssaultGradeId, std::vector<AssaultGradeProgress>> grades_;  // the last one is played now
};

class AssaultProgress final : public JsonRecord {
public:
    explicit AssaultProgress(ModifiedHook modified, std::int32_t generation = 0)
        : modified_(std::move(modified)), generation_(generation) {}

    std::int32_t EventGeneration() const { return generation_; }

    // Returns null if no assault runs, or the player hasn't begun this day.
    AssaultDailyProgress* GetCurrentDailyAssaultProgress();
    // Also returns earlier days.
    AssaultDailyProgress* GetDailyProgress(std::int32_t dailyGeneration);
    AssaultDailyProgress& InsertDailyAssaultProgress(std::int32_t dailyGeneration);
    std::int32_t CountDaysPlayed(AssaultGradeId grade);

    // The shop for shards. The score counts all shards that the player has won.
    std::int32_t GetShardScore(CardRarity rarity) const { return GetCount(shardScore_, rarity); }
    void IncreaseShardScore(CardRarity rarity, std::int32_t value);
    std::int32_t GetForgedCardCount(CardRarity rarity) const { return GetCount(cardsForged_, rarity); }
    void AddForgedCard(CardRarity rarity);
    // For each rarity, the shop offers the missing shards of a card once.
    bool IsGemOfferUsed(CardRarity rarity) const;
    void SetGemOfferUsed(CardRarity rarity, bool used);

    std::uint32_t GetExchangeItemsCount(const AssaultExchangeItemIdent& ident) const;
    void IncreaseExchangeItemCount(const AssaultExchangeItemIdent& ident);

private:
    using Counts = SavedMap<CardRarity, std::int32_t>;

    void Fields(JsonFields& f) override;
    static std::int32_t GetCount(const Counts& counts, CardRarity rarity);

    ModifiedHook modified_;
    std::int32_t generation_;
    Engine::OrderedMap<std::string, AssaultDailyProgress> days_;  // by date
    Counts cardsForged_, shardScore_;
    SavedMap<CardRarity, bool> gemOfferUsed_;
    Engine::OrderedMap<AssaultExchangeItemIdent, std::uint32_t> exchangeItems_;
};

// What the player has done in the assaults.
class AssaultsProgress final : public JsonRecord {
    using LibAssault = GameConfigs::LibAssault;

public:
    explicit AssaultsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // The assault that the player has entered last.
    std::optional<AssaultId> latestSeenAssault;
    std::int32_t latestSeenAssaultEventGeneration = 0;
    void SetLatestSeenAssault(AssaultId id, std::int32_t eventGeneration);

    // These return null if there is none.
    AssaultProgress* GetAssaultProgress(AssaultId id, std::int32_t eventGeneration);
    AssaultProgress* GetCurrentAssaultProgress(const LibAssault& assault);
    AssaultProgress* GetLatestSeenAssaultProgress();
    AssaultProgress& InsertAssaultProgress(AssaultId id, std::int32_t eventGeneration);
    // Returns what the player has done today. To be called only while this assault is open.
    AssaultDailyProgress& BeginDay(const LibAssault& assault);
    void RemoveAssaultProgress(AssaultId id);
    // Removes all but the assault that the player has entered last.
    void ClearInactiveAssaults();
    // Whether the player has all stars of today's grades, except those that aren't open yet.
    bool IsAssaultPerfected(const LibAssault& assault);
    // Counts the shards among the rewards.
    void UpdateCurrentShardScore(const RewardItemList& rewards);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    SavedMap<AssaultId, AssaultProgress> assaults_;
};

}  // namespace Qarn
