#pragma once

#include <string>

#include "data/json/Json.h"
#include "engine/base/Event.h"
#include "engine/services/SignIn.h"
#include "server/SignInService.h"

namespace Qarn {

class DefaultApiServer;

// A stand-in for a provider of sign-ins, whose users the game's server keeps. E-mails and text messages don't arrive:
// the game's own server returns them, and a hosted server prints them for its operator.
class SignInStandIn final : public Engine::SignIn {
public:
    explicit SignInStandIn(DefaultApiServer& api) : api_(api) {}

    Engine::Event<const SignInMessage&> MessageReceived;

    Engine::Promise<> RegisterEmail(std::string email, std::string password) override;
    Engine::Promise<std::string> WithEmail(std::string email, std::string password) override;
    Engine::Promise<> SendPasswordReset(std::string email) override;
    Engine::Promise<> SendCode(std::string phoneNumber) override;
    Engine::Promise<std::string> WithCode(std::string phoneNumber, std::string code) override;

private:
    Engine::Promise<Json> Ask(std::string name, Json request);
    // Adds the e-mail address and the hashed password.
    Engine::Promise<Json> AskWithPassword(std::string name, std::string email, std::string password);

    DefaultApiServer& api_;
};

}  // namespace Qarn
