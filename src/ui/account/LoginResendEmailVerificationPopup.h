#pragma once

#include <string>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Reminds players who sign in that they haven't opened the link in their e-mail yet, and sends it again.
class LoginResendEmailVerificationPopup final : public CustomClosablePopup {
public:
    void Init(const std::string& email, const std::string& password);
};

LoginResendEmailVerificationPopup& OpenResendEmailVerificationPopup(const std::string& email,
                                                                    const std::string& password);

}  // namespace Qarn
