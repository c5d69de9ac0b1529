#pragma once

#include <vector>

#include "framework/events/Slot.h"
#include "shop/SpecialOfferIds.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class SpecialOfferRemovedEvent;

// Shows special offers that have just been made. Each tile sells itself. The popup closes when the last one is bought
// or over.
class SpecialOfferPopup final : public CustomClosablePopup {
public:
    void Init(const std::vector<SpecialOfferSlot>& slots);

    void OnCreate() override;

private:
    void HandleSpecialOfferRemoved(const SpecialOfferRemovedEvent& event);

    Brimwick::Events::Slot evtSlot_;
};

SpecialOfferPopup& OpenSpecialOfferPopup(const std::vector<SpecialOfferSlot>& slots);

}  // namespace Qarn
