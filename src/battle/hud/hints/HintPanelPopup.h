#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct Hint;

// Popup with a hint that the player has tapped during a battle.
class HintPanelPopup final : public CustomClosablePopup {
public:
    void Init(const Hint& hint);
};

HintPanelPopup& OpenHintPanelPopUp(const Hint& hint);

}  // namespace Qarn
