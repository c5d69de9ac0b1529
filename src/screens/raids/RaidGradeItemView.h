#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "map/RaidIds.h"

namespace Engine {
class Button;
}

namespace Qarn {

struct RewardItem;
namespace GameConfigs {
struct LibRaid;
struct LibRaidGrade;
}  // namespace GameConfigs

// Component of screens/Raid/Grade: a grade of a raid, with its chest, how far the player is, and what they can do next.
class RaidGradeItemView final : public Engine::Component {
public:
    enum class State {
        Locked,      // the player's avatar needs a higher level
        Open,        // the reward can still be won, or there are no resets left
        Resettable,  // the reward is claimed, and the player can pay to begin anew
        VipLocked,   // the same, but only players of a higher VIP level have another reset today
    };
    static State StateOf(const GameConfigs::LibRaid& raid, RaidGradeKey key);
    // In gems. Each reset of a day costs more than the one before.
    static std::int32_t GetResetCost();

    // `isNext` marks the one that the player should play next.
    void Init(const GameConfigs::LibRaid& raid, RaidGradeKey key, bool isNext = false);

    RaidGradeKey GetGradeKey() const { return key_; }
    Engine::Button& ResetButton() const;

    // The player wants to go to the map of the grade.
    Engine::Event<RaidGradeKey> StartButtonClicked;

    void OnCreate() override;

private:
    void DrawProgress(const GameConfigs::LibRaid& raid, State state) const;
    // Returns one of the chest's featured rewards, or null if that is a card, for which there is no room.
    const RewardItem* FeaturedResource() const;
    // Null hides it.
    void DrawTopPrize(const RewardItem* prize) const;

    RaidGradeKey key_ = RaidGradeKey::Easy;
    const GameConfigs::LibRaidGrade* grade_ = nullptr;
};

}  // namespace Qarn
