#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

class Card;

// Component that shows the living figure of a card: its tower, its hero, its spell, or who wears it. CardFigurePreview
// implements it, because figures belong to the battle.
class CardFigure : public Engine::Component {
public:
    // Replaces the last figure. Returns false if the card has none.
    virtual bool Show(const Card& card) = 0;
};

}  // namespace Qarn
