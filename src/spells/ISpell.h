#pragma once

#include <string>

#include "combat/Allegiance.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class Card;
class FightController;

// The effect of the battle that a SpellUiView shows. There is none if the name is empty.
struct SpellPreview {
    std::string effectName;
    std::string animationName = {};  // empty for that of the effect
    Engine::Vec2 offset{0, 0};
};

// Casts the spells of one kind. The file of a spell names it in its row "handler". All numbers come from the card.
class ISpell {
public:
    virtual ~ISpell() = default;

    // The spell acts on the opponents of the caster's side. Delays stop and end with the battle.
    virtual void Cast(FightController& fight, const Card& card, Allegiance caster,
                      const Engine::Vec2& position) const = 0;
    virtual SpellPreview Preview() const { return {}; }
};

}  // namespace Qarn
