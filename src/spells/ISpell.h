#pragma once

#include "combat/Allegiance.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class Card;
class FightController;

// Casts the spells of one kind. The file of a spell names it in its row "handler".
class ISpell {
public:
    virtual ~ISpell() = default;
    // `caster` is the side that the spell helps.
    virtual void Cast(FightController& fight, const Card& card, Allegiance caster,
                      const Engine::Vec2& position) const = 0;
};

}  // namespace Qarn
