#pragma once

#include "engine/templates/TextKey.h"

namespace Qarn {

// Leads back from the screen of an event, whatever is open there.
void LeaveEvent();

// Tells the player that the event on the screen is over. Then they leave the screen.
void TellThatEventIsOver(const Engine::TextKey& title, const Engine::TextKey& text);

}  // namespace Qarn
