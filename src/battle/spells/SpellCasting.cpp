/*
 * Building blocks for spells: projectiles, delayed calls, lists of units and rays. Delays go
 * through Later, which ties the callback to the fight, except for projectiles, whose delay is
 * passed to LaunchSlug. StrikeStrongest chooses its targets at once and strikes them later through
 * Later and DrawBeam.
 */
#include "battle/spells/SpellCasting.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/LightningController.h"
#include "battle/hub/FightController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/units/UnitsController.h"
#include "levels/scene/LevelController.h"
#include "shell/Game.h"

namespace Qarn {

using Engine::Vec2;

// The copy keeps the numbers of one spell out of the shared type. An unknown name gives a default
// type, so the result is never null.
std::shared_ptr<SlugType> CopySlug(const std::string& name) {
    const SlugType* type = SlugType::Get(name);
    return type ? std::make_shared<SlugType>(*type) : std::make_shared<SlugType>();
}

void Strike(FightController& fight, const Card& card, Allegiance target, const Vec2& position,
            const std::shared_ptr<const SlugType>& slug, float delay) {
    // The setup takes the type twice: as a plain pointer to read, and as a shared pointer that
    // keeps it alive after the caller has let go of it.
    auto model = std::make_unique<SlugModel>(
        fight, SlugSetup{.type = slug.get(), .targetAllegiance = target, .source = {.card = &card}, .ownType = slug});
    model->LaunchFrom(position, 0, position, 0);
    fight.LaunchSlug(std::move(model), delay);
}

void Later(FightController& fight, float delay, Engine::Tween::Callback callback) {
    Engine::Tween::Call(delay, std::move(callback)).SetTarget(fight);
}

std::span<UnitModel* const> UnitsOf(const FightController& fight, Allegiance side) {
    if (side == Allegiance::ENEMY) return fight.UnitsController().Enemies();
    if (side == Allegiance::DEFENDER) return fight.UnitsController().Defenders();
    return {};
}

void PlayThunder() {
    AudioManager& audio = Audio();
    audio.PlaySfxRandomFrequency(SFX::THUNDER1, 0.25f);
    audio.PlaySfxRandomFrequency(SFX::THUNDER2, 0.1f);
}

namespace {

// Draws a ray that comes down to the point from above the battlefield, and leans outwards at its sides.
void DrawBeam(FightController& fight, const Vec2& position, std::string_view textureName) {
    constexpr float MAX_SKEW = 0.15f;
    const Vec2 battlefield = fight.LevelController().battlefield;
    // The lean grows with the distance from the middle and with the height of the ray. At the
    // right edge and the bottom of the field it is 1 * 0.5 * 2 * 0.15 = 0.15 of the length; in the
    // middle it is 0.
    const float height = battlefield.y - position.y;
    const float skew =
        std::clamp(height / battlefield.y, 0.0f, 1.0f) * (position.x / battlefield.x - 0.5f) * 2 * MAX_SKEW;
    DeathRayShape shape{.to = position, .textureName = textureName};
    // The added cap puts the start that much above the upper edge of the field.
    shape.from = position + Vec2(skew, 1) * (height + shape.cap);
    fight.LightningController().GetDeathRay().InitDeathRay(shape);
}

}  // namespace

std::size_t StrikeStrongest(FightController& fight, const BeamStrike& strike) {
    std::vector<UnitModel*> targets;
    for (UnitModel* enemy : UnitsOf(fight, Allegiance::ENEMY)) {
        if (!enemy->Dead() && !enemy->Safe()) targets.push_back(enemy);
    }
    // Highest health first; the stable sort keeps units of equal health in the order of the list.
    std::ranges::stable_sort(targets, std::greater(), &UnitModel::CurrentHealth);
    // A negative count is taken as 0. Five targets with a count of 3 leave the three strongest.
    if (std::ssize(targets) > strike.count) targets.resize(static_cast<std::size_t>(std::max(strike.count, 0)));
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const float delay = strike.delay + BeamStrike::INTERVAL * static_cast<float>(i);
        // The strike is copied because the caller's object is usually a temporary. Its texture
        // name is only a view, so the text must live until the last ray.
        Later(fight, delay, [&fight, strike, &unit = *targets[i]] {
            DrawBeam(fight, unit.LevelPosition(), strike.textureName);
            unit.Hurt(strike.damage, {}, HurtType::SCORCH, 1, strike.source);
            unit.DotHurt(strike.intervalDamage, {}, HurtType::SCORCH, 1, strike.source);
            Audio().PlaySfxRandomFrequency(strike.sound, 0.05f, 0.05f);
            fight.EffectPlayer().PlayEffect("sp_deathray", unit.LevelPosition());
        });
    }
    return targets.size();
}

}  // namespace Qarn
