#pragma once

#include <optional>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"
#include "framework/pooling/ObjectPoolTemplate.h"

namespace Qarn {

class FightController;
class RangeCircle;

// Shows how far towers, heroes and spells reach: at most one circle for what is selected, and one for an upgrade that
// the player thinks about. Circles appear and vanish also while the battle is paused.
class RangeCirclesController final : public Engine::WeakTarget {
    using Vec2 = Engine::Vec2;
    using Color = Engine::Color;

public:
    static constexpr Color towerOrHeroRangeCircleColor{0.25f, 1, 1, 0.25f};
    static constexpr Color towerUpgradeRangeCircleColor{64 / 255.0f, 128 / 255.0f, 1, 192 / 255.0f};

    explicit RangeCirclesController(const FightController& fight) : fight_(fight) {}

    // These replace the last circle. A hero's circle follows the object.
    void ShowRange(float rangeMin, float rangeMax, const Vec2& levelPosition,
                   const Color& color = towerOrHeroRangeCircleColor);
    void ShowHeroRange(float rangeMin, float rangeMax, Engine::SceneObject& hero,
                       const Color& color = towerOrHeroRangeCircleColor);
    void HideOldRangeCircle();
    bool HasActiveCircle() const { return currentRangeCircle_ != nullptr; }
    void SetCurrentRangeCirclePosition(const Vec2& levelPoint);

    // Shows what an upgrade would add to the range of a tower.
    void ShowTowerUpgradeRange(float fromRange, float toRange, const Vec2& levelPosition);
    void HideOldUpgradeRangeCircle();

    void CloseContext();
    void ResetBattle();

private:
    RangeCircle& TakeCircle();

    const FightController& fight_;
    std::optional<Brimwick::ObjectPooling::ObjectPoolTemplate> circles_;
    RangeCircle* currentRangeCircle_ = nullptr;
    RangeCircle* upgradeRangeCircle_ = nullptr;
};

}  // namespace Qarn
