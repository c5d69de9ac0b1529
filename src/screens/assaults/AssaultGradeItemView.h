#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "map/AssaultId.h"

namespace Qarn {

namespace GameConfigs {
struct LibAssault;
}

// Component of screens/Assault/Grade: a grade of an assault, with the card that players forge from its shards, how far
// they are today, and what they can do next.
class AssaultGradeItemView final : public Engine::Component {
public:
    enum class State {
        Locked,      // the player's avatar needs a higher level
        Open,        // there are stars left today
        Complete,    // the player has all of today's stars
        Resettable,  // the same, and can pay to play for a day that they have missed
    };
    static State StateOf(const GameConfigs::LibAssault& assault, AssaultGradeId id);
    // Each day of the event allows one play, also later.
    static std::int32_t AvailableResets(const GameConfigs::LibAssault& assault, AssaultGradeId id);
    // In gems. Each reset of a day costs more than the one before.
    static std::int32_t CalculateResetCost(const GameConfigs::LibAssault& assault, AssaultGradeId id);

    // `isNext` marks the one that the player should play next.
    void Init(const GameConfigs::LibAssault& assault, AssaultGradeId id, bool isNext);

    // The player wants to go to the map, or to pay for another one.
    Engine::Event<AssaultGradeId> StartButtonClicked, ResetButtonClicked;

    void OnCreate() override;

private:
    void DrawCard() const;
    void DrawStars() const;

    const GameConfigs::LibAssault* assault_ = nullptr;
    AssaultGradeId id_ = AssaultGradeId::Easy;
};

}  // namespace Qarn
