#pragma once

#include <stdexcept>
#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Enum.h"
#include "engine/services/Service.h"

namespace Engine {

ENGINE_ENUM(SignInProblem, int, Unknown, EmailAlreadyInUse, InvalidEmail, MissingEmail, MissingPassword, WeakPassword,
            WrongPassword, UserNotFound, EmailNotConfirmed, InvalidPhone, WrongCode, TooManyRequests)

// Confirms who a player is, so that they find their game again on another device. The service knows nothing of the
// game. Who has signed in gets a token, which proves this to the game's server.
class SignIn : public Service<SignIn> {
public:
    struct Error : std::runtime_error {
        explicit Error(SignInProblem reason) : runtime_error(std::string(Enum::Name(reason))), problem(reason) {}
        SignInProblem problem;
    };

    // Sends an e-mail with a link. Before the player has opened it, they can't sign in with this address.
    virtual Promise<> RegisterEmail(std::string email, std::string password) = 0;
    virtual Promise<std::string> WithEmail(std::string email, std::string password) = 0;
    // Sends an e-mail that lets the player choose a new password.
    virtual Promise<> SendPasswordReset(std::string email) = 0;

    // Sends a text message with a code. The number begins with "+" and the code of the country.
    virtual Promise<> SendCode(std::string phoneNumber) = 0;
    virtual Promise<std::string> WithCode(std::string phoneNumber, std::string code) = 0;
};

}  // namespace Engine
