/*
 * Keeps the player's chests, the seeds that decide their contents, and the stars that earn the
 * star chest. Each kind of chest has a slot, made with a first seed when it is needed and kept
 * when its count falls to zero. Claiming works out from the kind's generator how many chests are
 * due, takes the price or clears the wait, and hands over to AddChest. Opening lowers the count
 * and gives out one seed per chest. Adding, opening and claiming report to the modified_ hook.
 */
#include "save/ChestsSaveData.h"

#include <algorithm>
#include <limits>

#include "cards/ChestEvents.h"
#include "cards/ChestId.h"
#include "cards/chests/ChestGenerator.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerLogEntries.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// Returns null for chests that players get only as rewards or buy.
const ChestGenerator* FindGenerator(ChestId id) {
    const GameConfigs::LibChest* chest = Configuration().ChestsData().GetChestData(id);
    return chest && chest->generator ? &*chest->generator : nullptr;
}

// Claim starts a wait with this, and GetCooldownLeft uses it as the latest end that a wait
// beginning now could have.
Engine::DateTime CooldownEnd(const ChestGenerator& generator) {
    return Now() + Engine::TimeSpan::FromSeconds(generator.cooldown);
}

}  // namespace

void ChestSaveSlot::Fields(JsonFields& f) {
    f("Count", count)("Seed", seed)("ResetTime", resetTime)("Opened", openedFrequency);
}

void StarChestProgress::Fields(JsonFields& f) { f("CurrentStars", currentStars_)("UnassignedStars", unassignedStars_); }

void StarChestProgress::AddUnassignedStars(std::int32_t amount) {
    unassignedStars_ += amount;
    modified_();
}

void StarChestProgress::ResetAllStars() {
    ResetCurrentStars();
    ResetUnassignedStars();
}

// A counter that is already 0 is left alone, so that an idle reset doesn't mark the save as
// changed.
void StarChestProgress::Reset(std::int32_t& stars) {
    if (stars == 0) return;
    stars = 0;
    modified_();
}

void ChestsSaveData::Fields(JsonFields& f) {
    f("StarChest", starChestProgress_)("Chests", chests_)("RandomSeedBase", randomSeedBase_);
}

void ChestsSaveData::Load(const Json& json) {
    JsonRecord::Load(json);
    // A base of 0 is what a fresh record starts with, so it counts as no base even if the key is
    // there.
    if (randomSeedBase_ == 0 || !json.Has("RandomSeedBase")) InitChestsSeedBase();
}

void ChestsSaveData::InitChestsSeedBase() {
    const std::int64_t now = Now().Ticks();
    randomSeedBase_ = static_cast<std::int32_t>(now % std::numeric_limits<std::int32_t>::max());
    // Slots that exist already get new seeds too, because their old ones came from the old base.
    for (auto& [id, slot] : chests_) slot.seed = GenerateInitialSlotSeed(id);
    modified_();
}

std::int32_t ChestsSaveData::GetChestCount(ChestId id) const {
    const ChestSaveSlot* slot = FindChestSaveSlot(id);
    return slot ? slot->count : 0;
}

std::int32_t ChestsSaveData::GetChestCountByCategory(ChestCategory category) const {
    std::int32_t count = 0;
    for (const auto* chest : Configuration().ChestsData().GetChestDataByCategory(category)) {
        count += GetChestCount(chest->id);
    }
    return count;
}

std::int32_t ChestsSaveData::GetTotalChestsCount() const {
    std::int32_t count = 0;
    for (const auto& [id, slot] : chests_) count += slot.count;
    return count;
}

// Looks at the counts, as a slot stays in the map after its last chest is opened.
bool ChestsSaveData::HasChests() const {
    return std::ranges::any_of(chests_, [](const auto& entry) { return entry.second.count > 0; });
}

std::vector<ChestId> ChestsSaveData::GetPlayerChestIds() const {
    std::vector<ChestId> ids;
    for (const auto& [id, slot] : chests_) ids.push_back(id);
    return ids;
}

std::int32_t ChestsSaveData::GetChestOpenedFrequency(ChestId id) const {
    const ChestSaveSlot* slot = FindChestSaveSlot(id);
    return slot ? slot->openedFrequency : 0;
}

ChestSaveSlot& ChestsSaveData::ForceAddChestSaveSlot(ChestId id) {
    if (ChestSaveSlot* slot = chests_.Find(id)) return *slot;
    ChestSaveSlot& slot = chests_.GetOrAdd(id);
    // This is for a new slot alone. Chests added later go on with the seed that earlier openings
    // have left.
    slot.seed = GenerateInitialSlotSeed(id);
    modified_();
    return slot;
}

void ChestsSaveData::AddChest(ChestId id, std::int32_t count) {
    ForceAddChestSaveSlot(id).count += count;
    PlayerLogEntries::Add({.command = "ChestAdd", .target1 = Engine::Enum::Describe(id), .amount = count});
    modified_();
    GlobalNotifier::Instance().TriggerAndReport(ChestCountChangedEvent());
}

std::vector<std::int32_t> ChestsSaveData::OpenChests(ChestId id, std::int32_t count) {
    ChestSaveSlot* slot = chests_.Find(id);
    if (!slot) return {};
    // A negative count becomes 0, and one that is too high becomes what the player has: asking for
    // 5 with 3 owned opens 3.
    count = std::max(std::min(count, slot->count), 0);
    slot->count -= count;
    slot->openedFrequency += count;
    PlayerLogEntries::Add({.command = "ChestOpen", .target1 = Engine::Enum::Describe(id), .amount = count});
    std::vector<std::int32_t> seeds;
    for (std::int32_t i = 0; i < count; ++i) {
        // With seed 40 and a count of 3, this returns 40, 41 and 42 and leaves 43 for the next
        // chest.
        seeds.push_back(slot->seed);
        slot->PermuteChestSlotSeed();
    }
    modified_();
    return seeds;
}

// Not const, since asking about a cooldown may correct the saved reset time in GetCooldownLeft.
std::int32_t ChestsSaveData::GetClaimableCount(ChestId id) {
    const ChestGenerator* generator = FindGenerator(id);
    if (!generator) return 0;
    switch (generator->type) {
        case ChestGeneratorType::STARS:
            return starChestProgress_.CurrentStars() >= generator->starAmount ? 1 : 0;
        case ChestGeneratorType::MATERIAL: {
            const std::int32_t owned = PlayerSave().GetMaterial(generator->materialId);
            // Whole chests are counted: 25 materials at 10 each give 2. The test of the price
            // keeps 0 from becoming a divisor.
            return owned > 0 && generator->count > 0 ? owned / generator->count : 0;
        }
        case ChestGeneratorType::COOLDOWN:
            // An unopened chest blocks the next one, so these don't pile up.
            return !AnyChest(id) && !(GetChestResetTime(id) && IsCooldowning(id)) ? 1 : 0;
    }
    return 0;
}

void ChestsSaveData::Claim(ChestId id) {
    const ChestGenerator* generator = FindGenerator(id);
    if (!generator) return;
    // Counted before anything is taken, since the stars and materials on which it depends are
    // about to change. With 25 materials at 10 each, 20 go and 2 chests come.
    const std::int32_t count = GetClaimableCount(id);
    Logging::AssertFormat(count > 0, "Chest {0} being claimed which it is not claimable", Engine::Enum::Describe(id));
    if (generator->type == ChestGeneratorType::STARS) {
        starChestProgress_.ResetAllStars();
        SetChestResetTime(id, CooldownEnd(*generator));
    } else if (generator->type == ChestGeneratorType::MATERIAL) {
        PlayerSave().SubtractMaterial(generator->materialId, count * generator->count);
    } else if (count > 0) {
        ForceAddChestSaveSlot(id).resetTime.reset();  // the next wait begins when the chest is opened
    }
    AddChest(id, count);
}

std::optional<Engine::DateTime> ChestsSaveData::GetChestResetTime(ChestId id) const {
    const ChestSaveSlot* slot = FindChestSaveSlot(id);
    return slot ? slot->resetTime : std::nullopt;
}

void ChestsSaveData::SetChestResetTime(ChestId id, Engine::DateTime time) {
    ForceAddChestSaveSlot(id).resetTime = time;
    modified_();
}

Engine::TimeSpan ChestsSaveData::GetCooldownLeft(ChestId id) {
    const ChestSaveSlot* slot = FindChestSaveSlot(id);
    if (!slot || !slot->resetTime) return {};  // the player has none yet, or hasn't opened the free one

    // If the server's clock was ahead when the cooldown began, and has been corrected since, it begins anew. Otherwise
    // the player might wait for years.
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    const ChestGenerator* generator = FindGenerator(id);
    if (generator && clock.TimeIsValid() && *slot->resetTime > CooldownEnd(*generator)) {
        // SetChestResetTime finds the same slot to which the pointer leads, so the last line reads
        // the corrected time.
        SetChestResetTime(id, CooldownEnd(*generator));
    }
    return *slot->resetTime - clock.CurrentTime();
}

}  // namespace Qarn
