#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Qarn {

class Card;
class UpgradableCardView;

// Component that shows a card with its name, and a line with its rarity, rank and level.
class CardTitleView final : public Engine::Component {
public:
    void Draw(const Card& card);
    // Marks a card that the player can't have like this yet.
    void MarkPreview();
    // Marks a card that is better than the player's own, or that the player doesn't own.
    void CheckBoosted();
    // Shows what the player can do with the card now.
    void DrawUpgradeIcon();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<UpgradableCardView> upgradableCardView_;
    Engine::Ref<Engine::Label> cardTitleText_, cardRatingText_;
    Engine::Ref<Engine::SceneObject> boostedBadge_;
    Engine::Color previewColor_;
};

}  // namespace Qarn
