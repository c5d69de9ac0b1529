#pragma once

#include <cstdint>
#include <utility>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// What the player has done at a node of a world map.
class MapNodeProgress final : public JsonRecord {
public:
    explicit MapNodeProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Changes of these two reach the server with the next other change.
    bool IsShown() const { return isShown_; }
    void SetIsShown(bool isShown) { isShown_ = isShown; }
    bool IsNew() const { return isNew_; }  // shown, but the player hasn't selected it yet
    void SetIsNew(bool isNew) { isNew_ = isNew; }
    // The roads that begin at a passed node are open.
    bool IsPassed() const { return isPassed_; }
    void SetIsPassed(bool isPassed, bool setDirtyFlag = true);

    std::int32_t WonCount() const { return wonCount_; }
    std::int32_t LostCount() const { return lostCount_; }
    std::int32_t PlayCount() const { return playCount_; }  // begun battles
    void IncrementWonCount() { Increment(wonCount_); }
    void IncrementLostCount() { Increment(lostCount_); }
    void IncrementPlayCount() { Increment(playCount_); }

    std::int32_t StarsEarned() const { return starsEarned_; }  // in the best battle
    void SetStarsEarned(std::int32_t stars);

    // The player can have the enemies weakened for a while.
    bool IsEnemyReducedStrength() const;
    Engine::DateTime ReducedEnemyStrengthValidUntil() const { return reducedEnemyStrengthUntil_; }
    void SetEnemyReducedStrengthValidUntil(Engine::DateTime date) { reducedEnemyStrengthUntil_ = date; }

private:
    void Fields(JsonFields& f) override;
    void Increment(std::int32_t& count);

    ModifiedHook modified_;
    bool isShown_ = false, isNew_ = false, isPassed_ = false;
    std::int32_t wonCount_ = 0, lostCount_ = 0, playCount_ = 0, starsEarned_ = 0;
    Engine::DateTime reducedEnemyStrengthUntil_;
};

// What the player has done on a world map.
class WorldProgress final : public JsonRecord {
public:
    explicit WorldProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Returns null if the player hasn't met the node yet.
    const MapNodeProgress* GetMapNodeProgress(std::int32_t tag) const { return nodes_.Find(tag); }
    MapNodeProgress* GetMapNodeProgress(std::int32_t tag) { return nodes_.Find(tag); }
    MapNodeProgress& GetOrCreateMapNodeProgress(std::int32_t tag);

    // Whether the node is passed.
    bool CheckMapNodeWon(std::int32_t tag) const;
    std::int32_t GetTotalStar() const;
    // Returns the number of nodes at which the player has won.
    std::int32_t GetNumberWonLevels() const;

    // Milestones are completed when their reward is claimed.
    void AddCompletedMilestone(std::int32_t tag);
    bool IsMilestoneCompleted(std::int32_t tag) const { return completedMilestones_.Contains(tag); }

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::int32_t, MapNodeProgress> nodes_;
    Engine::OrderedSet<std::int32_t> completedMilestones_;
};

}  // namespace Qarn
