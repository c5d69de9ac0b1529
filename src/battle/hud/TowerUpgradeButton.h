#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "framework/presentation/SpriteProvider.h"

namespace Engine {
class Button;
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

struct TowerUpgrade;

// Component that offers an upgrade of a tower, with the price of its next level.
class TowerUpgradeButton final : public Engine::Component {
public:
    static constexpr Engine::Color IconDisabledColor{128 / 255.0f, 128 / 255.0f, 128 / 255.0f, 1};
    static constexpr Engine::Color CostTextDisabledColor{200 / 255.0f, 200 / 255.0f, 200 / 255.0f, 1};

    Engine::Event<TowerUpgradeButton&> Clicked;

    void Init(const TowerUpgrade& upgrade, std::size_t upgradeIndex);
    // The rank is the number of levels that the tower has.
    void SetRank(std::int32_t rank);
    void UpdateWithCurrentMana(std::int32_t mana);
    // In this state the next tap buys the level.
    void SetConfirmState(bool value);
    bool GetConfirmState() const { return isConfirmState_; }

    const TowerUpgrade& Upgrade() const { return *upgrade_; }
    std::size_t UpgradeIndex() const { return upgradeIndex_; }
    std::int32_t Rank() const { return rank_; }
    bool IsComplete() const;
    // Whether the player has the mana.
    bool Enabled() const { return isEnabled_; }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    std::shared_ptr<const Brimwick::SpriteProvider> iconSpriteSheet_;
    Engine::Ref<Engine::Button> button_;
    Engine::Ref<Engine::Image> icon_;
    Engine::Ref<Engine::Label> costText_, rankText_;
    Engine::Ref<Engine::SceneObject> costIcon_, confirmImage_;

    const TowerUpgrade* upgrade_ = nullptr;
    std::size_t upgradeIndex_ = 0;
    std::int32_t rank_ = 0, cost_ = 0;
    bool isConfirmState_ = false, isEnabled_ = false;
};

}  // namespace Qarn
