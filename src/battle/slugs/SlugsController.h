#pragma once

#include <cmath>
#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "battle/slugs/SlugModel.h"
#include "engine/base/Chance.h"

namespace Qarn {

// The projectiles of a battle, and what happens where they land.
class SlugsController final {
public:
    explicit SlugsController(FightController& fight) : fight_(fight) {}

    // Starts a projectile, with its lightning or its ray if it has any.
    void AddSlugModel(std::unique_ptr<SlugModel> slug);
    // Creates the view of a projectile.
    SlugView& SpawnSlugView(const SlugType& type);
    std::size_t Count() const { return slugs_.size(); }

    void UpdateTick(float dt);
    void ResetBattle();

private:
    // A unit that is hit by an explosion or a chain.
    struct Target {
        UnitModel* unit;
        float value;  // the share of the damage, or the distance from the first unit of the chain
    };

    void Hit(SlugModel& slug);
    void SpawnGroup(const SlugModel& slug);
    void HitBlast(const SlugModel& slug);
    void HitChain(const SlugModel& slug);
    void HitUnit(const SlugModel& slug, UnitModel& unit, float factor);
    void DrawRay(const BeamSetup& beam, const Engine::Vec2& from, const Engine::Vec2& to, std::string_view textureName);
    void PlayHitUnitEffect(const SlugType& type, UnitModel& unit);
    // Returns null for sides that can't be hit by all projectiles.
    const std::vector<UnitModel*>* GetUnits(Allegiance allegiance) const;

    FightController& fight_;
    // All moonrays of a battle come from the same side, at up to 15 degrees.
    const Engine::Vec2 moonraySlope_{std::tan(glm::radians(Engine::Chance::Range(-15.0f, 15.0f))), 1};
    std::vector<std::unique_ptr<SlugModel>> slugs_;  // in flight
    // Reused in each step.
    std::vector<std::unique_ptr<SlugModel>> landed_;
    std::vector<Target> targets_;
};

}  // namespace Qarn
