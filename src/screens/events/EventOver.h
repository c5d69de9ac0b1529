#pragma once

#include "engine/templates/TextKey.h"

namespace Qarn {

// Tells the player that the event on the screen is over. Then they leave the screen.
void TellThatEventIsOver(const Engine::TextKey& title, const Engine::TextKey& text);

}  // namespace Qarn
