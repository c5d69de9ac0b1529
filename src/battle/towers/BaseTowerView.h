#pragma once

#include <vector>

#include "battle/towers/WendleTowerItemView.h"
#include "combat/towers/TowerType.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/Template.h"
#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// Base class of components that show a tower: its sprites, and in front of them its animated figures.
class BaseTowerView : public Engine::Component {
public:
    // Shows the tower by day and without upgrades. The type has to exist as long as the view.
    void InitAsPreview(const TowerType& type) { InitItems(type, false); }

    // The figures, in the order of TowerType::wendleItems.
    const std::vector<WendleTowerItemView*>& Items() const { return items_; }

    void Fields(Engine::FieldReader& f) override;

protected:
    void InitItems(const TowerType& type, bool isNight);

private:
    // Shows a sprite whose pivot is at the position.
    virtual void ShowSprite(Engine::SceneObject& object, const Engine::Sprite& sprite, const Engine::Vec2& position,
                            bool isNight) = 0;

    Brimwick::SpriteSheet towerSprites_;
    Engine::Template pngItemPrefab_;
    Engine::TemplateOf<WendleTowerItemView> wendleItemPrefab_;
    Engine::Ref<Engine::SceneObject> pngItemsRoot_, wendleItemsRoot_;
    std::vector<WendleTowerItemView*> items_;
};

}  // namespace Qarn
