/*
 * Signs players in by sending named requests to the game's server through DefaultApiServer. The
 * public methods check their input and build a request, AskWithPassword adds the hashed password
 * where there is one, and Ask turns a reported problem into an exception. Messages in an answer
 * are passed on through MessageReceived before the caller gets the answer.
 */
#include "network/SignInStandIn.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/async/Workers.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "network/DefaultApiServer.h"

namespace Qarn {

using Engine::Promise, Engine::SignInProblem;

static constexpr std::size_t ShortestPassword = 8;

// "abcd-efgh-2345", as the server makes them up.
static bool IsFromEmail(std::string_view password) {
    // The length is tested first, so that the two positions exist. A count of two rules out
    // further dashes, but the other characters aren't looked at, so a player's own password of
    // this shape matches too.
    return password.size() == 14 && password[4] == '-' && password[9] == '-' && std::ranges::count(password, '-') == 2;
}

Promise<Json> SignInStandIn::Ask(std::string name, Json request) {
    Json answer = co_await api_.AskSignIn(std::move(name), std::move(request));
    if (const Json& problem = answer["Problem"]; problem.Exists()) {
        // A problem whose name isn't in the enum is reported as Unknown.
        throw Error(Engine::Enum::Parse<SignInProblem>(problem.AsText()).value_or(SignInProblem::Unknown));
    }
    if (const Json& message = answer["Message"]; message.Exists()) {
        const auto kind = Engine::Enum::Parse<SignInMessage::Kind>(message["Kind"].AsText());
        // A message of an unknown kind is skipped, and the answer still counts as a success.
        if (kind) MessageReceived({*kind, message["Receiver"].AsText(), message["Secret"].AsText()});
    }
    co_return answer;
}

Promise<Json> SignInStandIn::AskWithPassword(std::string name, std::string email, std::string password) {
    if (email.empty()) throw Error(SignInProblem::MissingEmail);
    if (password.empty()) throw Error(SignInProblem::MissingPassword);
    // The salt comes from the trimmed address in lower case, so spaces or capitals typed
    // differently give the same hash. It has to be taken before the address is moved into the
    // request.
    const std::string salt = api_.PasswordSalt(Engine::ToLower(Engine::Trim(email)));
    Json request = Json::Object("Email", std::move(email));
    // The server knows this one, but not its hash.
    if (const std::string copied(Engine::Trim(password)); IsFromEmail(copied)) {
        // Spaces copied along with the password are dropped for the hash as well, so both fields
        // of the request agree.
        password = copied;
        request.Add("NewPassword", password);
    }
    // The hash is calculated on a worker, which has its own password and salt and doesn't use this
    // object.
    request.Add("Password", co_await Engine::Workers::Run([password = std::move(password), salt] {
                    return Engine::ToHex(Engine::HashPassword(password, salt));
                }));
    co_return co_await Ask(std::move(name), std::move(request));
}

Promise<> SignInStandIn::RegisterEmail(std::string email, std::string password) {
    // An empty password isn't called weak here, so that AskWithPassword can report it as missing.
    // Length is in UTF-16 units: seven letters are too short, but four emoji of two units each are
    // enough.
    const bool isWeak = !password.empty() && (Engine::Utf16Length(password) < ShortestPassword || password == email);
    if (isWeak) throw Error(SignInProblem::WeakPassword);
    co_await AskWithPassword("register", std::move(email), std::move(password));
}

Promise<std::string> SignInStandIn::WithEmail(std::string email, std::string password) {
    const Json answer = co_await AskWithPassword("email", std::move(email), std::move(password));
    co_return answer["Token"].AsText();
}

// The answer itself isn't used. A message in it has already gone out through MessageReceived.
Promise<> SignInStandIn::SendPasswordReset(std::string email) {
    if (email.empty()) throw Error(SignInProblem::MissingEmail);
    co_await Ask("reset", Json::Object("Email", std::move(email)));
}

Promise<> SignInStandIn::SendCode(std::string phoneNumber) {
    co_await Ask("code", Json::Object("PhoneNumber", std::move(phoneNumber)));
}

Promise<std::string> SignInStandIn::WithCode(std::string phoneNumber, std::string code) {
    const Json answer =
        co_await Ask("phone", Json::Object("PhoneNumber", std::move(phoneNumber), "Code", std::move(code)));
    co_return answer["Token"].AsText();
}

}  // namespace Qarn
