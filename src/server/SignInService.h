#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "data/json/Json.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/services/SignIn.h"
#include "server/Database.h"

namespace Qarn {

// What a provider would send to a player by e-mail or text message.
struct SignInMessage {
    ENGINE_NESTED_ENUM(Kind, int, ConfirmationLink, NewPassword, Code)
    Kind kind;
    std::string receiver;  // an e-mail address or a phone number
    std::string secret;    // the path of the link, the password or the code
};

// Stands in for a provider of sign-ins: it has users of its own, whom SignInStandIn signs in. Called by the server, one
// request at a time.
//
// Passwords never leave the player's device. The client sends a slow hash, and the database has a hash of that. So
// nobody can read or guess passwords there, and no request has to wait for a slow hash.
class SignInService {
public:
    // Links of e-mails begin with this path, and end with a secret. A hosted one has strangers, so it limits how many
    // messages it sends.
    SignInService(Database& db, std::string linkPath, bool isHosted);

    struct Answer {
        Json json = Json::Object();
        std::optional<SignInMessage> message = {};
    };
    using Handler = std::function<Answer(const Json& request, Engine::DateTime now)>;
    // Calls `add` for each kind of request, with its name.
    void AddRoutes(const std::function<void(std::string_view name, Handler)>& add);

    // The player has opened a link. Returns whether its e-mail address can be used now.
    bool ConfirmEmail(std::string_view secret, Engine::DateTime now);

    struct Identity {
        std::string id, contact;  // the contact is an e-mail address or a phone number
    };
    // Takes the token of somebody who has signed in. If it is valid, the account may use the identity for an hour.
    std::optional<Identity> Prove(const std::string& account, std::string_view token, Engine::DateTime now);
    bool HasProved(const std::string& account, std::string_view identity, Engine::DateTime now);
    // Forgets what has happened more than an hour ago.
    void Forget(Engine::DateTime now);
    // Also finds that of a user who was deleted with an account.
    std::optional<std::string> FindIdentity(std::string_view contact);

private:
    struct User {
        std::string id, password;
    };
    // What is forgotten after an hour. It is about an e-mail address or phone number, and a Proof about an account.
    enum class Note { ConfirmationLink, NewPassword, Code, Failure, Token, Proof };
    static std::int64_t Number(Note note) { return static_cast<std::int64_t>(note); }

    Answer RegisterEmail(const Json& request, Engine::DateTime now);
    Answer SignInWithEmail(const Json& request, Engine::DateTime now);
    Answer ResetPassword(const Json& request, Engine::DateTime now);
    Answer RequestCode(const Json& request, Engine::DateTime now);
    Answer SignInWithCode(const Json& request, Engine::DateTime now);

    std::optional<User> FindUser(std::string_view contact);
    void AddUser(std::string_view contact, std::string_view password);
    Answer Accept(std::string_view contact, Engine::DateTime now);
    Answer Send(SignInMessage message, std::string_view password, Engine::DateTime now);

    void Add(Note note, std::string_view subject, std::string_view secret, std::string_view password,
             Engine::DateTime now);
    bool Has(Note note, std::string_view subject, std::string_view secret);
    std::int64_t Count(Note note, std::string_view subject);

    Database& db_;
    const std::string linkPath_;
    const bool isHosted_;
};

}  // namespace Qarn
