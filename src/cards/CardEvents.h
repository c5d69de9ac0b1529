/*
 * Declares the events about cards and materials, told apart by the string in their type; the
 * aliases add no data of their own.
 */
#pragma once

#include "cards/MaterialId.h"
#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

using CardCountChangedEvent = NamedEvent<"CardCountChangedEvent">;
using CardUpgradedEvent = NamedEvent<"CardUpgraded">;
using CardPoolPopupShownEvent = NamedEvent<"CardPoolPopupShown">;
using UpgradableCardUpgradePopupShownEvent = NamedEvent<"UpgradableCardUpgradePopupShown">;
using CardUpgradePopupClosedEvent = NamedEvent<"CardUpgradePopupClosed">;

// The player's amount of a material has changed.
class MaterialAmountChangedEvent : public NamedEvent<"MaterialAmountChanged"> {
public:
    explicit MaterialAmountChangedEvent(Qarn::MaterialId materialId) : materialId_(materialId) {}
    // Tells which material changed, not its new amount. The method hides the type of the same name
    // inside the class, hence the qualified Qarn::MaterialId.
    Qarn::MaterialId MaterialId() const { return materialId_; }

private:
    Qarn::MaterialId materialId_;
};

}  // namespace Qarn
