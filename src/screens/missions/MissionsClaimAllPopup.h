#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Ends all missions whose cards are back, and lists what they have brought, and what they have missed.
class MissionsClaimAllPopup final : public CustomClosablePopup {
public:
    void ClaimAll();
};

MissionsClaimAllPopup& OpenMissionsClaimAllPopup();

}  // namespace Qarn
