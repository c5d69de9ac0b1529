#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Enum.h"
#include "engine/base/Random.h"

namespace Qarn {

class FightController;

// How somebody plays.
ENGINE_ENUM(PlayStyle, std::int32_t,
            IDLE,      // watches
            GREEDY,    // spends all mana at once, on whatever there is
            HASTY,     // the same, and calls each wave as soon as he can
            USUAL,     // plays like the careful one, but notices things late and misjudges what helps most
            CAREFUL,   // looks at what is coming and at the map, saves for what helps most, and casts spells at crowds
            AUTOPLAY)  // lets the automaton play

// Plays a battle through the calls that touches make. Only the hasty player calls waves early, except the first. This
// class itself is the idle player.
class BattlePlayer {
public:
    explicit BattlePlayer(FightController& fight) : fight_(fight) {}
    virtual ~BattlePlayer() = default;

    // The seed is for what the player leaves to chance.
    static std::unique_ptr<BattlePlayer> Create(PlayStyle style, FightController& fight, std::int32_t seed = 1);

    // To be called once in each second of the battle or so.
    void Act();

    // How often the player has bought something.
    int Purchases() const { return purchases_; }

protected:
    virtual void Spend() {}
    virtual bool CallsEarly() const { return false; }

    FightController& fight_;
    int purchases_ = 0;
};

}  // namespace Qarn
