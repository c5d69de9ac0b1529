#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Leads to the places where players meet. Only open it if ExternalLinks::HasCommunities.
class SocialMediaLinksPopup final : public CustomClosablePopup {
public:
    void Open() override;
};

SocialMediaLinksPopup& OpenSocialMediaLinksPopup();

}  // namespace Qarn
