#pragma once

#include <string>

#include "battle/spells/SpellCasting.h"
#include "battle/spells/SpellFigure.h"
#include "combat/Allegiance.h"
#include "engine/base/Ref.h"

namespace Qarn {

class TotemModel;

// How a totem looks and what it does. Times are in seconds.
struct TotemSetup {
    SpellPreview figure = {};
    std::string spawnAnimation, idleAnimation, despawnAnimation;
    std::int32_t layer = 0;  // 0 is that of units, and -1 is below them
    float scale = 1;
    std::string castEffectName = {};
    bool helps = false;  // acts on the caster's own side
    float radius = 0;
    float interval = 1;
    void (*activate)(TotemModel& totem) = nullptr;
};

// Something that acts on all units around it, again and again.
class TotemModel final {
public:
    TotemModel(FightController& fight, const Card& card, Allegiance caster, const Engine::Vec2& position,
               const TotemSetup& setup);

    // Returns whether the totem is still there.
    bool UpdateTick(float dt);

    FightController& Fight() const { return fight_; }
    const Card& SourceCard() const { return card_; }
    const SpellType& Spell() const;
    void ForEachUnitInRange(auto&& action) const {
        ForEachUnitAround(fight_, targetAllegiance_, levelPosition_, setup_.radius, action);
    }

    float healthLeft = 0;     // that a healing totem can give
    float lifetimeTimer = 0;  // until it disappears

private:
    FightController& fight_;
    const Card& card_;
    const TotemSetup setup_;
    const Allegiance targetAllegiance_;
    const Engine::Vec2 levelPosition_;
    Engine::Ref<SpellFigure> figure_;
    float activationTimer_;
};

}  // namespace Qarn
