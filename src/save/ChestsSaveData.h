#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "cards/ChestId.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "save/ModifiedHook.h"
#include "save/SavedMap.h"

namespace Qarn {

// The player's chests of one kind.
struct ChestSaveSlot final : JsonRecord {
    std::int32_t count = 0;
    // Decides what is in the next chest, so that the game can show it before the player opens the chest.
    std::int32_t seed = 0;
    std::optional<Engine::DateTime> resetTime;  // when the player can claim the next chest, for chests with a cooldown
    std::int32_t openedFrequency = 0;           // chests that the player has ever opened

    void PermuteChestSlotSeed() { ++seed; }

private:
    void Fields(JsonFields& f) override;
};

// The bar of stars that earns the star chest. Stars of battles are unassigned until they fly into the bar one by one.
// Moving a star doesn't make the save dirty: the caller does so after the last one.
class StarChestProgress final : public JsonRecord {
public:
    explicit StarChestProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    std::int32_t CurrentStars() const { return currentStars_; }
    std::int32_t UnassignedStars() const { return unassignedStars_; }
    void AddUnassignedStars(std::int32_t amount);
    void SubtractOneUnassignedStar() { --unassignedStars_; }
    void AddOneCurrentStar() { ++currentStars_; }
    void ResetCurrentStars() { Reset(currentStars_); }
    void ResetUnassignedStars() { Reset(unassignedStars_); }
    void ResetAllStars();

private:
    void Fields(JsonFields& f) override;
    void Reset(std::int32_t& stars);

    ModifiedHook modified_;
    std::int32_t currentStars_ = 0;
    std::int32_t unassignedStars_ = 0;
};

// The player's chests.
class ChestsSaveData final : public JsonRecord {
public:
    explicit ChestsSaveData(ModifiedHook modified) : modified_(std::move(modified)), starChestProgress_(modified_) {}

    // Returns null if the player has never had a chest of this kind.
    const ChestSaveSlot* FindChestSaveSlot(ChestId id) const { return chests_.Find(id); }
    std::int32_t GetChestCount(ChestId id) const;
    std::int32_t GetChestCountByCategory(ChestCategory category) const;
    std::int32_t GetTotalChestsCount() const;
    bool AnyChest(ChestId id) const { return GetChestCount(id) > 0; }
    bool HasChests() const;
    // Returns the kinds that the player has ever had.
    std::vector<ChestId> GetPlayerChestIds() const;
    // Returns how many chests of this kind the player has ever opened.
    std::int32_t GetChestOpenedFrequency(ChestId id) const;

    void AddChest(ChestId id, std::int32_t count);
    // Removes chests, as many as the player has. Returns a seed for each, from which its rewards are drawn.
    std::vector<std::int32_t> OpenChests(ChestId id, std::int32_t count);

    // Returns how many chests of this kind the player can get by its generator: for waiting, materials or stars.
    std::int32_t GetClaimableCount(ChestId id);
    bool AnyChestToClaim(ChestId id) { return GetClaimableCount(id) > 0; }
    // Gives the player these chests, and takes the materials or stars.
    void Claim(ChestId id);

    std::optional<Engine::DateTime> GetChestResetTime(ChestId id) const;
    void SetChestResetTime(ChestId id, Engine::DateTime time);
    // Returns the time until the player can claim the next chest. It is negative afterwards.
    Engine::TimeSpan GetCooldownLeft(ChestId id);
    bool IsCooldowning(ChestId id) { return GetCooldownLeft(id) > Engine::TimeSpan(); }

    StarChestProgress& GetStarChestProgress() { return starChestProgress_; }

    // Draws new seeds for all kinds from the server's time.
    void InitChestsSeedBase();

    // Draws seeds for a save that has none, such as that of a new player who left before the server's next answer.
    void Load(const Json& json) override;

private:
    void Fields(JsonFields& f) override;
    ChestSaveSlot& ForceAddChestSaveSlot(ChestId id);
    std::int32_t GenerateInitialSlotSeed(ChestId id) const { return static_cast<std::int32_t>(id) + randomSeedBase_; }

    ModifiedHook modified_;
    SavedMap<ChestId, ChestSaveSlot> chests_;
    std::int32_t randomSeedBase_ = 0;
    StarChestProgress starChestProgress_;
};

}  // namespace Qarn
