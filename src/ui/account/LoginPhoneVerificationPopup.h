#pragma once

#include <exception>
#include <functional>
#include <string>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Asks for the code of a text message, which can be sent again every 30 seconds.
class LoginPhoneVerificationPopup final : public CustomClosablePopup {
public:
    static constexpr int RESEND_INTERVAL_SECONDS = 30;
    // Called with the token that proves who has the phone.
    using Verified = std::function<void(std::string token)>;

    void Init(std::string phoneNumber, Verified verified);

    void OnCreate() override;

protected:
    void HandleBackgroundCloseButton() override {}  // a touch beside the code would lose it

private:
    void Verify();
    void Resend();
    Engine::Routine CountDownToResend();
    void ShowError(const std::exception_ptr& error);

    std::string phoneNumber_;
    Verified verified_;
    bool canResend_ = false;
};

LoginPhoneVerificationPopup& OpenPhoneVerificationPopup(std::string phoneNumber,
                                                        LoginPhoneVerificationPopup::Verified verified);

}  // namespace Qarn
