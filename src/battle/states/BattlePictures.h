#pragma once

#include <span>

#include "battle/states/BattleStateManager.h"
#include "engine/async/Promise.h"

namespace Qarn {

// Decodes what a battle shows of its level, enemies and cards, so that its first frames don't have to wait for it. Call
// this before the scene "Battle" is loaded, behind a loading picture. Rejects if the level can't be played.
Engine::Promise<> LoadBattlePictures(BattleGameStateData data);
// Decodes the figures of cards, so that the battle doesn't have to wait when the first of them is played.
Engine::Promise<> LoadCardPictures(std::span<const Card> cards);

}  // namespace Qarn
