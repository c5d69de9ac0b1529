#pragma once

#include <cstdint>
#include <memory>

#include "engine/clips/Animator.h"
#include "framework/presentation/SpriteProvider.h"

namespace Engine {
class FigureGraphic;
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

class UnitModel;

// Component that shows a hero of the battle beside the field, with the health, or the time until a dead hero returns.
class HeroIcon final : public Engine::Component {
public:
    void Init(UnitModel& hero);
    UnitModel& Hero() const { return *hero_; }

    void UpdateIcon();
    void Select();
    void Unselect();
    // Brings a dead hero back at once, for gems. Each time costs twice as much. Returns false if the player can't pay,
    // or doesn't mean to.
    bool TryRevive();

    void Fields(Engine::FieldReader& f) override;

private:
    UnitModel* hero_ = nullptr;
    std::shared_ptr<const Brimwick::SpriteProvider> heroIconSpriteSheet_;
    Engine::Ref<Engine::Image> icon_, statusBarFill_;
    // The player's own hero, with all that he wears. Other heroes have the pictures of their cards.
    Engine::Ref<Engine::FigureGraphic> avatar_;
    Engine::Ref<Engine::Animator> animator_;
    Engine::Ref<Engine::SceneObject> respawnInfo_;  // covers the picture of a dead hero
    Engine::Ref<Engine::SceneObject> revivePrice_;
    Engine::Ref<Engine::Label> reviveCostGems_;
    Engine::Sprite healthFillSprite_, respawnFillSprite_;
    std::int32_t gemsReviveCost_ = 1;
    bool isDead_ = false, isSelected_ = false;
    double changeTime_ = 0;  // when the hero died or came back, in real time
};

}  // namespace Qarn
