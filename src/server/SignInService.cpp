#include "server/SignInService.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "engine/base/Hash.h"
#include "engine/base/Text.h"

namespace Qarn {

using Engine::DateTime, Engine::SignInProblem;

namespace {

// The limits for one e-mail address or phone number in an hour, so that nobody can guess a code.
constexpr std::int64_t MostFailures = 10, MostMessages = 5;  // of each kind

constexpr const char* Tables = R"(
CREATE TABLE IF NOT EXISTS sign_in_users (contact TEXT PRIMARY KEY, id TEXT, password TEXT);
CREATE INDEX IF NOT EXISTS sign_in_users_by_id ON sign_in_users (id);
CREATE TABLE IF NOT EXISTS sign_in_notes (kind INTEGER, subject TEXT, secret TEXT, password TEXT, time INTEGER);
CREATE INDEX IF NOT EXISTS sign_in_notes_of_subject ON sign_in_notes (kind, subject);
CREATE INDEX IF NOT EXISTS sign_in_notes_by_time ON sign_in_notes (time);
)";

SignInService::Answer Refuse(SignInProblem problem) {
    return {.json = Json::Object("Problem", Engine::Enum::Name(problem))};
}

// Returns the address as it is stored, or an empty text for one that can't be right. Some server prints it on a
// terminal, where control characters would do harm.
std::string ReadEmail(const Json& request) {
    const std::string email = Engine::ToLower(Engine::Trim(request["Email"].AsText()));
    const auto at = email.find('@');
    const bool isPrintable = std::ranges::all_of(email, [](char c) { return c > ' ' && c < 127; });
    const bool isEmail = at > 0 && at < email.size() - 1 && at == email.rfind('@') && email.size() <= 254;
    return isEmail && isPrintable ? email : "";
}

// The same for a phone number: "+49123456789".
std::string ReadPhoneNumber(const Json& request) {
    std::string number = request["PhoneNumber"].AsText();
    std::erase_if(number, [](char c) { return c == ' ' || c == '-' || c == '/' || c == '(' || c == ')'; });
    const bool hasOnlyDigits =
        std::ranges::all_of(std::string_view(number).substr(std::min<std::size_t>(1, number.size())),
                            [](char c) { return c >= '0' && c <= '9'; });
    return number.starts_with('+') && number.size() >= 8 && number.size() <= 16 && hasOnlyDigits ? number : "";
}

// When the oldest note was made that isn't forgotten yet.
std::int64_t Oldest(DateTime now) { return (now - Engine::TimeSpan::FromHours(1)).Ticks(); }

std::string StoredPassword(const Json& request) { return Engine::ToHex(Engine::Sha256(request["Password"].AsText())); }

}  // namespace

SignInService::SignInService(Database& db, std::string linkPath, bool isHosted)
    : db_(db), linkPath_(std::move(linkPath)), isHosted_(isHosted) {
    db_.CreateTables(Tables);
}

void SignInService::AddRoutes(const std::function<void(std::string_view, Handler)>& add) {
    using Request = Answer (SignInService::*)(const Json&, DateTime);
    const std::pair<std::string_view, Request> routes[] = {
        {"register", &SignInService::RegisterEmail}, {"email", &SignInService::SignInWithEmail},
        {"reset", &SignInService::ResetPassword},    {"code", &SignInService::RequestCode},
        {"phone", &SignInService::SignInWithCode},
    };
    for (const auto& [name, request] : routes) {
        add(name, [this, request](const Json& json, DateTime now) {
            Forget(now);
            return (this->*request)(json, now);
        });
    }
}

// --- Users

// Who is linked to a deleted account was deleted with it, but comes back if the account is restored.
std::optional<SignInService::User> SignInService::FindUser(std::string_view contact) {
    auto row =
        db_("SELECT id, password FROM sign_in_users AS user WHERE contact = ? AND NOT EXISTS "
            "(SELECT 1 FROM identities JOIN accounts ON name = account WHERE identities.id = user.id AND deleted)",
            contact);
    if (!row) return std::nullopt;
    return User{row.Text(0), row.Text(1)};
}

void SignInService::AddUser(std::string_view contact, std::string_view password) {
    // Somebody else may have signed in to a deleted account with the same address.
    db_("DELETE FROM sign_in_notes WHERE kind = ? AND subject = ?", Number(Note::Token), contact);
    db_("INSERT OR REPLACE INTO sign_in_users VALUES (?, ?, ?)", contact, Engine::RandomToken(24), password);
}

SignInService::Answer SignInService::RegisterEmail(const Json& request, DateTime now) {
    const std::string email = ReadEmail(request);
    if (email.empty()) return Refuse(SignInProblem::InvalidEmail);
    if (FindUser(email)) return Refuse(SignInProblem::EmailAlreadyInUse);
    return Send({SignInMessage::Kind::ConfirmationLink, email, linkPath_ + Engine::RandomToken(24)},
                StoredPassword(request), now);
}

bool SignInService::ConfirmEmail(std::string_view secret, DateTime now) {
    Forget(now);
    auto row = db_("SELECT subject, password FROM sign_in_notes WHERE kind = ? AND secret = ?",
                   Number(Note::ConfirmationLink), linkPath_ + std::string(secret));
    if (!row) return false;
    const std::string email = row.Text(0), password = row.Text(1);
    // The link was opened twice, or there were two.
    if (const auto user = FindUser(email)) return user->password == password;
    AddUser(email, password);
    return true;
}

SignInService::Answer SignInService::SignInWithEmail(const Json& request, DateTime now) {
    const std::string email = ReadEmail(request), password = StoredPassword(request);
    if (email.empty()) return Refuse(SignInProblem::InvalidEmail);
    const std::optional<User> user = FindUser(email);
    // A password from an e-mail replaces the old one as soon as it is used. It is too long to be guessed.
    if (user && request.Has("NewPassword") && Has(Note::NewPassword, email, request["NewPassword"].AsText())) {
        db_("UPDATE sign_in_users SET password = ? WHERE contact = ?", password, email);
        // Somebody else may have signed in with the old one.
        db_("DELETE FROM sign_in_notes WHERE (kind = ? AND subject = ?) OR (kind = ? AND secret = ?)",
            Number(Note::Token), email, Number(Note::Proof), user->id);
        return Accept(email, now);
    }
    if (Count(Note::Failure, email) >= MostFailures) return Refuse(SignInProblem::TooManyRequests);
    if (user && user->password == password) return Accept(email, now);
    if (!user) {
        auto registered = db_("SELECT 1 FROM sign_in_notes WHERE kind = ? AND subject = ? AND password = ?",
                              Number(Note::ConfirmationLink), email, password);
        if (registered) return Refuse(SignInProblem::EmailNotConfirmed);
        Add(Note::Failure, email, "", "", now);  // it may be a guess for a new registration
        return Refuse(SignInProblem::UserNotFound);
    }
    Add(Note::Failure, email, "", "", now);
    return Refuse(SignInProblem::WrongPassword);
}

SignInService::Answer SignInService::ResetPassword(const Json& request, DateTime now) {
    const std::string email = ReadEmail(request);
    if (email.empty()) return Refuse(SignInProblem::InvalidEmail);
    if (!FindUser(email)) return Refuse(SignInProblem::UserNotFound);
    const std::string token = Engine::RandomToken(12);
    const std::string password = token.substr(0, 4) + '-' + token.substr(4, 4) + '-' + token.substr(8);
    return Send({SignInMessage::Kind::NewPassword, email, password}, "", now);
}

SignInService::Answer SignInService::RequestCode(const Json& request, DateTime now) {
    const std::string number = ReadPhoneNumber(request);
    if (number.empty()) return Refuse(SignInProblem::InvalidPhone);
    return Send({SignInMessage::Kind::Code, number, Engine::RandomToken(10)}, "", now);
}

SignInService::Answer SignInService::SignInWithCode(const Json& request, DateTime now) {
    const std::string number = ReadPhoneNumber(request);
    // A right code always counts, so that nobody can keep the owner of the phone out. It is too long to be guessed.
    if (!Has(Note::Code, number, Engine::ToLower(Engine::Trim(request["Code"].AsText())))) {
        if (Count(Note::Failure, number) >= MostFailures) return Refuse(SignInProblem::TooManyRequests);
        Add(Note::Failure, number, "", "", now);
        return Refuse(SignInProblem::WrongCode);
    }
    if (!FindUser(number)) AddUser(number, "");
    return Accept(number, now);
}

SignInService::Answer SignInService::Accept(std::string_view contact, DateTime now) {
    const std::string token = Engine::RandomToken(24);
    Add(Note::Token, contact, token, "", now);
    return {.json = Json::Object("Token", token)};
}

SignInService::Answer SignInService::Send(SignInMessage message, std::string_view password, DateTime now) {
    const std::string& receiver = message.receiver;
    const Note note = std::array{Note::ConfirmationLink, Note::NewPassword, Note::Code}[static_cast<int>(message.kind)];
    if (isHosted_ && Count(note, receiver) >= MostMessages) {
        // The codes and passwords that were sent are still valid, so that nobody can keep the receiver out.
        return note == Note::ConfirmationLink ? Refuse(SignInProblem::TooManyRequests) : Answer();
    }
    Add(note, receiver, message.secret, password, now);
    return {.message = std::move(message)};
}

// --- Identities

std::optional<SignInService::Identity> SignInService::Prove(const std::string& account, std::string_view token,
                                                            DateTime now) {
    Forget(now);
    auto row =
        db_("SELECT id, contact FROM sign_in_notes JOIN sign_in_users ON contact = subject "
            "WHERE kind = ? AND secret = ?",
            Number(Note::Token), token);
    if (!row) return std::nullopt;
    Identity identity{row.Text(0), row.Text(1)};
    // The token can be sent again and again.
    db_("DELETE FROM sign_in_notes WHERE kind = ? AND subject = ? AND secret = ?", Number(Note::Proof), account,
        identity.id);
    Add(Note::Proof, account, identity.id, "", now);
    return identity;
}

bool SignInService::HasProved(const std::string& account, std::string_view identity, DateTime now) {
    return static_cast<bool>(
        db_("SELECT 1 FROM sign_in_notes WHERE kind = ? AND subject = ? AND secret = ? AND time >= ?",
            Number(Note::Proof), account, identity, Oldest(now)));
}

std::optional<std::string> SignInService::FindIdentity(std::string_view contact) {
    auto row = db_("SELECT id FROM sign_in_users WHERE contact = ?", Engine::ToLower(contact));
    return row ? std::optional(row.Text(0)) : std::nullopt;
}

// --- Notes

void SignInService::Add(Note note, std::string_view subject, std::string_view secret, std::string_view password,
                        DateTime now) {
    db_("INSERT INTO sign_in_notes VALUES (?, ?, ?, ?, ?)", Number(note), subject, secret, password, now.Ticks());
}

// Those of the future were made while the clock was wrong. They would keep players out until then.
void SignInService::Forget(DateTime now) {
    db_("DELETE FROM sign_in_notes WHERE time < ? OR time > ?", Oldest(now),
        (now + Engine::TimeSpan::FromHours(1)).Ticks());
}

bool SignInService::Has(Note note, std::string_view subject, std::string_view secret) {
    return static_cast<bool>(db_("SELECT 1 FROM sign_in_notes WHERE kind = ? AND subject = ? AND secret = ?",
                                 Number(note), subject, secret));
}

std::int64_t SignInService::Count(Note note, std::string_view subject) {
    return db_("SELECT count(*) FROM sign_in_notes WHERE kind = ? AND subject = ?", Number(note), subject).Int(0);
}

}  // namespace Qarn
