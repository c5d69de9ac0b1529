#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

class ScavengeLevelProgress final : public JsonRecord {
public:
    explicit ScavengeLevelProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    bool seen = true;  // false once a level that was searched can be searched anew

    std::int32_t GetPlayCount() const { return playCount_; }  // since the last reset
    void IncrementPlayCount();
    void ResetPlayCount();

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t playCount_ = 0;
};

// The places that the player has searched today.
class ScavengeModeProgress final : public JsonRecord {
public:
    explicit ScavengeModeProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // When all levels can be searched anew. No value if none was searched since the last time.
    std::optional<Engine::DateTime> ScavengeResetTime() const { return resetTime_; }
    // Returns null if the player has never searched the level.
    ScavengeLevelProgress* GetScavengeLevelProgress(std::string_view id) { return levels_.Find(id); }
    // Returns the seed for the choice of the rewards.
    std::int32_t PlayScavengeLevel(const std::string& id);
    void ResetAllScavenges();
    void MarkAllScavengesSeen();
    // Includes the levels that can be searched anew, even if they haven't been reset yet.
    std::int32_t GetUnseenCount() const;
    void InitSeed();

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, ScavengeLevelProgress> levels_;
    std::optional<Engine::DateTime> resetTime_;
    std::int32_t randomSeed_ = 0;
};

}  // namespace Qarn
