#pragma once

#include <memory>
#include <string>

#include "combat/Allegiance.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class Card;
class FightController;
struct SpellType;
struct UnitType;

// What a SpellUiView shows: an effect of the battle, or a figure. Nothing if neither is named.
struct SpellPreview {
    std::string effectName = {};
    std::string animationName = {};  // empty for that of the effect
    Engine::Vec2 offset{0, 0};       // from the ground, for what flies
    float scale = 1;                 // smaller than 1 for what is too large for menus
    std::string scmlPath = {}, entityName = {}, characterMapName = {};
    bool glows = false;  // keeps its brightness at night
};

// Casts the spells of one kind. The file of a spell names it in its row "handler". All numbers come from the card.
class ISpell {
public:
    virtual ~ISpell() = default;

    // The spell acts on the opponents of the caster's side. Delays stop and end with the battle.
    virtual void Cast(FightController& fight, const Card& card, Allegiance caster,
                      const Engine::Vec2& position) const = 0;
    virtual SpellPreview Preview(const Card&) const { return {}; }
    // Returns the unit that the spell summons, or null.
    virtual std::shared_ptr<const UnitType> CreateSummonUnitType(const SpellType&) const { return nullptr; }
};

}  // namespace Qarn
