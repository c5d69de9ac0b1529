#pragma once

#include <optional>

#include "cards/Card.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component of screens/Shop/ShardCard: a card that the player can forge, its shards, and packs of them for real money.
class ShardForgeView final : public Engine::Component {
public:
    void Init(const Card& card);
    // Shows what the player has now.
    void Draw();
    // The store can answer late.
    void DrawPacks() const;

    void Fields(Engine::FieldReader& f) override;

private:
    void AddPacks();
    void OpenPopup();
    void Forge();

    std::optional<Card> card_;
};

}  // namespace Qarn
