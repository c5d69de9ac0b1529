/*
 * Creates, logs in and deletes player accounts, loads and stores the player's document, and sends
 * pings, receipts and reports to the game's server. Receive turns bad statuses, web pages and
 * unusable dates into exceptions, and ReportFailure translates an exception into a code for the
 * rest of the game. A login fills userSession_, but stores go out only under documentSession_,
 * which a new account or a loaded document sets. So the order is login, load, store. Logins,
 * deletions and stores run one after another through InTurn, because they change the same
 * accounts, sessions and files. The credentials file follows later: a switch of accounts only
 * marks it as outdated until WriteCredentials is called.
 */
#include "network/DefaultApiServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <functional>
#include <utility>

#include "data/json/JsonText.h"
#include "engine/Time.h"
#include "engine/async/Workers.h"
#include "engine/base/DateTime.h"
#include "engine/base/Errors.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/files/Gzip.h"
#include "engine/files/PlayerFiles.h"
#include "framework/Logging.h"
#include "network/AccountEvents.h"
#include "network/NetworkTimeManager.h"
#include "network/PingMessage.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/input/WaitingForNetworkManager.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::HttpForm, Engine::HttpMethod, Engine::HttpRequest, Engine::HttpResponse, Engine::Promise;

namespace {

// A body of 999 bytes goes out as it is, one of 1000 is compressed. Gzip adds a header and a
// trailer, so it gains little on short texts.
constexpr std::size_t ShortestCompressed = 1000;  // bytes
// Seconds, returned by a ping whose answer isn't JSON or holds no message.
constexpr std::int32_t DefaultPingInterval = 15;
// A login gets the first only if the player has deleted the account, and 205 if the server doesn't know it.
constexpr int NoSuchPlayer = 410;
constexpr int SessionReplaced = 440;  // another device has logged in

// The body must hold a string, not a form, or std::get throws. Signatures cover the plain text, so
// callers sign before they call this.
void Compress(HttpRequest& request) {
    std::string& body = std::get<std::string>(request.body);
    if (body.size() < ShortestCompressed) return;
    body = Engine::Gzip(body);
    request.headers.push_back({"Content-Encoding", "gzip"});
}

using Accounts = std::vector<UserCredentials>;

UserCredentials ReadAccount(const Json& json) { return {json["Username"].AsText(), json["Password"].AsText()}; }
// Takes a single account as a bare object, too, and makes a list of one from it.
Accounts ReadAccounts(const Json& json) {
    if (json.GetKind() == Json::Kind::Object) return {ReadAccount(json)};
    Accounts accounts;
    for (const Json& account : json.Values()) accounts.push_back(ReadAccount(account));
    return accounts;
}

Json AccountJson(const UserCredentials& account) {
    return Json::Object("Username", account.username, "Password", account.password);
}
// Keeps the order, as a login tries the earlier accounts from the most recent one on.
Json AccountsJson(const Accounts& accounts) {
    Json json = Json::Array();
    for (const UserCredentials& account : accounts) json.Append(AccountJson(account));
    return json;
}

// Joins the document with the order ids and log entries that PrepareStore has put beside it. If
// one of the three texts can't be read, the exception drops the whole document, so nobody goes on
// with one that lacks its orders.
std::unique_ptr<PlayerSaveData> LoadDocument(const PendingStore& store) {
    auto save = std::make_unique<PlayerSaveData>(ParseJson(store.document));
    const Json orders = ParseJson(store.orders), logEntries = ParseJson(store.logEntries);
    for (const Json& order : orders.Values()) save->AddOrderId(order.AsText());
    for (const Json& entry : logEntries.Values()) save->RestoreLogEntry(PlayerLogEntry::Load(entry));
    return save;
}

// Each server has its own accounts. Its address can change, but its keys stay. The one in the game needs no folder.
std::string PlayerFolderOf(const ServerConnection& connection) {
    if (connection.urls.rootUrl.empty()) return "";
    // Hex digits make a valid folder name of any salt. With another salt, the accounts and files
    // from before are no longer found.
    return "server-" + Engine::ToHex(Engine::Md5(connection.keys.requestSalt)) + "/";
}

}  // namespace

// Members are initialized in the order of their declaration, not of this list. playerFolder_ has
// to come before keys_ and urls_, as it reads the connection before they are moved out of it, and
// before saveFiles_, which is built from it.
DefaultApiServer::DefaultApiServer(ServerConnection connection)
    : config_(ApiServerConfig::Require()),
      playerFolder_(PlayerFolderOf(connection)),
      urls_(std::move(connection.urls)),
      keys_(std::move(connection.keys)),
      executor_(std::move(connection.executor)),
      userCredentials_(std::move(connection.lastPlayer)),
      saveFiles_(std::make_shared<SaveFiles>(playerFolder_)) {
    if (const auto file = Engine::PlayerFiles::Read(CredentialsFile())) {
        try {
            const Json json = ParseJson(*file);
            earlierAccounts_ = ReadAccounts(json["Earlier"]);
            for (const Json& left : json["Left"].Values()) leftAccounts_.push_back(ReadAccounts(left));
            // The file wins over the connection's last player even if it names nobody. That is so
            // after a deletion, and the deleted account must not come back through the connection.
            userCredentials_ = json.Has("Username") ? std::optional(ReadAccount(json)) : std::nullopt;
            // Memory and file agree now, so WriteCredentials does nothing until an account
            // changes.
            areCredentialsWritten_ = true;
        } catch (const std::exception&) {
            // The connection's last player stays in this case, since the account is replaced only
            // after everything else has been read.
            Engine::PlayerFiles::SetAside(CredentialsFile(), std::current_exception());
        }
    }
    if (userCredentials_) TellWhoPlays();
}

// Treats the account before as an earlier one of the same player, while LeaveFor treats it as
// somebody else's. The sessions stay as they are until the next login clears them.
void DefaultApiServer::SetUserCredentials(const Qarn::UserCredentials& credentials) {
    SwitchTo(credentials);
    WriteCredentials();
}

// Makes the account the current one and keeps it out of the earlier ones. If B plays with the
// earlier accounts A and C, a switch to A first leaves C, then B and C, and A plays. The argument
// must not refer to an element of earlierAccounts_, as the list changes before the account is
// copied. LoginNow goes through a copy of the list for this reason.
void DefaultApiServer::SwitchTo(const Qarn::UserCredentials& account) {
    if (account != userCredentials_) {
        std::erase(earlierAccounts_, account);
        LeaveAccount();
        userCredentials_ = account;
    }
    TellWhoPlays();
}

// Puts the current account first, so that the list runs from the most recent to the oldest. It
// writes nothing: the file changes with the next WriteCredentials.
void DefaultApiServer::LeaveAccount() {
    if (userCredentials_) earlierAccounts_.insert(earlierAccounts_.begin(), *userCredentials_);
    userCredentials_.reset();
    areCredentialsWritten_ = false;
}

// Hands the device to another player. Say A plays with the earlier account B, and C and D have
// left before. If C returns, A and B become a group in leftAccounts_, the group of C and D is
// taken out of it, and SwitchTo removes C from that group. C then plays with the earlier account
// D.
void DefaultApiServer::LeaveFor(const Qarn::UserCredentials& next) {
    // If the app ends after this, the next start loads the old account from the server. The other way round, it would
    // bring the old document into the next account.
    saveFiles_->StartAnew();
    // The next account may be an earlier one of the current player. If it stayed in the group that
    // leaves, the whole group would come back with it.
    std::erase(earlierAccounts_, next);
    LeaveAccount();
    // The exchange empties earlierAccounts_, so the next player starts without the accounts of
    // this one. An empty group can be added as well, but it matches nobody.
    leftAccounts_.push_back(std::exchange(earlierAccounts_, {}));
    // Who returns has their earlier accounts again.
    const auto isReturning = [&](const Accounts& accounts) { return std::ranges::count(accounts, next) > 0; };
    const auto returning = std::ranges::find_if(leftAccounts_, isReturning);
    if (returning != leftAccounts_.end()) {
        earlierAccounts_ = std::move(*returning);
        leftAccounts_.erase(returning);
    }
    SwitchTo(next);
    // Both sessions belong to the account before. Without them a store fails before it is sent,
    // until the next player has logged in and loaded a document.
    userSession_.clear();
    documentSession_.clear();
    WriteCredentials();
}

// Needs an account, as it is dereferenced without a check. The constructor tests for one, and
// SwitchTo has just set it.
void DefaultApiServer::TellWhoPlays() const {
    GlobalNotifier::Instance().Trigger(UpdateGooglePlayStoreAccountIdEvent(userCredentials_->username));
}

// On a full disk the next store tries it again.
void DefaultApiServer::WriteCredentials() {
    if (areCredentialsWritten_) return;
    // Without an account the object has no Username, which tells the constructor that nobody
    // plays.
    Json json = userCredentials_ ? AccountJson(*userCredentials_) : Json::Object();
    json.Add("Earlier", AccountsJson(earlierAccounts_));
    Json left = Json::Array();
    for (const Accounts& accounts : leftAccounts_) left.Append(AccountsJson(accounts));
    json.Add("Left", std::move(left));
    // The flag is set only after Write has returned. If Write throws, it stays false, and the next
    // call writes again.
    Engine::CatchAndReport([&] {
        Engine::PlayerFiles::Write(CredentialsFile(), PrintJson(json));
        areCredentialsWritten_ = true;
    });
}

// --- Headers

const UserCredentials& DefaultApiServer::RequireUser() const {
    // Status 0 says that no usable answer of the server is behind the error. FailureCodeOf makes a
    // network failure of it.
    if (!userCredentials_) throw ServerRequestException("There is no account yet", 0);
    return *userCredentials_;
}

DefaultApiServer::Headers DefaultApiServer::DefaultHeaders() const {
    return {{"X-APP-ID", keys_.appId},
            {"Content-Type", "application/octet-stream"},
            {"X-PROTOCOL", config_.serverProtocol}};
}

// The user is a parameter because CreateNextUser and LoginNow also send for accounts that aren't
// the current one. The body has to be exactly the text that is sent, before compression, as the
// signature is calculated from it.
DefaultApiServer::Headers DefaultApiServer::AccountHeaders(const Qarn::UserCredentials& user,
                                                           std::string_view body) const {
    Headers headers = DefaultHeaders();
    headers.push_back({"X-USER-ID", user.username});
    headers.push_back({"X-SIGNATURE", CalculateSignature(body, user, keys_)});
    return headers;
}

// Works without an account and without a session, just with fewer headers, so a ping can be sent
// before the login. Requests that sign their body or can't do without an account use
// AuthAccessHeader or FileAccessHeaders.
DefaultApiServer::Headers DefaultApiServer::SessionHeaders() const {
    Headers headers = userCredentials_ ? AccountHeaders(*userCredentials_) : DefaultHeaders();
    if (!userSession_.empty()) headers.push_back({"X-SESSION", userSession_});
    return headers;
}

DefaultApiServer::Headers DefaultApiServer::AuthAccessHeader(std::string_view body) const {
    return AccountHeaders(RequireUser(), body);
}

DefaultApiServer::Headers DefaultApiServer::FileAccessHeaders(std::string_view body) const {
    Headers headers = AuthAccessHeader(body);
    if (!userSession_.empty()) headers.push_back({"X-SESSION", userSession_});
    return headers;
}

// --- Sending

std::string DefaultApiServer::GetUri(const std::string& endpoint) const {
    // These rules leave exactly one slash where the two parts meet: a root that ends in "host" and
    // the endpoint "/save" give "host/save". They hold for the path of OpenLink and the name in
    // AskSignIn, too.
    Logging::Assert(!endpoint.empty(), "Endpoint is null or empty!");
    Logging::Assert(!urls_.RootUrl().ends_with('/'), "Base url can't end in slash character!");
    Logging::Assert(endpoint.starts_with('/'), "Endpoint must begin with slash character!");
    Logging::Assert(endpoint.find("//") == endpoint.npos, "No // allowed in uri!");
    return urls_.RootUrl() + endpoint;
}

// Many public networks answer everything with a page of their own, until somebody logs in there.
static bool IsWebPage(const HttpResponse& response) {
    // A page may come with a wrong type or none, so the body counts as well. JSON can't begin with
    // this character, and a byte order mark or spaces before it don't hide it.
    return Engine::ToLower(response.Header("Content-Type").value_or("")).starts_with("text/html") ||
           Engine::Trim(Engine::WithoutByteOrderMark(response.body)).starts_with('<');
}

// Lets an answer through only if a reader can work with it. All statuses from 200 to 299 pass,
// also 205, which LoginNow takes for an unknown account.
Promise<HttpResponse> DefaultApiServer::Receive(HttpRequest request) {
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    // Taken before sending, so that the clock learns how long the answer took, along with the
    // server's date: sent at 100 seconds and answered at 102 makes 2.
    const Engine::TimeSpan sent = clock.DeviceTime();
    HttpResponse response = co_await executor_->Execute(std::move(request));
    if (response.status < 200 || response.status > 299) {
        throw ServerRequestException(fmt::format("the answer has the status {}", response.status), response.status);
    }
    // Has to come before the date is read, or the page of a foreign network could set the clock.
    if (IsWebPage(response)) throw ServerRequestException("the answer is a web page", 0);
    // An answer without a date is accepted and leaves the clock alone. One whose date can't be
    // read, or leaves the clock without a valid time, fails despite its good status.
    if (const auto text = response.Header("Date")) {
        const auto date = Engine::DateTime::ParseHttp(*text);
        if (date) clock.SetNetworkTimestamp(*date, clock.DeviceTime() - sent);
        if (!date || !clock.TimeIsValid()) {
            throw ServerRequestException("The server's date can't be used: " + *text, response.status);
        }
    }
    co_return response;
}

// Does nothing as long as the game or its manager doesn't exist.
void DefaultApiServer::ShowWaitingScreen(bool show) {
    const GameManager* game = GameManager::Instance();
    WaitingForNetworkManager* manager = game ? game->WaitingForNetworkManager() : nullptr;
    if (!manager) return;
    show ? manager->ShowWaitingScreen() : manager->HideWaitingScreen();
}

// Throws the exception again, as only a catch can tell its type, so the pointer must not be null.
// What has no case of its own ends at the last line: a status of 500 gives GenericServerFailure,
// and so does 410, which ReportFailure changes for stores.
NetworkFailureCode FailureCodeOf(std::exception_ptr error) {
    try {
        std::rethrow_exception(std::move(error));
    } catch (const ServerRequestException& exception) {
        switch (exception.Status()) {
            case 419:
                return NetworkFailureCode::ClientTooNew;
            case 418:
                return NetworkFailureCode::OldClient;
            case SessionReplaced:
                return NetworkFailureCode::OldSession;
            case 0:
                return NetworkFailureCode::GenericNetworkFailure;
            default:
                break;
        }
    } catch (const Engine::HttpError&) {
        return NetworkFailureCode::GenericNetworkFailure;
    } catch (const ClientRequiresUpdateException&) {
        return NetworkFailureCode::OldClient;
    } catch (const std::exception&) {
    }
    return NetworkFailureCode::GenericServerFailure;
}

// Takes the code from FailureCodeOf, then throws the error a second time to pick up what only
// certain exceptions carry: a clan result or a status.
void DefaultApiServer::ReportFailure(NetworkRequestType type, const std::string& address, std::exception_ptr error) {
    NetworkRequestFailure failure{type, FailureCodeOf(error), std::nullopt,
                                  fmt::format("Failed to get {}: {}", address, Engine::MessageOf(error))};
    Logging::LogError(failure.message);
    try {
        std::rethrow_exception(error);
    } catch (const ClanException& exception) {
        failure.clanResult = exception.ClanResult();
    } catch (const ServerRequestException& exception) {
        // A smaller status doesn't explain the failure: 0 means no usable answer, and 200 can come
        // with the wrong document hash. The field stays empty then.
        if (exception.Status() >= 300) failure.errorStatus = exception.Status();
        // Storing again can't help: the next login finds out what has become of the account.
        const bool isAccountGone = type == NetworkRequestType::Save && exception.Status() == NoSuchPlayer;
        if (isAccountGone) failure.code = NetworkFailureCode::OldSession;
    } catch (const std::exception&) {
    }
    NetworkRequestFailed(failure);
}

// --- The account

static std::string ReadBody(HttpResponse& response) { return std::move(response.body); }

Json DefaultApiServer::ReadJson(HttpResponse& response) { return ParseJson(response.body); }

Promise<UserCredentials> DefaultApiServer::CreateUser() {
    HttpRequest request{.headers = DefaultHeaders()};
    return Flow(NetworkRequestType::CreateUser, std::move(request), [this](HttpResponse& response) {
        const Json json = ParseJson(response.body);
        Qarn::UserCredentials user{json["Id"].AsText(), json["Password"].AsText()};
        // Checked before SwitchTo, so that an answer without a session leaves the current account
        // in place.
        if (!json.Has("Session")) throw JsonError("Session is missing");
        SwitchTo(user);
        // Sets the document session as well, so a new account can store without loading first.
        // After a login, only GetSaveData does that. The account itself reaches the file with a
        // later WriteCredentials, such as the one after a store.
        userSession_ = documentSession_ = PrintJson(json["Session"]);
        return user;
    });
}

// Creates an account and stores the document in it, but leaves the current account, its sessions
// and its files alone. If the second request fails, the player still has everything as before.
Promise<UserCredentials> DefaultApiServer::CreateNextUser(PlayerSaveData& save) {
    constexpr auto Type = NetworkRequestType::CreateUser;
    // Printed before the first wait, as the document may change or go away while the requests run.
    const std::string body = PendingStore{.document = PrintJson(save.Save())}.Body();
    const Json answer = co_await Flow(Type, {.headers = DefaultHeaders()}, &ReadJson);
    const Qarn::UserCredentials user{answer["Id"].AsText(), answer["Password"].AsText()};
    // Both requests run as CreateUser, so the address for saving has to be given here.
    HttpRequest store{.method = HttpMethod::Post,
                      .url = GetUri(config_[NetworkRequestType::Save]),
                      .headers = AccountHeaders(user, body),
                      .body = body};
    store.headers.push_back({"X-SESSION", PrintJson(answer["Session"])});
    // Here it is enough that the header is there. StoreNow also compares it with the hash of its
    // store.
    co_await Flow(Type, std::move(store), [](HttpResponse& response) {
        if (!response.Header("X-DOCUMENT-HASH")) throw ServerRequestException("Somebody else has answered", 0);
    });
    co_return user;
}

// Waits for its turn, so that no store is under way when the files start anew. A store that comes
// after it finds no account and fails.
Promise<> DefaultApiServer::DeleteUser() {
    return InTurn([this] { return DeleteNow(); });
}

Promise<> DefaultApiServer::DeleteNow() {
    if (!userCredentials_) co_return;  // a login has found out that it is deleted
    try {
        co_await Flow(NetworkRequestType::DeleteUser, {.method = HttpMethod::Post, .headers = SessionHeaders()},
                      &ReadNothing);
    } catch (const ServerRequestException& error) {
        // An earlier request may have deleted it, whose answer was lost.
        if (error.Status() != NoSuchPlayer) throw;
    }
    // Reached only after a success or a 410. After any other failure the account and its document
    // stay.
    ForgetDeletedAccount();
}

// Needs a current account. The files go first: if the app ends right after that, the credentials
// still name the deleted account, and the next login learns of the deletion and comes here again.
void DefaultApiServer::ForgetDeletedAccount() {
    saveFiles_->StartAnew();
    userSession_.clear();
    documentSession_.clear();
    // The deleted account gets a group of its own. With A deleted and B as an earlier account, the
    // groups are A alone and B alone, so LeaveFor can bring B back without A.
    leftAccounts_.push_back({*std::exchange(userCredentials_, std::nullopt)});
    leftAccounts_.push_back(std::exchange(earlierAccounts_, {}));
    areCredentialsWritten_ = false;
    WriteCredentials();
}

// Waits for stores under way, as LoginNow clears the session that they are sent under.
Promise<> DefaultApiServer::LoginUser() {
    return InTurn([this] { return LoginNow(); });
}

// Tries the current account, then the earlier ones, until one gets a session. Say A plays with the
// earlier accounts B and C. A gets a 205, B is passed over, and C gets a session: C plays now,
// with A and B as earlier accounts. A failure other than 410 ends the login at once, so a bad
// connection never leads to another account.
Promise<> DefaultApiServer::LoginNow() {
    // The loop takes a filled userSession_ as the sign of success, so it has to start empty.
    userSession_.clear();
    documentSession_.clear();
    // A server that had lost its data may have it again, and with it an earlier account.
    Accounts accounts = earlierAccounts_;
    accounts.insert(accounts.begin(), RequireUser());
    for (const Qarn::UserCredentials& account : accounts) {
        // An earlier account is passed over if saveFiles_ rules it out as the source of the
        // document on this device. The current one is tried in any case.
        if (account != userCredentials_ && !saveFiles_->MayComeFrom(account.username)) continue;
        bool isDeleted = false;
        try {
            co_await Flow(NetworkRequestType::LoginUser, {.headers = AccountHeaders(account)},
                          [this](HttpResponse& response) {
                              if (response.status != 205) userSession_ = PrintJson(ParseJson(response.body));
                          });
        } catch (const ServerRequestException& error) {
            isDeleted = error.Status() == NoSuchPlayer;
            if (!isDeleted) throw;
        }
        if (!userSession_.empty()) co_return SwitchTo(account);
        if (isDeleted && account == userCredentials_) {  // maybe on another device
            // This empties userCredentials_, so the loop must not go on. It also keeps a deletion
            // from ending in a login to an older account.
            ForgetDeletedAccount();
            break;
        }
    }
    throw DeletedUserException();
}

// An answer that lacks one of the two members gives nullopt, not an exception. The account found
// is only returned; nobody is switched to it.
Promise<std::optional<UserCredentials>> DefaultApiServer::GetNonFirebaseAuthEntity(std::string authId) {
    return Post(NetworkRequestType::GetNonFirebaseAuthEntity, std::move(authId),
                [](HttpResponse& response) -> std::optional<Qarn::UserCredentials> {
                    const Json json = ParseJson(response.body);
                    if (!json.Has("username") || !json.Has("password")) return std::nullopt;
                    return Qarn::UserCredentials{json["username"].AsText(), json["password"].AsText()};
                });
}

Promise<> DefaultApiServer::RegisterNonFirebaseAuthEntity(std::string authId) {
    return Post(NetworkRequestType::RegisterNonFirebaseAuthEntity, std::move(authId), &ReadNothing);
}

Promise<std::optional<SiwaAuthEntity>> DefaultApiServer::SiwaAuthValidation(std::string identityToken) {
    return Post(NetworkRequestType::ValidateSiwa, std::move(identityToken),
                [](HttpResponse& response) -> std::optional<SiwaAuthEntity> {
                    const Json json = ParseJson(response.body);
                    if (!json.Has("authId") || !json.Has("email")) return std::nullopt;
                    return SiwaAuthEntity{json["authId"].AsText(), json["email"].AsText()};
                });
}

// The name becomes the last part of the address and must not begin with a slash. The body is
// printed once, so that the signature fits the very text that is sent.
Promise<Json> DefaultApiServer::AskSignIn(std::string name, Json request) {
    const std::string body = PrintJson(request);
    co_return co_await Flow(NetworkRequestType::ValidateSiwa,
                            {.method = HttpMethod::Post,
                             .url = GetUri(config_.signInEndpoint + '/' + name),
                             .headers = AuthAccessHeader(body),
                             .body = body},
                            &ReadJson);
}

// Calls Receive directly, so that ReadAnswer gets "a link" as the address, where StoreNow passes
// the real one.
Promise<> DefaultApiServer::OpenLink(std::string path) {
    // The address is a secret, as whoever has it can sign in.
    return ReadAnswer(NetworkRequestType::ValidateSiwa, "a link", Receive({.url = GetUri(path)}), &ReadNothing);
}

// --- The document

Promise<> DefaultApiServer::InTurn(std::function<Promise<>()> action) {
    // Each action waits for the one before: with A running, B waits for A, and C for B. An action
    // must not wait for another InTurn, as that one would be waiting for it. So DeleteNow and
    // LoginNow are called from inside a turn, and their public partners from outside.
    return lastTurn_ = RunAfter(lastTurn_, std::move(action));
}

// Both parameters are values because they live in the coroutine until the action has ended, long
// after the caller has returned.
Promise<> DefaultApiServer::RunAfter(Promise<> previous, std::function<Promise<>()> action) {
    // Waits for the end without throwing, so a failed action doesn't stop those behind it.
    co_await previous.WhenSettled();
    co_await action();
}

Promise<std::string> DefaultApiServer::LoadText(Headers headers) {
    return Flow(NetworkRequestType::Load, {.headers = std::move(headers)}, &ReadBody);
}

// Returns the first document that can be used, or null.
std::unique_ptr<PlayerSaveData> DefaultApiServer::LoadKept(const std::function<std::optional<PendingStore>()>& next) {
    // Tries two documents at most. An unusable one is discarded before next is asked again, so
    // that the second round can find another.
    for (int files = 0; files < 2; ++files) {
        const std::optional<PendingStore> kept = next();
        if (!kept) break;
        try {
            return LoadDocument(*kept);
        } catch (const ClientRequiresUpdateException&) {
            // A document that needs a newer app isn't broken, so it is not discarded.
            throw;
        } catch (const std::exception&) {
            saveFiles_->Discard(std::current_exception());
        }
    }
    return nullptr;
}

// Asks no server and sets no session. A document from here can be stored only after a login and
// GetSaveData.
std::unique_ptr<PlayerSaveData> DefaultApiServer::LoadLastSaveData() {
    return LoadKept([this] { return saveFiles_->Last(); });
}

// Loads the server's document, but prefers one from the device if Resume has any, and stores that
// at once.
Promise<std::unique_ptr<PlayerSaveData>> DefaultApiServer::GetSaveData() {
    // Kept before the wait, as the document belongs to the session under which it was asked for,
    // even if userSession_ changes meanwhile.
    const std::string session = userSession_;
    const std::string document = co_await LoadText(FileAccessHeaders(""));
    // Parsed before Resume is asked, so a broken answer throws while the files are still
    // untouched.
    auto save = std::make_unique<PlayerSaveData>(ParseJson(document));
    std::unique_ptr<PlayerSaveData> newerSave =
        LoadKept([&] { return saveFiles_->Resume(RequireUser().username, document); });
    // Has to come before StoreSaveData, which takes the session from here. StoreNow refuses a
    // store without one.
    documentSession_ = session;
    if (!newerSave) {
        // In the other case StoreNow writes them, once the server has the document.
        WriteCredentials();
        co_return save;
    }
    try {
        co_await StoreSaveData(*newerSave);
    } catch (const std::exception&) {
        // The document is dirty again. The player goes on with it, even if the server never takes it.
    }
    co_return newerSave;
}

// Only looks at an account: it signs as that user, sends no session and leaves the sessions and
// files of the current player alone.
Promise<std::unique_ptr<PlayerSaveData>> DefaultApiServer::GetSaveData(Qarn::UserCredentials user) {
    const std::string document = co_await LoadText(AccountHeaders(user));
    co_return std::make_unique<PlayerSaveData>(ParseJson(document));
}

// True for deleted accounts as well, since ForgetDeletedAccount moves them to the same list.
bool DefaultApiServer::HasLeft(std::string_view username) const {
    return std::ranges::any_of(leftAccounts_, [&](const Accounts& accounts) {
        return std::ranges::count(accounts, username, &Qarn::UserCredentials::username) > 0;
    });
}

std::vector<DefaultApiServer::KeptSave> DefaultApiServer::LoadKeptSaves() const {
    std::vector<KeptSave> saves;
    for (const std::string& file : saveFiles_->KeptNames()) {
        const std::optional<PendingStore> kept = SaveFiles::Read(file);
        // Another player may use this device, too.
        if (!kept || HasLeft(kept->username)) continue;
        // A document that can't be loaded is left out, and the others still get their chance.
        Engine::CatchAndReport([&] { saves.push_back({file, saveFiles_->HasBeenOffered(file), LoadDocument(*kept)}); });
    }
    // The latest comes first: 10, 30 and 20 become 30, 20 and 10.
    std::ranges::sort(saves, std::greater(), [](const KeptSave& kept) { return kept.save->PreviousSaveTimestamp(); });
    return saves;
}

// Takes a picture of the document that no longer changes, so a worker can write and send it while
// the player goes on. Save makes the document count as saved, so callers have to set it dirty
// again if the server doesn't get it.
std::shared_ptr<const PendingStore> DefaultApiServer::PrepareStore(PlayerSaveData& save) {
    Json orders = Json::Array(), logEntries = Json::Array();
    for (const std::string& order : save.GetOrderIds()) orders.Append(order);
    for (const PlayerLogEntry& entry : save.GetPlayerLogEntries()) logEntries.Append(entry.Save());
    const std::string& username = RequireUser().username;  // throws before the document counts as saved
    return saveFiles_->Add({.session = documentSession_,
                            .orders = PrintJson(orders),
                            .logEntries = PrintJson(logEntries),
                            .username = username},
                           save.Save());
}

void DefaultApiServer::WriteSaveData(PlayerSaveData& save, bool appMayEnd) {
    // The store is prepared on the calling thread, before the player can change anything. The
    // lambda shares the ownership of what it uses, so a worker can finish even if this object is
    // gone.
    const auto write = [store = PrepareStore(save), files = saveFiles_] { files->Write(*store); };
    // If the app may end, a worker might not get to it, so the caller waits for the file.
    appMayEnd ? write() : void(Engine::Workers::Run(write));
    // The file is written, or will be, but the server has nothing yet.
    save.SetDirty();
}

Promise<> DefaultApiServer::StoreSaveData(PlayerSaveData& save, bool appMayEnd) {
    Logging::Assert(!save.Locked(), "Trying to store locked Player Save");
    Logging::Assert(userCredentials_.has_value(), "Trying to store Player Save but credentials are null!");
    // The document can be gone after the wait. From then on only this reference may be used, which
    // is empty in that case.
    const Engine::Ref<PlayerSaveData> sameSave(&save);
    // Noted together with the document, so that only what was sent is cleared later. If the latest
    // number is 7 and entry 8 comes during the request, the entries up to 7 go and 8 waits for the
    // next store.
    const std::int32_t runningNumber = save.GetLatestRunningNumber();
    const std::vector<std::string> orderIds = save.GetOrderIds();

    std::exception_ptr error;
    try {
        const auto store = PrepareStore(save);
        // Done before waiting for a turn, as the app might end while other actions are still
        // running.
        if (appMayEnd) saveFiles_->Write(*store);
        co_await InTurn([this, store, appMayEnd] { return StoreNow(store, appMayEnd); });
    } catch (...) {
        error = std::current_exception();
    }
    if (error) {
        if (sameSave) sameSave->SetDirty();  // the next store has the newest changes, too
        std::rethrow_exception(error);
    }
    if (!sameSave) co_return;
    sameSave->ClearPlayerLogEntriesUptoRunningNumber(runningNumber);
    sameSave->ClearOrderIds(orderIds);
    // Announced only after the server has confirmed the document with these orders.
    if (!orderIds.empty()) OrdersStored();
}

// Writes the file, sends the document, compares the hash and only then confirms the file. If the
// app ends or the answer is lost on the way, the file is still unconfirmed, and GetSaveData can
// resume from it.
Promise<> DefaultApiServer::StoreNow(std::shared_ptr<const PendingStore> store, bool isWritten) {
    // What takes long for a large document happens on another thread.
    const Qarn::UserCredentials user = RequireUser();
    // The worker gets copies and shared pointers, as the members may change on the main thread
    // meanwhile.
    HttpRequest request = co_await Engine::Workers::Run([store, isWritten, user, keys = keys_, file = saveFiles_] {
        if (!isWritten) file->Write(*store);
        HttpRequest prepared{.method = HttpMethod::Post, .body = store->Body()};
        // Signed before Compress changes the body, as the signature covers the plain text.
        prepared.headers = {{"X-SIGNATURE", CalculateSignature(std::get<std::string>(prepared.body), user, keys)}};
        Compress(prepared);
        return prepared;
    });
    // Comes after the worker, so the file exists even if nothing is sent. A store prepared under
    // session S1 is refused once a load has set S2, or it would replace the document that S2 began
    // with. Two empty sessions would be equal, hence the first test.
    if (store->session.empty() || store->session != documentSession_) {
        throw ServerRequestException("The document waits for the next login", 0);
    }
    for (Engine::HttpField& header : DefaultHeaders()) request.headers.push_back(std::move(header));
    request.headers.push_back({"X-USER-ID", user.username});
    request.headers.push_back({"X-SESSION", store->session});
    request.headers.push_back({"X-STORE-NUMBER", std::to_string(store->number)});
    request.url = GetUri(config_[NetworkRequestType::Save]);
    // Shared with the open requests, as a late answer may come when this store is over and the
    // next has its own SentStore. A resend uses the same request and thus the same store number.
    sentStore_ = std::make_shared<SentStore>(SentStore{.request = std::move(request)});
    SendStore();
    try {
        co_await ReadAnswer(
            NetworkRequestType::Save, sentStore_->request.url, sentStore_->answer, [store](HttpResponse& response) {
                // A good status alone doesn't prove that the document has arrived. A missing
                // header counts as a different hash.
                if (response.Header("X-DOCUMENT-HASH") == store->hash) return;
                throw ServerRequestException("The server doesn't have the document that it was sent", response.status);
            });
    } catch (const ServerRequestException& error) {
        // Later stores now fail before they are sent, until the player logs in and loads again.
        // The comparison protects a session that a newer load has set meanwhile.
        if (error.Status() == SessionReplaced && documentSession_ == store->session) documentSession_.clear();
        throw;
    }
    co_await Engine::Workers::Run([store, files = saveFiles_] { files->Confirm(*store); });
    // The server has a document for this account now, so the file may name it. This also writes an
    // account that CreateUser has just made.
    WriteCredentials();
}

// Can run several times for one store; the first success wins, and an error counts only if no
// other request is open. With two open, the first one's failure lowers the count to 1 and is
// ignored. If the second succeeds, it settles the answer; if it fails too, its error does.
void DefaultApiServer::SendStore() {
    sentStore_->sentAt = Engine::Time::RealNow();
    ++sentStore_->openRequests;
    // The lambda captures nothing, as it is gone at the end of this statement while its coroutine
    // still waits. Parameters live on in the coroutine.
    [](Promise<HttpResponse> answer, std::shared_ptr<SentStore> store) -> Promise<> {
        co_await answer.WhenSettled();
        std::exception_ptr error = answer.TakeError();
        const bool othersAreOpen = --store->openRequests > 0;
        if (store->answer.IsSettled() || (error && othersAreOpen)) co_return;
        if (error) {
            store->answer.Reject(std::move(error));
        } else {
            store->answer.Resolve(co_await std::move(answer));
        }
    }(Receive(sentStore_->request), sentStore_);
}

// Tells whether a store still waits for its answer, not whether it was sent again. At 0.4 after
// the last sending nothing goes out, but the result is true all the same.
bool DefaultApiServer::ResendStore() {
    if (!sentStore_ || sentStore_->answer.IsSettled()) return false;
    // Somebody who taps all the time would fill a slow connection.
    if (Engine::Time::RealNow() - sentStore_->sentAt >= 1) SendStore();
    return true;
}

// --- Feeds, devices and reports

HttpRequest DefaultApiServer::PingRequest() const {
    PlayerSaveData* save = GameManager::PlayerSave();
    // Both numbers are 0 as long as no document is loaded.
    const auto number = [&](auto get) { return std::to_string(save ? (save->GetPlayerTracker().*get)() : 0); };
    Headers headers = SessionHeaders();
    // The default type describes raw bytes and would be wrong for a form.
    std::erase_if(headers, [](const Engine::HttpField& header) { return header.name == "Content-Type"; });
    return {.method = HttpMethod::Post,
            .headers = std::move(headers),
            .body = HttpForm{{"AdminCommandSeq", number(&PlayerSaveTracker::AdminCommandSeq)},
                             {"GlobalAdminCommandSeq", number(&PlayerSaveTracker::GlobalAdminCommandSeq)}}};
}

// Remembers the document that was current when the ping was made. If another has taken its place,
// the commands are dropped, but the interval still counts.
std::function<std::int32_t(HttpResponse&)> DefaultApiServer::PingReader() {
    return [this, save = Engine::Ref(GameManager::PlayerSave())](HttpResponse& response) {
        // The type has to match exactly. With a charset behind it, the answer gives the default
        // interval.
        if (response.Header("Content-Type") != "application/json") return DefaultPingInterval;
        const auto message = PingMessage::CreateFromJson(ParseJson(response.body));
        if (!message) return DefaultPingInterval;
        // Another player may have logged in since.
        if (save && save.Get() == GameManager::PlayerSave()) {
            if (!message->Commands().empty()) Logging::Log("Unapplied Admin Commands exist!");
            CommandsReceived(message->Commands());
        }
        return message->PingIntervalSeconds();
    };
}

Promise<std::int32_t> DefaultApiServer::Ping() { return Flow(NetworkRequestType::Ping, PingRequest(), PingReader()); }
Promise<std::int32_t> DefaultApiServer::ForcePing() {
    return BlockingFlow(NetworkRequestType::ForcePing, PingRequest(), PingReader());
}

Promise<Json> DefaultApiServer::SendReceiptForValidation(std::string receipt) {
    HttpRequest request{.method = HttpMethod::Post, .headers = FileAccessHeaders(receipt), .body = receipt};
    // Comes after the headers, whose signature needs the plain receipt.
    Compress(request);
    co_return co_await Flow(NetworkRequestType::SendReceipt, std::move(request), &ReadJson);
}

// Only this exact text means yes; "true", or a 1 with a line break, means no.
static bool IsYes(HttpResponse& response) { return response.body == "1"; }

Promise<bool> DefaultApiServer::CheckGdpr() {
    return Flow(NetworkRequestType::CheckGdpr, {.headers = SessionHeaders()}, &IsYes);
}
Promise<bool> DefaultApiServer::CheckChina() {
    // Assumes yes before asking, and only an answer changes it. If the request fails, it stays
    // true.
    urls_.isInChina = true;
    return Flow(NetworkRequestType::CheckChina, {},
                [this](HttpResponse& response) { return urls_.isInChina = IsYes(response); });
}

Promise<Json> DefaultApiServer::Get(NetworkRequestType type) {
    return Flow(type, {.headers = SessionHeaders()}, &ReadJson);
}
// Runs as Load, but with an address of its own.
Promise<Json> DefaultApiServer::GetUserMonthlyXp() {
    return Flow(NetworkRequestType::Load,
                {.url = GetUri(config_.getUserMonthlyXpEndpoint), .headers = SessionHeaders()}, &ReadJson);
}

// The header names the player who is asked about, not the one who plays, so this works without an
// account.
Promise<Json> DefaultApiServer::GetUserDetails(std::string username) {
    Headers headers = DefaultHeaders();
    headers.push_back({"X-USER-ID", std::move(username)});
    return Flow(NetworkRequestType::Load, {.url = GetUri(config_.playerDetailsEndpoint), .headers = std::move(headers)},
                &ReadJson);
}

Promise<Json> DefaultApiServer::GetInboxMessages(std::int32_t sequenceNumber) {
    HttpRequest request = PingRequest();
    // Replaces the ping's form but keeps its headers, which have no content type for the same
    // reason.
    request.body = HttpForm{{"InboxMessageSeq", std::to_string(sequenceNumber)}};
    return Flow(NetworkRequestType::GetInboxMessages, std::move(request), &ReadJson);
}

// Being a coroutine, it puts the exception for a missing account into the promise instead of
// throwing it at the caller.
Promise<Json> DefaultApiServer::GetIdentifiers(NetworkRequestType type) {
    co_return co_await Flow(type, {.headers = AuthAccessHeader("")}, &ReadJson);
}
// Returns an empty text if there is no such member.
static std::string TextOf(const Json& json, const char* key) { return json.Has(key) ? json[key].AsText() : ""; }

Promise<> DefaultApiServer::StoreAndroidIdentifiers(std::string advertisingId) {
    return Post(NetworkRequestType::AndroidIdentifiers,
                PrintJson(Json::Object("GoogleAdvertisingId", std::move(advertisingId))), &ReadNothing);
}
Promise<AndroidIdentifiers> DefaultApiServer::GetAndroidIdentifiers() {
    return GetIdentifiers(NetworkRequestType::AndroidIdentifiers).Then([](const Json& json) {
        return AndroidIdentifiers{TextOf(json, "GoogleAdvertisingId")};
    });
}
Promise<> DefaultApiServer::StoreIOSIdentifiers(std::string idfa, std::string idfv) {
    return Post(NetworkRequestType::IOSIdentifiers,
                PrintJson(Json::Object("idfa", std::move(idfa), "idfv", std::move(idfv))), &ReadNothing);
}
Promise<IOSIdentifiers> DefaultApiServer::GetIOSIdentifiers() {
    return GetIdentifiers(NetworkRequestType::IOSIdentifiers).Then([](const Json& json) {
        return IOSIdentifiers{TextOf(json, "idfa"), TextOf(json, "idfv")};
    });
}

// Builds its headers by hand, as the body is JSON and DefaultHeaders names another type. The body
// is printed once, for the signature and for sending.
Promise<> DefaultApiServer::ReportChest(ChestId chest, std::int32_t count) {
    const std::string body = PrintJson(
        Json::Object("chestId", Engine::Enum::Describe(chest), "chestCount", count, "useProductionServer", true));
    co_await Flow(NetworkRequestType::ReportChest,
                  {.method = HttpMethod::Post,
                   .headers = {{"X-APP-ID", keys_.appId},
                               {"X-USER-ID", RequireUser().username},
                               {"Content-Type", "application/json"},
                               {"X-SIGNATURE", CalculateSignature(body, RequireUser(), keys_)}},
                   .body = body},
                  &ReadNothing);
}

}  // namespace Qarn
