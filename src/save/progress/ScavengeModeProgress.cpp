/*
 * Counts how often each level was searched since the last reset, and keeps the seed for the
 * rewards. The first search after a reset fixes the time of the next one, and ResetAllScavenges
 * clears that time along with the counts. The reset has to be called from outside, as reaching the
 * time changes nothing stored here.
 */
#include "save/progress/ScavengeModeProgress.h"

#include <algorithm>

#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "save/PlayerLogEntries.h"
#include "shell/Game.h"
#include "shell/utils/RandomUtils.h"

namespace Qarn {

void ScavengeLevelProgress::Fields(JsonFields& f) { f("PlayCount", playCount_)("Seen", seen); }

void ScavengeLevelProgress::IncrementPlayCount() {
    ++playCount_;
    modified_();
}

void ScavengeLevelProgress::ResetPlayCount() {
    // Levels that weren't searched have nothing new to offer, so they keep their mark.
    if (playCount_ > 0) seen = false;
    playCount_ = 0;
    modified_();
}

void ScavengeModeProgress::Fields(JsonFields& f) {
    f("ScavengeLevels", levels_, [this] { return ScavengeLevelProgress(modified_); });
    f("ScavengedResetTime", resetTime_);
    std::optional<std::int32_t> seed = randomSeed_;
    // Emptied before loading, so that a save without a seed gets a new one instead of keeping the
    // default 0.
    if (f.IsLoading()) seed.reset();
    f("RandomSeed", seed);
    if (seed) {
        randomSeed_ = *seed;
    } else {
        InitSeed();
    }
}

std::int32_t ScavengeModeProgress::PlayScavengeLevel(const std::string& id) {
    ScavengeLevelProgress* level = levels_.Find(id);
    if (!level) level = &levels_.Add(id, ScavengeLevelProgress(modified_));
    level->IncrementPlayCount();
    PlayerLogEntries::Add({.command = "Scavenge", .target1 = id});
    if (!resetTime_) {
        const Engine::DateTime now = Now();
        const Engine::TimeSpan timeOfReset = Configuration().ScavengeLevelData().ResetHourOffsetFromMidnight();
        resetTime_ = now.Date() + timeOfReset;
        // With a reset at 4:00, a search at 3:00 sets today's 4:00, and one at 4:00 or later sets
        // tomorrow's.
        if (now.TimeOfDay() >= timeOfReset) resetTime_ = *resetTime_ + Engine::TimeSpan::FromDays(1);
    }
    // The caller gets the old seed, while its successor is stored for the next search.
    return std::exchange(randomSeed_, RandomUtils::PermuteRandomSeed(randomSeed_));
}

void ScavengeModeProgress::ResetAllScavenges() {
    for (auto& [id, level] : levels_) level.ResetPlayCount();
    resetTime_.reset();
    modified_();
}

void ScavengeModeProgress::MarkAllScavengesSeen() {
    for (auto& [id, level] : levels_) level.seen = true;
}

std::int32_t ScavengeModeProgress::GetUnseenCount() const {
    const bool isResetDue = resetTime_ && *resetTime_ < Now();
    return static_cast<std::int32_t>(std::ranges::count_if(levels_, [&](const auto& entry) {
        return !entry.second.seen || (isResetDue && entry.second.GetPlayCount() > 0);
    }));
}

void ScavengeModeProgress::InitSeed() {
    // The remainder is at most 2147483646, so the cast to 32 bits can't overflow.
    randomSeed_ = static_cast<std::int32_t>(Now().Ticks() % 2147483647);
    modified_();
}

}  // namespace Qarn
