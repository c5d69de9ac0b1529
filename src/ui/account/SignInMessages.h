#pragma once

namespace Qarn {

class SignInStandIn;

// Shows the player the e-mails and text messages that would come from a provider of sign-ins.
void ShowMessagesOf(SignInStandIn& signIn);

}  // namespace Qarn
