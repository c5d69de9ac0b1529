#pragma once

#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Shows which cards may be taken into a battle. The player can improve them from here.
class CardsAllowedPopup final : public CustomClosablePopup {
public:
    void Init(std::vector<FuseEvolveCardIdent> pool);

    void OnCreate() override;

protected:
    void HandlePopupOpened() override;

private:
    Brimwick::Events::Slot evtSlot_;
};

CardsAllowedPopup& OpenCardsAllowedPopup(std::vector<FuseEvolveCardIdent> pool);

}  // namespace Qarn
