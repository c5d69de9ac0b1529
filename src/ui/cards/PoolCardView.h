#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

class Card;
class UpgradableCardView;
struct FuseEvolveCardBaseDescriptor;

// Component of ui/PoolCard: one of the cards that a battle allows. A card that the player doesn't own is grey. A tap
// shows the details.
class PoolCardView final : public Engine::Component {
public:
    void Draw(const Card& card, bool hasCard);
    // A card of any rarity.
    void Draw(const FuseEvolveCardBaseDescriptor& base);

    void OnCreate() override;

private:
    UpgradableCardView& View() const;

    bool isUnranked_ = false;
};

}  // namespace Qarn
