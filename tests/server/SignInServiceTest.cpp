/*
 * Signs players in by e-mail and phone on a hosted Server whose messages are collected in
 * messages_ instead of being sent. A sign-in goes through three requests: one to /sign-in gives a
 * token, /siwa/validate turns it into an identity, and /identity/register links that to the
 * account, so that /identity/get can give another device its name and password. The tests follow
 * this path as the owner and as a stranger, and move deviceTime to let proofs, codes and limits
 * run out.
 */
#include "server/SignInService.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

using testing::HasSubstr;

Engine::DateTime deviceTime;

// A hosted server, and a test that reads everybody's e-mails.
class SignInServiceTest : public testing::Test {
protected:
    SignInServiceTest() {
        deviceTime = {2026, 3, 1, 12, 0, 0, Engine::DateKind::Utc};
        ServerSetup setup = TestSetup();
        setup.isHosted = true;
        setup.deviceClock = [] { return deviceTime; };
        // The callback uses messages_, which is declared before server_ and so is destroyed after
        // it.
        setup.sendMessage = [this](const SignInMessage& message) { messages_.push_back(message); };
        server_.emplace(std::move(setup));
    }

    TestDevice NewPlayer() {
        TestDevice device(*server_);
        device.CreateUser();
        EXPECT_EQ(device.Store("{}"), 200);
        return device;
    }
    // Returns the answer: a token or a problem.
    static std::string Ask(TestDevice& device, const std::string& name, const Json& request) {
        return device.Post("/sign-in/" + name, PrintJson(request)).body;
    }
    static std::string WithEmail(TestDevice& device, const char* password, const char* email = "ann@example.com") {
        return Ask(device, "email", Json::Object("Email", email, "Password", password));
    }
    void Register(TestDevice& device, const char* password) {
        EXPECT_EQ(Ask(device, "register", Json::Object("Email", "Ann@example.com ", "Password", password)), "{}");
    }
    // Signs in and proves it to the server. Returns the identity.
    static std::string Prove(TestDevice& device, const std::string& signIn) {
        // `signIn` must be the answer to a sign-in. An answer without an identity becomes an empty
        // string, which the tests compare with to see that a token was refused.
        const Json proof = ParseJson(device.Post("/siwa/validate", ParseJson(signIn)["Token"].AsText()).body);
        return proof.Has("authId") ? proof["authId"].AsText() : "";
    }
    static std::string LinkOf(TestDevice& device, const std::string& identity) {
        // Gives the name and password of the linked account, or {} if the identity has no account
        // or this device hasn't proved it lately.
        return device.Post("/identity/get", identity).body;
    }

    Engine::App app_;
    std::vector<SignInMessage> messages_;
    std::optional<Server> server_;
};

TEST_F(SignInServiceTest, AnotherDeviceFindsTheAccount) {
    TestDevice phone = NewPlayer(), tablet = NewPlayer();
    Register(phone, "secret");
    EXPECT_THAT(WithEmail(phone, "secret"), HasSubstr("EmailNotConfirmed"));
    // Before the address is confirmed, a wrong password is answered as if there were no such user,
    // while the right one is told what is missing.
    EXPECT_THAT(WithEmail(phone, "guess"), HasSubstr("UserNotFound"));
    ASSERT_EQ(messages_.size(), 1u);
    // The link may be opened on another device, without an account, and twice, as an impatient
    // reader or a mail program would do.
    for (int taps = 0; taps < 2; ++taps) {
        EXPECT_THAT(TestDevice(*server_).Get(messages_[0].secret).body, HasSubstr("is confirmed"));
    }
    const std::string identity = Prove(phone, WithEmail(phone, "secret"));
    // The identity is proved but belongs to no account until it is registered.
    EXPECT_EQ(LinkOf(phone, identity), "{}");
    EXPECT_EQ(phone.Post("/identity/register", identity).status, 200);

    // Both devices get the same identity, and through it the tablet learns the phone's account.
    EXPECT_EQ(Prove(tablet, WithEmail(tablet, "secret")), identity);
    const std::string link = LinkOf(tablet, identity);
    EXPECT_EQ(link, PrintJson(Json::Object("username", phone.user.username, "password", phone.user.password)));
    deviceTime = deviceTime + Engine::TimeSpan::FromHours(2);
    EXPECT_EQ(LinkOf(phone, identity), link) << "the linked account always knows that it is linked";
    EXPECT_EQ(LinkOf(tablet, identity), "{}") << "others have to sign in again";
}

TEST_F(SignInServiceTest, AStrangerWhoKnowsTheContactGetsNothing) {
    TestDevice ann = NewPlayer(), stranger = NewPlayer();
    Register(ann, "secret");
    Register(stranger, "stranger's");
    EXPECT_THAT(TestDevice(*server_).Get(messages_[0].secret).body, HasSubstr("is confirmed"));
    // Both registered with the same address. Confirming the first makes the other's link
    // worthless, or the stranger's password could replace Ann's.
    EXPECT_THAT(TestDevice(*server_).Get(messages_[1].secret).body, HasSubstr("too old"));
    const std::string identity = Prove(ann, WithEmail(ann, "secret"));
    EXPECT_EQ(ann.Post("/identity/register", identity).status, 200);

    // The stranger knows the identity itself, but hasn't proved it from this account, so it tells
    // nothing and can't be registered.
    EXPECT_EQ(LinkOf(stranger, identity), "{}");
    EXPECT_EQ(stranger.Post("/identity/register", identity).status, 403);
    EXPECT_EQ(stranger.Post("/siwa/validate", "guess").body, "{}");
    EXPECT_THAT(Ask(stranger, "register", Json::Object("Email", "ann@example.com", "Password", "x")),
                HasSubstr("EmailAlreadyInUse"));
    EXPECT_EQ(Ask(stranger, "reset", Json::Object("Email", "ann@example.com")), "{}") << "only Ann gets the e-mail";
    for (int i = 0; i < 10; ++i) EXPECT_THAT(WithEmail(stranger, "guess"), HasSubstr("WrongPassword"));
    // After ten wrong guesses even the right password is refused, so the stranger can't learn that
    // it was right.
    EXPECT_THAT(WithEmail(stranger, "secret"), HasSubstr("TooManyRequests"));

    // Ann isn't kept out: the e-mail has a password that nobody can guess.
    const std::string newPassword = messages_.back().secret;
    // NewPassword is the one from the e-mail, and proves who is asking. Password is what Ann wants
    // from now on: later "hash" signs her in and "secret" is wrong. The count of wrong guesses
    // doesn't stop this way in.
    EXPECT_EQ(Prove(ann, Ask(ann, "email",
                             Json::Object("Email", "ann@example.com", "Password", "hash", "NewPassword", newPassword))),
              identity);
    // Two hours later the guesses have expired, and the ordinary sign-in works again.
    deviceTime = deviceTime + Engine::TimeSpan::FromHours(2);
    EXPECT_THAT(WithEmail(ann, "secret"), HasSubstr("WrongPassword"));
    EXPECT_EQ(Prove(ann, WithEmail(ann, "hash")), identity);
}

TEST_F(SignInServiceTest, PasswordsOfNewRegistrationsCannotBeGuessed) {
    TestDevice ann = NewPlayer(), stranger = NewPlayer();
    Register(ann, "secret");
    // The answer differs from that for a confirmed address, but the guesses are counted all the
    // same.
    for (int i = 0; i < 10; ++i) EXPECT_THAT(WithEmail(stranger, "guess"), HasSubstr("UserNotFound"));
    EXPECT_THAT(WithEmail(stranger, "secret"), HasSubstr("TooManyRequests"));
}

// Ann has opened the link of a stranger, who has registered with her address.
TEST_F(SignInServiceTest, ANewPasswordShutsAStrangerOut) {
    TestDevice ann = NewPlayer(), stranger = NewPlayer();
    Register(stranger, "stranger's");
    TestDevice(*server_).Get(messages_[0].secret);
    const std::string identity = Prove(stranger, WithEmail(stranger, "stranger's"));
    // A second token, kept unused until Ann has set her password, to see whether it still counts
    // then.
    const std::string signIn = WithEmail(stranger, "stranger's");
    // The answer is the same whether or not another e-mail was sent, so the test takes the last
    // message there is.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(Ask(ann, "reset", Json::Object("Email", "ann@example.com")), "{}");
    EXPECT_EQ(Prove(ann, Ask(ann, "email",
                             Json::Object("Email", "ann@example.com", "Password", "secret", "NewPassword",
                                          messages_.back().secret))),
              identity);
    EXPECT_EQ(ann.Post("/identity/register", identity).status, 200);
    EXPECT_EQ(Prove(stranger, signIn), "");
    // This identity was proved before the new password. The old proof has to end together with the
    // unused token.
    EXPECT_EQ(LinkOf(stranger, identity), "{}");
    EXPECT_EQ(stranger.Post("/identity/register", identity).status, 403);
}

// The stranger has deleted his own account, to which the address led, and Ann registers anew.
TEST_F(SignInServiceTest, ATokenDoesNotOutliveItsUser) {
    TestDevice ann = NewPlayer(), stranger = NewPlayer(), other = NewPlayer();
    Register(stranger, "stranger's");
    TestDevice(*server_).Get(messages_.back().secret);
    const std::string signIn = WithEmail(stranger, "stranger's");
    EXPECT_EQ(stranger.Post("/identity/register", Prove(stranger, signIn)).status, 200);
    EXPECT_EQ(stranger.Post("/user/delete", "").status, 200);
    Register(ann, "secret");
    TestDevice(*server_).Get(messages_.back().secret);
    EXPECT_NE(Prove(ann, WithEmail(ann, "secret")), "");
    // The address now leads to Ann's identity. The token was made for the registration before
    // hers, so it must not lead there.
    EXPECT_EQ(Prove(other, signIn), "");
}

TEST_F(SignInServiceTest, CodesCannotBeGuessedAndDoNotLast) {
    TestDevice device = NewPlayer();
    const auto withCode = [&](const std::string& code) {
        // The number is written differently from the one in `request`, with spaces, brackets and a
        // dash, and has to count as the same.
        return Ask(device, "phone", Json::Object("PhoneNumber", "+49 (123) 456-789", "Code", code));
    };
    const auto request = [&] { return Ask(device, "code", Json::Object("PhoneNumber", "+49123456789")); };
    // Nothing, a plus alone, no country code, a control character, and 19 digits where
    // international numbers have at most 15.
    for (const char* number : {"", "+", "0123456789", "+49123456789\x1b[2J", "+4912345678901234567"}) {
        EXPECT_THAT(Ask(device, "code", Json::Object("PhoneNumber", number)), HasSubstr("InvalidPhone")) << number;
    }
    for (int i = 0; i < 6; ++i) EXPECT_EQ(request(), "{}");
    // The sixth request gets the same answer but sends no message, so five arrive.
    EXPECT_EQ(messages_.size(), 5u) << "a stranger's requests neither disturb the owner of the phone nor keep them out";
    // A space in front of the code, as copying may bring along, does no harm.
    const std::string code = messages_.back().secret, identity = Prove(device, withCode(" " + code));
    EXPECT_NE(identity, "");
    EXPECT_EQ(Prove(device, withCode(code)), identity) << "the first answer may have been lost";
    for (int i = 0; i < 10; ++i) EXPECT_THAT(withCode("guess"), HasSubstr("WrongCode"));
    EXPECT_THAT(withCode("guess"), HasSubstr("TooManyRequests"));
    // Unlike a password after too many guesses, the right code is still accepted here.
    EXPECT_EQ(Prove(device, withCode(code)), identity) << "a stranger can't keep the owner out";
    deviceTime = deviceTime + Engine::TimeSpan::FromHours(2);
    EXPECT_THAT(withCode(code), HasSubstr("WrongCode"));
    for (int i = 0; i < 6; ++i) request();
    deviceTime = deviceTime - Engine::TimeSpan::FromDays(30);
    request();
    // Five from the beginning, five of the six after two hours, and one after the clock went back
    // by 30 days. Requests with a time in the future no longer count.
    EXPECT_EQ(messages_.size(), 11u) << "after the clock was wrong, nobody waits until that time has come";
}

// Otherwise one account could have thousands of strangers disturbed.
TEST_F(SignInServiceTest, AnAccountHasThirtyRequestsAnHour) {
    TestDevice stranger = NewPlayer(), ann = NewPlayer();
    const auto requestCode = [](TestDevice& device, int number) {
        // Six digits with leading zeros give another valid number each time, so the limit for a
        // single number isn't reached, just the one for the account.
        return Ask(device, "code", Json::Object("PhoneNumber", fmt::format("+49123{:06}", number)));
    };
    for (int i = 0; i < 30; ++i) EXPECT_EQ(requestCode(stranger, i), "{}");
    for (int i = 30; i < 40; ++i) EXPECT_EQ(requestCode(stranger, i), R"({"Problem":"TooManyRequests"})");
    // A sign-in by e-mail draws on the same allowance as the codes.
    EXPECT_THAT(WithEmail(stranger, "guess"), HasSubstr("TooManyRequests"));
    EXPECT_EQ(messages_.size(), 30u);
    EXPECT_EQ(requestCode(ann, 1), "{}");
    deviceTime = deviceTime + Engine::TimeSpan::FromHours(1);
    EXPECT_EQ(requestCode(stranger, 1), "{}");
}

TEST_F(SignInServiceTest, TheIdentityIsDeletedAndRestoredWithItsAccount) {
    TestDevice device = NewPlayer();
    Register(device, "secret");
    TestDevice(*server_).Get(messages_[0].secret);
    const std::string identity = Prove(device, WithEmail(device, "secret"));
    EXPECT_EQ(device.Post("/identity/register", identity).status, 200);
    EXPECT_EQ(device.Post("/user/delete", "").status, 200);
    TestDevice other = NewPlayer();
    EXPECT_THAT(WithEmail(other, "secret"), Not(HasSubstr("Token")));
    EXPECT_ANY_THROW(server_->RestoreUser("nobody", "ann@example.com"));
    // The name and the address have to belong together, so neither is enough to get an account
    // back.
    EXPECT_ANY_THROW(server_->RestoreUser(device.user.username, "bob@example.com"));
    server_->RestoreUser(device.user.username, "ann@example.com");
    // Another device that signs in as before is led to the restored account, so the link has come
    // back with it.
    EXPECT_THAT(LinkOf(other, Prove(other, WithEmail(other, "secret"))), HasSubstr(device.user.username));

    EXPECT_ANY_THROW(server_->RestoreUser(device.user.username, "ann@example.com")) << "it isn't deleted any more";

    // The player has begun anew with the same address before they ask for the old game.
    EXPECT_EQ(device.Login(), 200);
    EXPECT_EQ(device.Post("/user/delete", "").status, 200);
    Register(other, "new secret");
    TestDevice(*server_).Get(messages_.back().secret);
    const std::string newIdentity = Prove(other, WithEmail(other, "new secret"));
    EXPECT_EQ(other.Post("/identity/register", newIdentity).status, 200);
    // Restoring would take the address away from the game that uses it now, so it is refused until
    // that account is deleted too.
    EXPECT_ANY_THROW(server_->RestoreUser(device.user.username, "ann@example.com")) << "it leads to the new game";
    EXPECT_EQ(other.Post("/user/delete", "").status, 200);
    server_->RestoreUser(device.user.username, "Ann@example.com");
    TestDevice tablet = NewPlayer();
    // The address leads to the old account again, but with the newer password.
    EXPECT_THAT(LinkOf(tablet, Prove(tablet, WithEmail(tablet, "new secret"))), HasSubstr(device.user.username));
}

}  // namespace
}  // namespace Qarn
