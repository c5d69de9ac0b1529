#pragma once

#include <optional>

#include "cards/Card.h"
#include "engine/templates/Template.h"
#include "ui/cards/CardFigure.h"

namespace Qarn {

// Shows a card as the battlefield will see it, or the avatar with a piece of equipment. The origin is the ground below
// the figure.
class CardFigurePreview final : public CardFigure {
public:
    bool Show(const Card& card) override;

    void Fields(Engine::FieldReader& f) override;

private:
    std::optional<Card> card_;  // keeps the stats that the figure uses
    Engine::Template towerUiViewPrefab_, unitUiViewPrefab_, spellUiViewPrefab_;
};

}  // namespace Qarn
