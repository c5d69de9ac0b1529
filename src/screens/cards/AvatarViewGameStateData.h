#pragma once

#include "shell/GameState.h"

namespace Qarn {

// For GameStateId::AvatarView.
struct AvatarViewGameStateData final : IGameStateData {
    explicit AvatarViewGameStateData(bool hasCardsButton) : showCardsButton(hasCardsButton) {}

    bool showCardsButton;  // whether a button leads to the cards, too
};

}  // namespace Qarn
