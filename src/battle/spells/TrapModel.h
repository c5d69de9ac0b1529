#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>

#include "battle/spells/SpellCasting.h"
#include "battle/spells/SpellFigure.h"
#include "combat/Allegiance.h"
#include "combat/Damage.h"
#include "combat/HurtType.h"
#include "engine/base/Ref.h"

namespace Qarn {

class TrapModel;

enum class TrapTargeting { NEAREST, END_OF_PATH, ANY, MOST_HITPOINTS };

// How a trap looks and what it does. Times are in seconds.
struct TrapSetup {
    static constexpr std::int32_t ENDLESS = std::numeric_limits<std::int32_t>::max();

    // --- Look
    SpellPreview figure = {};
    // The names of animations; empty for none. The trap is armed after the first one. `active` follows `spring`.
    std::string spawnAnimation = {}, idleAnimation = "idle", springAnimation = {}, activeAnimation = {},
                despawnAnimation = {};
    Engine::Vec2 pictureOffset{0, 0};  // from where the trap is
    std::int32_t layer = 0;            // 0 is that of units, and -1 is below them
    std::string spawnEffectName = {}, springEffectName = {};

    // --- Whom it finds
    TrapTargeting targeting = TrapTargeting::NEAREST;
    float radius = 0;
    bool findsFlyers = false, findsInvisible = true;

    // --- When
    float lifetime = 0;  // from when it is armed
    std::int32_t charges = 1;
    float reloadBase = 0, reloadRandom = 0;  // between two victims
    float initialDelay = 0;                  // until it can find the first one
    float activeDuration = 0;                // what is left of its life after it has used up its charges
    bool explodes = false;                   // then that is as long as its animations

    // --- What it does to its victim
    Damage damage = {};
    HurtType hurt = HurtType::UNDEFINED;
    float stun = 0;
    std::shared_ptr<const SlugType> slug = {};  // explodes at the trap
    float launchDelay = 0;
    void (*spring)(TrapModel& trap, UnitModel& victim) = nullptr;  // all else
    void (*cast)(TrapModel& trap) = nullptr;                       // what happens when it is laid
};

// A trap that waits for opponents of its caster.
class TrapModel final {
public:
    TrapModel(FightController& fight, const Card& card, Allegiance caster, const Engine::Vec2& position,
              TrapSetup setup);

    // Returns whether the trap is still there.
    bool UpdateTick(float dt);

    FightController& Fight() const { return fight_; }
    const TrapSetup& Setup() const { return setup_; }
    const Card& SourceCard() const { return card_; }
    const Engine::Vec2& LevelPosition() const { return levelPosition_; }
    SpellFigure& Figure() const { return *figure_; }
    Allegiance TargetAllegiance() const { return targetAllegiance_; }
    // Whether the unit is in the trap's reach, and there is a charge left for it.
    bool CanCatch(const UnitModel& unit) const;
    // Calls `action` for all opponents within its radius.
    void ForEachUnitInRange(auto&& action) const {
        ForEachUnitAround(fight_, targetAllegiance_, levelPosition_, setup_.radius, action);
    }

private:
    bool IsFound(const UnitModel& unit) const;
    UnitModel* GetTarget() const;
    float Score(const UnitModel& unit) const;
    void Spring(UnitModel& victim);
    float LengthOf(const std::string& animation) const { return figure_->Animatable().GetAnimationDuration(animation); }

    FightController& fight_;
    const Card& card_;
    const TrapSetup setup_;
    const Allegiance targetAllegiance_;
    const Engine::Vec2 levelPosition_;
    Engine::Ref<SpellFigure> figure_;
    float armingTimer_, lifetimeTimer_, springTimer_;
    std::int32_t charges_;
};

}  // namespace Qarn
