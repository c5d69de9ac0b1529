#pragma once

#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "engine/templates/Template.h"

namespace Qarn {

class PoolCardView;

// Component of a list that shows which cards a battle allows. If all cards of a rarity are allowed, one picture stands
// for them.
class CardPoolDisplay final : public Engine::Component {
public:
    void InitWithPool(std::vector<FuseEvolveCardIdent> pool);
    // Shows cards at any rarity.
    void InitWithPool(const std::vector<CardBaseId>& cards);
    // Shows the player's cards as they are now. Does nothing without a pool.
    void Redraw();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<PoolCardView> cardPoolPrefab_;
    Engine::Template rarityViewPrefab_;
    std::vector<FuseEvolveCardIdent> pool_;
};

}  // namespace Qarn
