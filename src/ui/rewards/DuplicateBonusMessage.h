#pragma once

#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

class Card;

// Tells what the duplicates of a card bring.
UI::TextMessagePopup& OpenDuplicateBonusMessage(const Card& card);

}  // namespace Qarn
