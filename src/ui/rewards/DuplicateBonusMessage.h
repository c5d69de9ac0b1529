#pragma once

#include <vector>

#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

class Card;

// Tells what the duplicates of the player's cards bring, in one message for all of them.
UI::TextMessagePopup& OpenDuplicateBonusMessage(const std::vector<const Card*>& cards);

}  // namespace Qarn
