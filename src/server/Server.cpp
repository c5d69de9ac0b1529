/*
 * Answers the game's HTTP requests from one SQLite database that holds accounts, documents, mail,
 * purchases and sign-ins. Answer finds the route, checks session, limits and signature, and runs
 * the handler, either inside Read or Store or by itself. Store puts the changes of requests that
 * come together into one transaction and returns after its commit, while Read waits until no such
 * transaction is open. mutex_ guards the database and the counters in memory. So a handler that
 * runs by itself reaches them through Read or Store, and one that already runs inside them must
 * not call them again.
 */
#include "server/Server.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <utility>
#include <variant>

#include "cards/avatar/AvatarLevels.h"
#include "data/json/Json.h"
#include "data/json/JsonText.h"
#include "engine/base/Hash.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Gzip.h"
#include "framework/Logging.h"
#include "server/EventSchedule.h"

namespace Qarn {

using Brimwick::Logging, Engine::DateTime, Engine::HttpForm, Engine::HttpMethod, Engine::HttpRequest,
    Engine::HttpResponse;

namespace {

// StoreDocument deletes what is older than this many documents of an account. The older ones are
// the reserve of NewestDocument, which falls back on them when the newest is damaged.
constexpr std::int64_t KeptDocuments = 10;
constexpr std::int64_t KeptLogEntries = 20'000;  // of each player: two months of 40 minutes a day
// Bytes of a request. Those who haven't logged in can't send more than a form has.
constexpr std::size_t LongestStore = 2 << 20, LongestForm = 10'000;

// A damaged file would end every start. The game keeps the last document, so its own server can begin anew. Of a hosted
// server, the owner decides.
Database OpenDatabase(const ServerSetup& setup) {
    const std::string& path = setup.database;
    try {
        Database db(path);
        // The check reads through the file, so a hosted server skips it and only learns of the
        // damage that turns up on opening. Its failure is thrown here to take the same way as that
        // damage.
        if (setup.isHosted || db("PRAGMA quick_check(1)").Text(0) == "ok") return db;
        throw DamagedDatabase("the check has failed");
    } catch (const DamagedDatabase& error) {
        if (setup.isHosted) throw DamagedDatabase(fmt::format("{} is damaged: {}", path, error.what()));
        Logging::LogError(fmt::format("{0} is damaged and becomes {0}.damaged: {1}", path, error.what()));
    }
    // The connection from the try block is closed by now, as its scope has ended. If this renaming
    // fails, the exception ends the start, because the damaged file would still be in the way.
    std::filesystem::rename(path, path + ".damaged");
    for (const char* part : {"-wal", "-shm"}) {  // would be applied to the new file
        // These two files often don't exist, so an error in renaming them is ignored.
        std::error_code error;
        std::filesystem::rename(path + part, path + ".damaged" + part, error);
    }
    return Database(path);
}

// All that a new database needs becomes a single transaction, because each one waits for the disk.
Database BeginToFill(Database db) {
    // The constructor ends this transaction with its COMMIT. Until then, what clock_, clans_ and
    // signIns_ write while they are built belongs to it, too. IMMEDIATE takes the lock for writing
    // now and not at the first change.
    db("BEGIN IMMEDIATE");
    return db;
}

// This runs at each start. IF NOT EXISTS leaves an existing table as it is, so a new column added
// here doesn't reach old databases. In accounts, `deleted` is 0 for a live account, 1 for one that
// RestoreUser can bring back and 2 for one whose data has been erased; `deleted_on` is in Unix
// seconds. In documents, `is_packed` says that the request is still compressed with gzip.
constexpr const char* Tables = R"(
CREATE TABLE IF NOT EXISTS accounts (
    name TEXT PRIMARY KEY, password TEXT, session TEXT, previous_session TEXT, vip_level INTEGER DEFAULT 0,
    deleted INTEGER DEFAULT 0, deleted_on INTEGER DEFAULT 0);
CREATE INDEX IF NOT EXISTS accounts_to_erase ON accounts (deleted_on) WHERE deleted = 1;
CREATE TABLE IF NOT EXISTS documents (
    id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT REFERENCES accounts, hash TEXT, request BLOB, is_packed INTEGER);
CREATE INDEX IF NOT EXISTS documents_of_account ON documents (account, id);
CREATE TABLE IF NOT EXISTS details (account TEXT PRIMARY KEY, answer TEXT);  -- what others see of the last document
CREATE TABLE IF NOT EXISTS last_stores (account TEXT PRIMARY KEY, session TEXT, number INTEGER, experience INTEGER);
CREATE TABLE IF NOT EXISTS months (account TEXT, month TEXT, start_xp INTEGER, PRIMARY KEY (account, month));
-- An order is finished when a document contains it. Then it has the id of the first one, otherwise 0.
CREATE TABLE IF NOT EXISTS orders (id TEXT PRIMARY KEY, account TEXT, finished INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS log (account TEXT, id INTEGER, entry TEXT, PRIMARY KEY (account, id)) WITHOUT ROWID;
-- Gifts for one account, or for all if it is empty. News and commands share their numbers.
CREATE TABLE IF NOT EXISTS commands (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT, command TEXT);
CREATE INDEX IF NOT EXISTS commands_of_account ON commands (account);
CREATE TABLE IF NOT EXISTS news (id INTEGER PRIMARY KEY AUTOINCREMENT, message TEXT);
CREATE TABLE IF NOT EXISTS mail_before_accounts (account TEXT PRIMARY KEY, last_id INTEGER);
CREATE TABLE IF NOT EXISTS identities (id TEXT PRIMARY KEY, account TEXT);
CREATE INDEX IF NOT EXISTS identities_of_account ON identities (account);
CREATE TABLE IF NOT EXISTS identifiers (account TEXT, kind TEXT, body TEXT, PRIMARY KEY (account, kind));
)";

// Method and path form the key together, so loading and storing can share a path. Whatever isn't
// Get counts as POST.
std::string Key(HttpMethod method, std::string_view path) {
    return fmt::format("{} {}", method == HttpMethod::Get ? "GET" : "POST", path);
}

// Returns "/save" for "http://localhost:8000/save?x=1".
std::string_view PathOf(std::string_view url) {
    const std::size_t scheme = url.find("://");
    // In the example, the scheme ends before position 7 and the next slash is at 21, so
    // "/save?x=1" remains. Without a slash after the host, min() turns npos into the size and the
    // path becomes empty. A URL that is only a path stays whole.
    if (scheme != url.npos) url.remove_prefix(std::min(url.find('/', scheme + 3), url.size()));
    return url.substr(0, url.find('?'));
}

// Returns the sum of all members "Stars" in a tree.
std::int64_t CountStars(const Json& json) {
    // Numbers, texts and missing members end the recursion with 0. For {"A": [{"Stars": 3},
    // {"Stars": 2}]} the sum is 5.
    if (json.GetKind() != Json::Kind::Object && json.GetKind() != Json::Kind::Array) return 0;
    std::int64_t stars = 0;
    for (std::size_t i = 0; i < json.Values().size(); ++i) {
        const Json& value = json.Values()[i];
        // An array has no keys, so the kind has to be tested before Keys() is read. A member
        // "Stars" that isn't a number is searched like the others.
        const bool isStars = json.GetKind() == Json::Kind::Object && json.Keys()[i] == "Stars";
        stars += isStars && value.GetKind() == Json::Kind::Number ? value.AsInt64() : CountStars(value);
    }
    return stars;
}

// Returns what others may know of a player, as the text of a JSON object. Anybody may ask for it again and again, so
// what is too long becomes null.
std::string DetailsOf(const Json& document) {
    constexpr std::size_t Longest = 50'000;  // bytes of each part; rich players have 10,000
    const auto print = [](const Json& part) {
        // A missing part becomes null as well, so the text put together below is valid JSON for a
        // document without these members, too.
        const std::string text = part.Exists() ? PrintJson(part) : "null";
        return text.size() > Longest ? "null" : text;
    };
    return fmt::format(R"({{"Avatar":{},"TotalStars":{},"Cards":{{"CardLumps":{}}}}})", print(document["Avatar"]),
                       CountStars(document["Campaigns"]), print(document["FuseEvolveCards"]["CardLumps"]));
}

// StoreDocument keeps this number for the monthly experience. A level or an experience that is
// missing or no number counts as 0.
std::int64_t TotalExperience(const Json& document) {
    const auto number = [&](const char* key) {
        const Json& value = document["Avatar"][key];
        return value.GetKind() == Json::Kind::Number ? value.AsInt() : 0;
    };
    // The level comes from a document, so it could be any number.
    return TotalAvatarExperience(std::min(number("AvatarLevel"), 10'000), number("AvatarXp"));
}

}  // namespace

// The text has to be JSON already, because it is sent as it is. Use Respond for a value that still
// has to be printed.
HttpResponse RespondWithText(std::string text) {
    return {.status = 200, .headers = {{"Content-Type", "application/json"}}, .body = std::move(text)};
}
HttpResponse Respond(const Json& json) { return RespondWithText(PrintJson(json)); }

// Returns the first header with this name, in upper or lower case. A missing header gives an empty
// text, so callers can't tell it from an empty one.
std::string ServerCall::Header(std::string_view name) const {
    const auto header = std::ranges::find_if(
        request.headers, [&](const Engine::HttpField& field) { return Engine::EqualIgnoringCase(field.name, name); });
    return header == request.headers.end() ? "" : header->value;
}

// The reference points into the form of this call, so it mustn't outlive the call. Answer turns
// the refusal into a response with status 400.
const std::string& ServerCall::Field(std::string_view name) const {
    const auto field = std::ranges::find(form, name, &Engine::HttpField::name);
    if (field == form.end()) throw ServerRefusal(400, fmt::format("The field {} is missing", name));
    return field->value;
}

std::int64_t ServerCall::Number(std::string_view name) const {
    const auto number = Engine::ParseNumber<std::int64_t>(Field(name));
    if (!number) throw ServerRefusal(400, fmt::format("The field {} is no number", name));
    return *number;
}

Server::Server(ServerSetup setup)
    : setup_(std::move(setup)),
      db_(BeginToFill(OpenDatabase(setup_))),
      clock_(db_, setup_.deviceClock),
      clans_(db_, setup_.clans),
      signIns_(db_, paths_.signInEndpoint + "/confirm/", setup_.isHosted) {
    // The tables have to exist before UpdateData queries them. An error in these two lines isn't
    // caught, so it ends the start; only a failed COMMIT is handled below.
    db_.CreateTables(Tables);
    UpdateData();
    try {
        db_("COMMIT");
        isUpToDate_ = true;
    } catch (const std::exception& error) {  // On a full disk, what a newer game adds has to wait.
        // SQLite ends the transaction itself after some errors, and a second ROLLBACK would then
        // fail.
        if (db_.IsInTransaction()) db_.Run("ROLLBACK");
        // Without the table of accounts the database was new, and nothing can work without its
        // tables. An older database still has its former tables, so the server runs with them, and
        // isUpToDate_ stays false until RecoverFromFullDisk succeeds.
        if (!db_("SELECT 1 FROM sqlite_master WHERE name = 'accounts'")) throw;
        Logging::LogError(error.what());
    }

    using enum NetworkRequestType;
    using enum HttpMethod;
    using enum Access;
    using enum Use;
    // The third argument says who may send the request and what its signature covers, see
    // CheckSession and ReadBody. The fourth says how Answer runs the handler: Stores inside Store,
    // Reads inside Read, and ByItself without a lock. Handlers that call Store or Read on their
    // own, or don't need the database, must be ByItself.
    AddRoute(Get, paths_[CreateUser], Everyone, Stores, &Server::CreateUser);
    AddRoute(Post, paths_[DeleteUser], Owner, Stores, &Server::DeleteUser);
    AddRoute(Get, paths_[LoginUser], Login, ByItself, &Server::LoginUser);
    AddRoute(Post, paths_[GetNonFirebaseAuthEntity], Player, Reads, &Server::GetIdentity);
    AddRoute(Post, paths_[RegisterNonFirebaseAuthEntity], Player, Stores, &Server::RegisterIdentity);
    AddRoute(Post, paths_[ValidateSiwa], Player, Stores, &Server::ValidateIdentity);
    // The path ends with a slash because a secret follows it. ReadHeaders finds the route by
    // cutting that off.
    AddRoute(Get, paths_.signInEndpoint + "/confirm/", Everyone, Stores, &Server::ConfirmEmail);
    // These run by themselves because SignIn calls Store on its own and sends messages only after
    // that.
    signIns_.AddRoutes([&](std::string_view name, SignInService::Handler handler) {
        AddRoute(Post, fmt::format("{}/{}", paths_.signInEndpoint, name), Player, ByItself,
                 [this, handler = std::move(handler)](const Call& call) { return SignIn(call, handler); });
    });
    // Loading may also delete damaged documents, so NewestDocument calls both Read and Store, and
    // this can't be a route that Reads.
    AddRoute(Get, paths_[Save], Player, ByItself, &Server::LoadDocument);
    AddRoute(Post, paths_[Save], Owner, ByItself, &Server::StoreDocument);
    AddRoute(Get, paths_.playerDetailsEndpoint, Everyone, ByItself, &Server::GetUserDetails);
    AddRoute(Get, paths_.getUserMonthlyXpEndpoint, Session, Reads, &Server::GetMonthlyXp);
    AddRoute(Post, paths_[Ping], Session, Reads, &Server::Ping);
    AddRoute(Post, paths_[SendReceipt], Player, ByItself, &Server::ValidateReceipt);
    const auto answerNo = [](const Call&) { return RespondWithText("0"); };
    AddRoute(Get, paths_[CheckGdpr], Session, ByItself, answerNo);
    AddRoute(Get, paths_[CheckChina], Everyone, ByItself, answerNo);
    // Both platforms share the handlers, which tell them apart by the path: it is stored as
    // `kind`. With other paths, the identifiers stored so far wouldn't be found.
    for (const std::string& path : {paths_[AndroidIdentifiers], paths_[IOSIdentifiers]}) {
        AddRoute(Post, path, Player, ByItself, &Server::StoreIdentifiers);
        AddRoute(Get, path, Player, Reads, &Server::GetIdentifiers);
    }
    AddRoute(Get, paths_[GetInvasions], Session, ByItself,
             [this](const Call& call) { return Respond(EventSchedule::Invasions(setup_, call.now)); });
    AddRoute(Get, paths_[GetAssaults], Session, ByItself,
             [this](const Call& call) { return Respond(EventSchedule::Assaults(setup_, call.now)); });
    AddRoute(Get, paths_[GetSchedules], Session, ByItself,
             [this](const Call& call) { return Respond(EventSchedule::OffersAndGifts(setup_, call.now)); });
    AddRoute(Post, paths_[GetInboxMessages], Session, Reads, &Server::GetInboxMessages);
    AddRoute(Post, paths_[ReportChest], Player, ByItself, [](const Call&) { return RespondWithText(""); });
    // The handlers of clans run inside Store, so each of their requests is a change that is undone
    // if they throw.
    clans_.AddRoutes(paths_, [this](const std::string& path, ClanService::Handler handler) {
        AddRoute(Post, path, Clan, Stores, std::move(handler));
    });
}

void Server::AddRoute(HttpMethod method, const std::string& path, Access access, Use use, Handler handler) {
    routes_.emplace(Key(method, path), Route{access, use, std::move(handler)});
}

// Binds a method of this class to this server, so that routes_ holds one type of handler for
// methods and lambdas alike.
void Server::AddRoute(HttpMethod method, const std::string& path, Access access, Use use,
                      HttpResponse (Server::*handler)(const Call&)) {
    AddRoute(method, path, access, use, [this, handler](const Call& call) { return (this->*handler)(call); });
}

// Turns what the steps throw into a response: a refusal brings its own status and text, wrong JSON
// gives 400, and other exceptions are logged and give 500 without details. The last catch is the
// most general one and has to stay behind the others.
HttpResponse Server::Answer(const HttpRequest& request, const std::string& sender) {
    HttpResponse response;
    Call call{.request = request, .sender = sender};
    try {
        // This has to come first, because it sets the user, the time and the longest body, on
        // which ReadBody and CountLong depend.
        const Route& route = ReadHeaders(call);
        ReadBody(route.access, call);
        if (route.use == Use::Stores) {
            Store([&](DateTime now) {
                // The request may have waited for the lock, so the time of ReadHeaders is replaced
                // by that of the change.
                call.now = now;
                CheckSession(route.access, call);  // another device may have logged in since
                response = route.handler(call);
            });
        } else if (route.use == Use::Reads) {
            Read([&] { response = route.handler(call); });
        } else {
            response = route.handler(call);
        }
        // What the server sends counts like what it receives, so loading a long document again and
        // again reaches the limit, too.
        CountLong(call, response.body.size());
    } catch (const ServerRefusal& refusal) {
        response = {.status = refusal.status, .headers = {}, .body = refusal.what()};
    } catch (const JsonError& error) {
        response = {.status = 400, .headers = {}, .body = error.what()};
    } catch (const std::exception& error) {
        Logging::LogError(fmt::format("The server can't answer {}: {}", PathOf(request.url), error.what()));
        response = {.status = 500, .headers = {}, .body = "The server has a problem"};
    }
    // A request that was refused before ReadHeaders asked the clock, such as one without a route,
    // gets no date.
    if (call.now != DateTime()) response.headers.push_back({"Date", call.now.ToHttpText()});
    return response;
}

// Tells from the headers alone how long a body may be, so it can be asked before the body has
// arrived. A request that would be refused gets 0. Answer checks the headers again, because this
// call is thrown away.
std::size_t Server::LongestBody(const HttpRequest& headers) {
    try {
        Call call{.request = headers};
        ReadHeaders(call);
        return call.longestBody;
    } catch (const std::exception&) {
        return 0;
    }
}

void Server::Read(const std::function<void()>& read) {
    std::unique_lock lock(mutex_);
    // An open batch isn't committed yet, and its changes are already visible on this connection.
    // Without waiting, an answer could contain something that a failed COMMIT takes back.
    batchEnded_.wait(lock, [this] { return !batch_; });
    read();
}

// Commits for several requests at once, since each commit waits for the disk. Say A, B and C come
// together: A opens the batch, sees two more arriving and waits; B sees one and waits; C sees none
// and commits for all three. Returning without an exception means that the change is committed.
void Server::Store(const std::function<void(DateTime)>& change) {
    // Counted before the lock is taken, so the thread that holds the lock can see who is still
    // waiting for it.
    ++arriving_;
    std::unique_lock lock(mutex_);
    --arriving_;
    // The batch is made after BEGIN, so if that throws, batch_ stays null and the next request
    // tries again.
    if (!batch_) {
        db_("BEGIN IMMEDIATE");
        batch_ = std::make_shared<Batch>();
    }
    // EndBatch resets batch_, and another request may open a new batch before this thread wakes
    // up. The copy keeps the result of its own batch.
    const std::shared_ptr<Batch> batch = batch_;

    std::exception_ptr error;
    try {
        const DateTime now = clock_.Now();
        clock_.Store();
        clans_.CorrectStamps(now);
        // The savepoint lets a failed change be undone alone, while those of the others in the
        // batch stay. What the clock and the clans have written above is outside it and stays as
        // well.
        db_("SAVEPOINT change");
        try {
            change(now);
        } catch (...) {
            // The error is kept and not thrown at once, because this thread may be the one that
            // has to commit for the others.
            error = std::current_exception();
            db_("ROLLBACK TO change");
        }
        // ROLLBACK TO undoes the changes but leaves the savepoint open, so it has to be released
        // in both cases.
        db_("RELEASE change");
    } catch (...) {
        // If undoing fails after the change has failed, the first error is the one that the caller
        // gets.
        if (!error) error = std::current_exception();
    }

    // The last of those who came together commits for all.
    if (arriving_ > 0 && db_.IsInTransaction()) {
        // Waiting gives up the lock, so the next request can add its change to the same batch.
        batchEnded_.wait(lock, [&] { return batch->hasEnded; });
    } else {
        // This is also reached when SQLite has ended the transaction itself, as it can on a full
        // disk. COMMIT then fails, and everyone in the batch learns that nothing was stored.
        EndBatch();
    }
    // The change's own error goes first, so a refusal reaches its client whatever became of the
    // batch. Only the database is undone after an error: counters and maps that the change has
    // altered in memory keep their new values.
    if (error) std::rethrow_exception(error);
    if (!batch->isStored) throw std::runtime_error("The database can't be written");
}

// The caller holds the lock. An error isn't thrown but left in isStored, because each waiting
// request has to fail for itself.
void Server::EndBatch() {
    try {
        db_("COMMIT");
        batch_->isStored = true;
    } catch (const std::exception& error) {
        Logging::LogError(error.what());
        if (db_.IsInTransaction()) db_.Run("ROLLBACK");
    }
    batch_->hasEnded = true;
    // Has to happen before the others wake up: Read waits for it, and the next Store then opens a
    // new batch.
    batch_ = nullptr;
    batchEnded_.notify_all();
}

// Finds the route, then checks the protocol, the session and the limit for long documents, and
// notes the time, the user and the longest body in the call. It takes the lock itself, so the
// caller mustn't hold it.
const Server::Route& Server::ReadHeaders(Call& call) {
    const std::string_view path = PathOf(call.request.url);
    // The whole path is tried first. For a path such as "/a/confirm/xyz", which has no route, the
    // second search uses "/a/confirm/".
    auto found = routes_.find(Key(call.request.method, path));
    // Links in e-mails end with a secret.
    if (found == routes_.end()) found = routes_.find(Key(call.request.method, path.substr(0, path.rfind('/') + 1)));
    if (found == routes_.end()) throw ServerRefusal(404, "There is no such request");
    const Route& route = found->second;

    // Clan requests have a protocol of their own.
    const auto protocol = Engine::ParseNumber<int>(call.Header("X-PROTOCOL"));
    const auto ownProtocol = Engine::ParseNumber<int>(paths_.serverProtocol);
    // A header that is missing or no number passes. If the server's protocol were 7, a game with 6
    // would get 418 and one with 8 would get 419.
    if (route.access != Access::Clan && protocol && protocol != ownProtocol) {
        const bool isOld = protocol < ownProtocol;
        throw ServerRefusal(isOld ? 418 : 419, isOld ? "The game is too old" : "The game is too new");
    }
    const std::scoped_lock lock(mutex_);
    call.now = clock_.Now();
    // Comes before the limit is checked, so the counts of the last hour don't refuse a request of
    // this one.
    BeginHour(call.now);
    call.user = CheckSession(route.access, call);
    constexpr std::size_t MostInAnHour = 1'000'000'000;
    const auto sent = longBytes_.find(call.user.username);
    if (sent != longBytes_.end() && sent->second > MostInAnHour) throw ServerRefusal(429, "Too many long documents");
    if (route.access != Access::Everyone) {
        // CheckSession has already compared a session that isn't empty, so only a player who has
        // logged in gets the 2 MiB of LongestStore.
        call.longestBody = call.Header("X-SESSION").empty() ? LongestForm : LongestStore;
    }
    return route;
}

// Checks the account and the session, but not the signature: for that it returns the password,
// which ReadBody needs. The caller has to hold the lock. Store calls it again because a login or a
// deletion can come between the headers and the change.
UserCredentials Server::CheckSession(Access access, const Call& call) {
    if (access == Access::Everyone) return {};
    const std::string name = call.Header("X-USER-ID");
    auto account = db_("SELECT password, deleted FROM accounts WHERE name = ?", name);
    // Accounts that can be restored (1) and erased ones (2) both count as deleted.
    const bool isDeleted = account && account.Int(1) != 0;
    // After this the game goes on with what it has in a new account, unless the player has deleted this one.
    if (access == Access::Login && !isDeleted &&
        (!account || !db_("SELECT 1 FROM documents WHERE account = ?", name))) {
        throw ServerRefusal(205, "");
    }
    // An erased account keeps its row, so a login to it gets 410 here and not the 205 of an
    // unknown name.
    if (!account || isDeleted) throw ServerRefusal(410, "There is no such player");

    // The device with the newest session owns the document. Requests that were under way while it logged in again are
    // still welcome, but don't store.
    const std::string session = call.Header("X-SESSION");
    const Sessions sessions = FindSessions(name);
    if (session.empty()) {
        // Without a session, the signature made with the password is enough for other requests,
        // but not for those that need the newest session.
        if (access == Access::Owner) throw ServerRefusal(401, "There is no session");
    } else if (session != sessions.newest && (access == Access::Owner || session != sessions.previous)) {
        // Say a player logs in with session A and then B. A can still load but not store. After a
        // third login, A is neither the newest nor the previous one and gets 440 for everything.
        throw ServerRefusal(440, "Another device has logged in");
    }
    return {name, account.Text(0)};
}

// Adds up long bodies and answers for each player on a hosted server. The limit is checked in
// ReadHeaders, so the request that goes beyond it is still answered and the next one is refused.
// With 500,000 bytes each, that takes about 2,000 documents in an hour. It takes the lock itself,
// so it can't be called inside Read or Store.
void Server::CountLong(const Call& call, std::size_t bytes) {
    constexpr std::size_t Long = 100'000;
    if (!setup_.isHosted || bytes < Long || call.user.username.empty()) return;
    const std::scoped_lock lock(mutex_);
    longBytes_[call.user.username] += bytes;
}

// Takes the body, unpacks it, checks the signature and only then reads a form from it. ReadHeaders
// must have set the user and the longest body.
void Server::ReadBody(Access access, Call& call) {
    const HttpRequest& request = call.request;
    if (const auto* form = std::get_if<HttpForm>(&request.body)) {
        call.form = *form;
    } else {
        call.body = std::get<std::string>(request.body);
        // This is the length as sent. Gunzip gets the same limit, because a short packed body can
        // become a very long one.
        if (call.body.size() > call.longestBody) throw ServerRefusal(413, "The request is too long");
        if (call.Header("Content-Encoding") == "gzip") {
            try {
                call.body = Engine::Gunzip(call.body, call.longestBody);
            } catch (const std::runtime_error& error) {
                // Otherwise Answer would log a broken body of a client as a problem of the server
                // and respond with 500.
                throw ServerRefusal(400, error.what());
            }
        }
        // The length after unpacking counts, because that is what the server has to work with.
        CountLong(call, call.body.size());
    }
    // Such a request has no account, so there is no password with which a signature could be made.
    if (access == Access::Everyone) return;
    // Requests for Session and Login are signed as if their body were empty. So changing the
    // access of a route also changes the signature that the client has to send.
    const bool signsBody = access == Access::Player || access == Access::Owner;
    const std::string signature = access == Access::Clan
                                      ? CalculateClansSignature(call.body, call.user, setup_.keys)
                                      : CalculateSignature(signsBody ? call.body : "", call.user, setup_.keys);
    if (call.Header("X-SIGNATURE") != signature) throw ServerRefusal(401, "The signature is wrong");
    if (request.contentType == "application/x-www-form-urlencoded") {
        // With a session, the body could have up to 2 MiB, but a form never needs that much.
        if (call.body.size() > LongestForm) throw ServerRefusal(413, "The form is too long");
        call.form = Engine::ReadUrlEncoded(call.body);
    }
}

// --- Accounts

Server::Sessions Server::FindSessions(const std::string& username) {
    // Sessions in memory are newer than those in the database, because LoginUser puts them there
    // when it can't store them.
    const auto unstored = unstoredSessions_.find(username);
    if (unstored != unstoredSessions_.end()) return unstored->second;
    auto row = db_("SELECT session, previous_session FROM accounts WHERE name = ?", username);
    return {row.Text(0), row.Text(1)};
}

// This only writes to the database. Whoever calls it decides what becomes of an entry in
// unstoredSessions_.
void Server::StoreSessions(const std::string& username, const Sessions& sessions) {
    db_("UPDATE accounts SET session = ?, previous_session = ? WHERE name = ?", sessions.newest, sessions.previous,
        username);
}

void Server::BeginHour(DateTime now) {
    // The hours are fixed: second 7199 belongs to hour 1 and second 7200 to hour 2. The limits
    // begin anew with each of them, not 60 minutes after the first request.
    const std::int64_t hour = now.UnixSeconds() / 3600;
    if (std::exchange(hour_, hour) == hour) return;
    newAccounts_.clear();
    logged_.clear();
    signInRequests_.clear();
    longBytes_.clear();
}

// Each account can store documents, so a stranger could fill the disk.
void Server::CountNewAccount(const Call& call) {
    constexpr int MostInAnHour = 50;  // some players share an address
    if (call.sender.empty()) return;
    // The 50th new player in an hour still gets an account and the 51st is refused.
    if (++newAccounts_[call.sender] > MostInAnHour) throw ServerRefusal(429, "Too many new players from this address");
}

HttpResponse Server::CreateUser(const Call& call) {
    CountNewAccount(call);
    // Players type their name when they delete their account, so it is short.
    UserCredentials user{Engine::RandomToken(8), Engine::RandomToken(32)};
    while (db_("SELECT 1 FROM accounts WHERE name = ?", user.username)) user.username = Engine::RandomToken(8);
    // The client sends a session back as the JSON text that it gets here.
    const Json session = Engine::RandomToken(24);
    // The password is stored as it is, because signatures are calculated with it and GetIdentity
    // gives it to the player's next device. The session is stored with the quotes of its JSON
    // text, since CheckSession compares it with the header as it comes.
    db_("INSERT INTO accounts (name, password, session) VALUES (?, ?, ?)", user.username, user.password,
        PrintJson(session));
    // Gifts for all and news up to this number are older than the account. Ping and
    // GetInboxMessages leave them out for this player.
    db_("INSERT INTO mail_before_accounts VALUES (?, ?)", user.username, LastMailNumber());
    return Respond(Json::Object("Id", user.username, "Password", user.password, "Session", session.Clone()));
}

HttpResponse Server::DeleteUser(const Call& call) {
    // The rest is kept for RestoreUser, until EraseDeletedUser.
    db_("UPDATE accounts SET deleted = 1, deleted_on = ?, session = NULL, previous_session = NULL WHERE name = ?",
        call.now.UnixSeconds(), call.user.username);
    // FindSessions prefers this entry to the database, so without this an old session would be
    // valid again after RestoreUser.
    unstoredSessions_.erase(call.user.username);
    clans_.RemovePlayer(call.user.username, call.now);
    return RespondWithText("");
}

// StoreDocument calls this, so erasing goes on in small steps while others play. There is one step
// in ten seconds at most, and it erases one account or a part of its log. The caller has to be
// inside Store.
void Server::EraseDeletedUser(DateTime now) {
    constexpr std::int64_t KeptSeconds = 30 * 86400, Interval = 10;
    const std::int64_t turn = now.UnixSeconds() / Interval;
    if (std::exchange(eraserTurn_, turn) == turn) return;
    // A date of 0 is unknown, so such an account isn't erased before UpdateData has given it a
    // date. Setting `deleted` to 2 at the end keeps the account from being found again.
    auto row = db_("SELECT name FROM accounts WHERE deleted = 1 AND deleted_on BETWEEN 1 AND ? LIMIT 1",
                   now.UnixSeconds() - KeptSeconds);
    if (!row) return;
    const std::string name = row.Text(0);
    // Somebody can make a log of millions of entries, which would take minutes and gigabytes at once.
    if (auto rest = db_("SELECT id FROM log WHERE account = ? ORDER BY id LIMIT 1 OFFSET ?", name, KeptLogEntries)) {
        // Deletes the oldest 20,000 entries and leaves the rest for later turns. A log of a
        // million entries takes 49 such turns, and the 50th erases what remains with the account.
        db_("DELETE FROM log WHERE account = ? AND id < ?", name, rest.Int(0));
        return;
    }
    // Has to come before the loop, which deletes the identities by which this finds the rows.
    db_("DELETE FROM sign_in_users WHERE id IN (SELECT id FROM identities WHERE account = ?)", name);
    signIns_.Forget(now);  // who has asked for codes and links
    // The orders stay, so that nobody gets a purchase twice.
    for (const char* table : {"documents", "details", "last_stores", "months", "log", "commands",
                              "mail_before_accounts", "identities", "identifiers"}) {
        // A new table with data of an account has to be added to this list, or the data outlives
        // the account.
        db_(fmt::format("DELETE FROM {} WHERE account = ?", table), name);
    }
    clans_.ErasePlayer(name);
    // The name stays, because the player's other devices still have to learn that the account is gone.
    db_("UPDATE accounts SET deleted = 2, password = '' WHERE name = ?", name);
}

// Brings back a deleted account and links it to a contact by which the player can reach it. The
// former sessions were cleared on deletion and aren't restored here, and neither is the membership
// in a clan. If a condition fails, the exception undoes the change and reaches the caller.
void Server::RestoreUser(std::string_view username, std::string_view contact) {
    Store([&](DateTime) {
        if (!db_("SELECT 1 FROM accounts WHERE name = ? AND deleted = 1", username)) {
            throw std::runtime_error("there is no account with this id that was deleted in the last 30 days");
        }
        const auto identity = signIns_.FindIdentity(contact);
        if (!identity) throw std::runtime_error(fmt::format("nobody has signed in with {}", contact));
        // An identity leads to one account only, so LinkIdentity would take it away from a game
        // that is still in use.
        auto other =
            db_("SELECT name FROM identities JOIN accounts ON name = account WHERE id = ? AND deleted = 0", *identity);
        if (other) {
            throw std::runtime_error(
                fmt::format("{} leads to the game of {}: the player needs another contact, or deletes that game first",
                            contact, other.Text(0)));
        }
        db_("UPDATE accounts SET deleted = 0 WHERE name = ?", username);
        LinkIdentity(*identity, username);
    });
}

// A login has to work even if the database can't be written, so this runs by itself and catches
// the failure of Store. The session that was the newest becomes the previous one.
HttpResponse Server::LoginUser(const Call& call) {
    const std::string& name = call.user.username;
    Sessions sessions{PrintJson(Engine::RandomToken(24)), ""};
    try {
        Store([&](DateTime) {
            sessions.previous = FindSessions(name).newest;
            StoreSessions(name, sessions);
            unstoredSessions_.erase(name);
        });
    } catch (const std::exception& error) {
        Logging::LogError(fmt::format("The session of {} can't be stored: {}", name, error.what()));
        const std::scoped_lock lock(mutex_);
        // The transaction may have failed after the erase above, so the entry is set again.
        // FindSessions uses it from now on, and the next document that is stored writes it to the
        // database.
        unstoredSessions_[name] = sessions;
    }
    return RespondWithText(sessions.newest);
}

HttpResponse Server::GetIdentity(const Call& call) {
    // The body is the identity itself. One that leads to a deleted account counts as unknown.
    auto row = db_("SELECT name, password FROM identities JOIN accounts ON name = account WHERE id = ? AND deleted = 0",
                   call.body);
    // The answer is a password.
    const bool mayKnow =
        row && (row.Text(0) == call.user.username || signIns_.HasProved(call.user.username, call.body, call.now));
    // The answer is the same for an unknown identity and for one that the player hasn't proved.
    if (!mayKnow) return Respond(Json::Object());
    return Respond(Json::Object("username", row.Text(0), "password", row.Text(1)));
}

HttpResponse Server::RegisterIdentity(const Call& call) {
    if (!signIns_.HasProved(call.user.username, call.body, call.now)) {
        throw ServerRefusal(403, "The player has to sign in first");
    }
    LinkIdentity(call.body, call.user.username);
    return RespondWithText("");
}

// An account can have several identities, but an identity has one account: linking it once more
// moves it to the new one.
void Server::LinkIdentity(std::string_view identity, std::string_view username) {
    db_("INSERT INTO identities VALUES (?, ?) ON CONFLICT DO UPDATE SET account = excluded.account", identity,
        username);
}

HttpResponse Server::ValidateIdentity(const Call& call) {
    const auto identity = signIns_.Prove(call.user.username, call.body, call.now);
    // A failed proof isn't refused: the client gets status 200 and an empty object.
    if (!identity) return Respond(Json::Object());
    return Respond(Json::Object("authId", identity->id, "email", identity->contact));
}

HttpResponse Server::ConfirmEmail(const Call& call) {
    const std::string_view path = PathOf(call.request.url);
    // The secret is what follows the last slash, the part that ReadHeaders has cut off to find the
    // route.
    const bool isConfirmed = signIns_.ConfirmEmail(path.substr(path.rfind('/') + 1), call.now);
    return {.status = 200,
            .headers = {{"Content-Type", "text/plain"}},
            .body = isConfirmed ? "Your e-mail address is confirmed. Sign in to the game with it."
                                : "This link is too old. Register once more."};
}

// Runs a step of signing in as one change and delivers the message after that. So nothing is sent
// for a change that was undone, and the others needn't wait for the sending.
HttpResponse Server::SignIn(const Call& call, const SignInService::Handler& handler) {
    const Json request = ParseJson(call.body);
    SignInService::Answer answer;
    Store([&](DateTime now) {
        // Otherwise one account could have messages sent to thousands of strangers.
        constexpr int MostInAnHour = 30;
        // The 31st request in an hour gets the problem as its answer. Requests beyond the limit
        // are counted as well, and a server that isn't hosted doesn't count.
        if (setup_.isHosted && ++signInRequests_[call.user.username] > MostInAnHour) {
            answer.json.Add("Problem", Engine::Enum::Name(Engine::SignInProblem::TooManyRequests));
        } else {
            answer = handler(request, now);
        }
    });
    if (const auto& message = answer.message; message && setup_.isHosted) {
        setup_.sendMessage(*message);
    } else if (message) {
        // A server that isn't hosted sends nothing. The game gets the message with its secret in
        // the answer.
        answer.json.Add("Message", Json::Object("Kind", Engine::Enum::Name(message->kind), "Receiver",
                                                message->receiver, "Secret", message->secret));
    }
    return Respond(answer.json);
}

// --- Documents

std::optional<std::string> Server::NewestDocument(const std::string& username) {
    // Returns the newest document that is intact. Each round reads one, checks it without holding
    // the lock, and deletes it if it is damaged, so the loop ends with an intact one or with none.
    // It mustn't be called inside Read or Store.
    for (;;) {
        std::int64_t id = 0;
        std::string hash, request;
        bool isPacked = false;
        Read([&] {
            auto row =
                db_("SELECT id, hash, request, is_packed FROM documents WHERE account = ? ORDER BY id DESC LIMIT 1",
                    username);
            if (!row) return;
            id = row.Int(0);
            hash = row.Text(1);
            request = row.Text(2);
            isPacked = row.Int(3) != 0;
        });
        // AUTOINCREMENT begins with 1, so 0 means that no row was found.
        if (id == 0) return std::nullopt;
        try {
            std::string document = ParseJson(isPacked ? Engine::Gunzip(request, 16 << 20) : request)["state"].AsText();
            // The stored hash was calculated from the document's text, so a document that can be
            // unpacked and parsed but has changed is noticed, too.
            if (CalculateDocumentHash(document) != hash) throw std::runtime_error("it has changed");
            return document;
        } catch (const std::runtime_error& error) {
            Logging::LogError(fmt::format("The newest document of {} is damaged: {}", username, error.what()));
        }
        // The row is deleted by its id, so a document that has arrived since the reading isn't
        // touched.
        Store([&](DateTime) {
            db_("DELETE FROM documents WHERE id = ?", id);
            // The store still has those that the game couldn't confirm.
            db_("UPDATE orders SET finished = 0 WHERE account = ? AND finished = ?", username, id);
        });
    }
}

// Parses and calculates first, because other requests wait while Store runs. Then one change
// stores the document and all that depends on it: session, number, experience, details, orders and
// log.
HttpResponse Server::StoreDocument(const Call& call) {
    if (!isUpToDate_) RecoverFromFullDisk();  // nobody else calls it for the game's own server
    const std::string& name = call.user.username;
    const Json body = ParseJson(call.body);
    // The document is a text inside the JSON of the request, so it has to be parsed a second time.
    // The hash is that of the text, not of the parsed value.
    const std::string& text = body["state"].AsText();
    const Json document = ParseJson(text);
    if (document.GetKind() != Json::Kind::Object) throw ServerRefusal(400, "The document is no JSON object");
    const std::string hash = CalculateDocumentHash(text);
    const std::int64_t experience = TotalExperience(document);
    const std::string details = DetailsOf(document);
    std::vector<std::pair<std::int64_t, std::string>> logEntries;
    for (const Json& entry : body["logentries"].Values()) {
        logEntries.emplace_back(entry["Id"].AsInt64(), PrintJson(entry));
    }

    std::string newestHash;
    Store([&](DateTime now) {
        CheckSession(Access::Owner, call);  // another device may have logged in since
        EraseDeletedUser(now);
        // Brings a session that could only be kept in memory into the database. The entry stays,
        // since this transaction can fail as well, and it has the same values.
        if (unstoredSessions_.contains(name)) StoreSessions(name, FindSessions(name));
        auto newest = db_("SELECT hash FROM documents WHERE account = ? ORDER BY id DESC LIMIT 1", name);
        if (newest) newestHash = newest.Text(0);

        // The client numbers the stores of a session, because a request can arrive late or twice.
        const std::string session = call.Header("X-SESSION"), numberText = call.Header("X-STORE-NUMBER");
        const std::int64_t number = numberText.empty() ? 0 : Engine::ParseNumber<std::int64_t>(numberText).value_or(0);
        auto last = db_("SELECT session, number, experience FROM last_stores WHERE account = ?", name);
        // Say number 7 was the last of this session. If 7 comes again with the newest document, it
        // is a repetition and succeeds without a change. If 6 comes late with another document, it
        // gets 409, and 8 is stored. A new session may begin with any number.
        if (!numberText.empty() && last && last.Text(0) == session && last.Int(1) >= number) {
            if (newestHash == hash) return;
            throw ServerRefusal(409, "The server has a newer document");
        }
        // For a first store there is nothing earlier, so its own experience is used and the month
        // begins with a gain of 0. If the last store of a month had 500 and the first of the next
        // has 650, the new month begins with 500.
        const std::int64_t previousExperience = last ? last.Int(2) : experience;
        db_("INSERT OR REPLACE INTO last_stores VALUES (?, ?, ?, ?)", name, session, number, experience);
        // The month begins with what the player had before the first change in it.
        db_("INSERT OR IGNORE INTO months VALUES (?, ?, ?)", name, now.ToDateText().substr(0, 7), previousExperience);

        // The same document under a new number adds no row, but the number, the orders and the log
        // are still stored.
        if (newestHash != hash) {
            // The request is stored as it came: most are packed, and unpacked documents would take ten times as long.
            db_("INSERT INTO documents (account, hash, request, is_packed) VALUES (?, ?, ?, ?)", name, hash,
                Database::Blob{std::get<std::string>(call.request.body)},
                std::int64_t{call.Header("Content-Encoding") == "gzip"});
            // OFFSET 10 finds the eleventh newest document, and it goes with all older ones. With
            // ten or fewer the subquery gives NULL, and nothing is deleted.
            db_("DELETE FROM documents WHERE account = ?1 AND id <= (SELECT id FROM documents WHERE account = ?1 "
                "ORDER BY id DESC LIMIT 1 OFFSET ?2)",
                name, KeptDocuments);
            // The condition saves a write when the details are the same as before.
            db_("INSERT INTO details VALUES (?, ?) ON CONFLICT DO UPDATE SET answer = excluded.answer "
                "WHERE answer <> excluded.answer",
                name, details);
            newestHash = hash;
        }
        const Json& vipLevel = document["Diagnostics"]["VipLevel"];
        if (vipLevel.Exists()) db_("UPDATE accounts SET vip_level = ? WHERE name = ?", vipLevel.AsInt64(), name);
        // New documents replace old ones. But orders stay, and the log does for months, so a single player could fill
        // the disk with them.
        constexpr std::size_t MostInAnHour = 5'000'000;
        std::size_t& logged = logged_[name];
        // Has to come after the document is inserted, because max(id) stands for the document that
        // contains these orders. An order that already has a document keeps it, and one of another
        // account isn't changed.
        for (const Json& order : body["orders"].Values()) {
            // The 100 bytes stand for the rest of a row, so many short orders count, too. With 20
            // bytes each, about 41,600 fit into an hour. Beyond the limit the rest is left out,
            // but the document is stored nevertheless.
            if ((logged += order.AsText().size() + 100) > MostInAnHour) break;
            // A server that has lost its data learns of its orders this way.
            db_("INSERT INTO orders (id, account, finished) "
                "SELECT ?1, ?2, max(id) FROM documents WHERE account = ?2 "
                "ON CONFLICT DO UPDATE SET finished = excluded.finished WHERE account = excluded.account AND finished "
                "= 0",
                order.AsText(), name);
        }
        // Entries that come again have the same id and are ignored, though they count towards the
        // limit. The deletion below goes in steps: with the ids 1 to 25,000, it takes those below
        // min(5,000, 1,001), which are the first 1,000.
        for (const auto& [id, entry] : logEntries) {
            if ((logged += entry.size()) > MostInAnHour) break;
            db_("INSERT OR IGNORE INTO log VALUES (?, ?, ?)", name, id, entry);
        }
        // Only some at a time, because a log from before this limit can have a hundred thousand too many.
        db_("DELETE FROM log WHERE account = ?1 AND id < min((SELECT max(id) FROM log WHERE account = ?1) - ?2, "
            "(SELECT min(id) FROM log WHERE account = ?1) + 1000)",
            name, KeptLogEntries);
    });
    // The client compares the hash with that of its document, so it knows what the server has.
    return {.status = 200, .headers = {{"X-DOCUMENT-HASH", newestHash}}, .body = {}};
}

HttpResponse Server::LoadDocument(const Call& call) {
    std::optional<std::string> document = NewestDocument(call.user.username);
    if (!document) throw ServerRefusal(404, "The player has no document");
    return RespondWithText(std::move(*document));
}

// The header names the player who is asked about, not the one who asks. No row means that the
// account is unknown or deleted, and an empty answer means that it has no stored details.
HttpResponse Server::GetUserDetails(const Call& call) {
    const std::string name = call.Header("X-USER-ID");
    std::optional<std::string> details;
    Read([&] {
        auto row =
            db_("SELECT answer FROM accounts LEFT JOIN details ON account = name WHERE name = ? AND deleted = 0", name);
        if (row) details = row.Text(0);
    });
    // Without details, they are made from the newest document each time. A player without any
    // document gets null for the parts and 0 stars.
    if (!details) throw ServerRefusal(404, "No such player");
    // An earlier version has stored the document.
    if (details->empty()) details = DetailsOf(ParseJson(NewestDocument(name).value_or("{}")));
    return RespondWithText(std::move(*details));
}

HttpResponse Server::GetMonthlyXp(const Call& call) {
    const std::string& name = call.user.username;
    auto row =
        db_("SELECT experience, coalesce(start_xp, experience) FROM last_stores LEFT JOIN months ON "
            "months.account = last_stores.account AND month = ? WHERE last_stores.account = ?",
            call.now.ToDateText().substr(0, 7), name);
    // Without a store in this month, start and finish are the same and the gain is 0. Without any
    // store, both are 0.
    const std::int64_t finish = row ? row.Int(0) : 0, start = row ? row.Int(1) : 0;
    // The month is that of UTC, and the finish is the first moment of the next month.
    const DateTime startDate(call.now.Year(), call.now.Month(), 1, 0, 0, 0, Engine::DateKind::Utc);
    return Respond(Json::Object("UserId", name, "StartDate", startDate.ToText(), "FinishDate",
                                startDate.AddMonths(1).ToText(), "StartXp", start, "FinishXp", finish, "IsQualified",
                                finish > start, "XpGain", finish - start));
}

// --- Feeds, devices and reports

std::int64_t Server::LastMailNumber() {
    // SQLite keeps the highest id that a table with AUTOINCREMENT ever had, so numbers aren't used
    // again after the commands of an erased account are gone. Before the first mail there is no
    // such row, which gives 0.
    return db_("SELECT coalesce(max(seq), 0) FROM sqlite_sequence WHERE name IN ('news', 'commands')").Int(0);
}

// The numbers are seconds. So they go on rising for a player who comes from another server with their document, which
// has the number of the last mail from there.
std::int64_t Server::NextMailNumber(DateTime now) {
    // If the last number is 1,000 and 1,000 seconds have passed, the next one is 1,001; after
    // 5,000 seconds it is 5,000. So several mails within a second get different numbers.
    return std::max(LastMailNumber() + 1, now.UnixSeconds() - EventPeriod::FirstDay * 86400);
}

// All of the mail is one change: if one of the players is unknown, the news and commands before
// that command are undone as well.
void Server::Send(const PlayerMail& mail) {
    Store([&](DateTime now) {
        for (const Json& message : mail.news) {
            db_("INSERT INTO news VALUES (?, ?)", NextMailNumber(now), PrintJson(message));
        }
        for (const auto& [player, command] : mail.commands) {
            if (!player.empty() && !db_("SELECT 1 FROM accounts WHERE name = ? AND deleted = 0", player)) {
                throw std::invalid_argument("there is no player " + player);
            }
            db_("INSERT INTO commands VALUES (?, ?, ?)", NextMailNumber(now), player, PrintJson(command));
        }
    });
}

// The English title tells which is which.
void Server::UpdateNews() {
    std::map<std::string, std::pair<std::int64_t, std::string>> stored;
    for (auto row = db_("SELECT id, message FROM news"); row; row.Next()) {
        const Json message = ParseJson(row.Text(1));
        stored[message["Titles"]["English"].AsText()] = {row.Int(0), row.Text(1)};
    }
    // News with a known title but another text keeps its number, so players who are already past
    // that number don't get it again. A changed English title makes it new. What is no longer in
    // the setup stays in the database.
    for (const Json& message : setup_.news) {
        const std::string text = PrintJson(message);
        const auto found = stored.find(message["Titles"]["English"].AsText());
        if (found == stored.end()) {
            db_("INSERT INTO news VALUES (?, ?)", NextMailNumber(clock_.Now()), text);
        } else if (found->second.second != text) {
            db_("UPDATE news SET message = ? WHERE id = ?", text, found->second.first);
        }
    }
}

// The newest document shows who played last. Accounts without a document aren't found.
std::optional<UserCredentials> Server::FindLastPlayer() {
    const std::scoped_lock lock(mutex_);
    auto row =
        db_("SELECT name, password FROM documents JOIN accounts ON name = account WHERE deleted = 0 "
            "ORDER BY id DESC LIMIT 1");
    if (!row) return std::nullopt;
    return UserCredentials{row.Text(0), row.Text(1)};
}

// Runs inside a transaction, at the start and perhaps again in RecoverFromFullDisk, so each step
// has to be repeatable.
void Server::UpdateData() {
    // Earlier versions didn't store this date, and the clock may have been ahead when it was stored.
    db_("UPDATE accounts SET deleted_on = ?1 WHERE deleted = 1 AND (deleted_on = 0 OR deleted_on > ?1)",
        clock_.Now().UnixSeconds());
    clans_.NormalizeNames();
    UpdateNews();
}

// Tries again what the constructor couldn't commit. It calls Read and Store, so it has to run
// outside of them.
void Server::RecoverFromFullDisk() {
    try {
        bool isShared = false;
        Read([&] { isShared = db_.ShareIfPossible(); });
        // Another request may have finished this in the meantime.
        if (!isShared || isUpToDate_) return;
        Store([this](DateTime) {
            db_.CreateTablesAgain();
            UpdateData();
        });
        // Set only after Store has returned, which means that the tables and the data are
        // committed.
        isUpToDate_ = true;
    } catch (const std::exception& error) {
        // The error goes no further, so the document can still be stored in the older tables, and
        // the next one tries again.
        Logging::LogError(error.what());
    }
}

// Accounts without a row get 0, so no mail counts as older than they are.
std::int64_t Server::MailBefore(const std::string& username) {
    auto row = db_("SELECT last_id FROM mail_before_accounts WHERE account = ?", username);
    return row ? row.Int(0) : 0;
}

// Returns the commands after the two numbers that the client has reached: one for its own and one
// for those to all.
HttpResponse Server::Ping(const Call& call) {
    constexpr int IntervalSeconds = 60;
    const auto commandsOf = [&](std::string_view account, std::int64_t after) {
        Json commands = Json::Array();
        for (auto row =
                 db_("SELECT id, command FROM commands WHERE account = ? AND id > ? ORDER BY id", account, after);
             row; row.Next()) {
            Json command = ParseJson(row.Text(1));
            command.Set("SequenceNumber", row.Int(0));
            if (account.empty()) command.Set("IsGlobal", true);
            commands.Append(std::move(command));
        }
        return commands;
    };
    const std::string& name = call.user.username;
    // A client that begins with 0 in an account made at number 500 gets only what was sent to all
    // after 500. Commands to the account itself can't be older than it, so they need no such
    // limit.
    const std::int64_t lastGlobal = std::max(call.Number("GlobalAdminCommandSeq"), MailBefore(name));
    return Respond(Json::Object("Type", "AdminCommandMessage", "PingIntervalSeconds", IntervalSeconds, "Commands",
                                commandsOf(name, call.Number("AdminCommandSeq")), "GlobalCommands",
                                commandsOf("", lastGlobal)));
}

HttpResponse Server::ValidateReceipt(const Call& call) {
    // Only the game itself can vouch for the stand-in of a store.
    if (setup_.isHosted) throw ServerRefusal(403, "This server can't check receipts");
    const Json receipt = ParseJson(call.body);
    // The store's receipt is a text inside the JSON, so it is parsed on its own.
    const Json purchase = ParseJson(receipt["Receipt"].AsText());
    const std::string& order = purchase["orderId"].AsText();
    Json item = Json::Object("ProductId", purchase["productId"].AsText(), "OrderId", order);
    item.Add("PackageId", receipt["PackageId"].Clone());

    // Stays empty if the order is finished, which tells the client that there is nothing to add.
    Json purchases = Json::Array();
    Store([&](DateTime) {
        // What a deleted account hasn't got yet goes to the next one.
        db_("DELETE FROM orders WHERE id = ? AND finished = 0 AND account IN (SELECT name FROM accounts WHERE deleted)",
            order);
        // An order that is already known keeps its first account.
        db_("INSERT OR IGNORE INTO orders (id, account) VALUES (?, ?)", order, call.user.username);
        auto row = db_("SELECT account, finished FROM orders WHERE id = ?", order);
        // Until a document contains the order, its account gets the purchase again each time it
        // asks. So an answer that is lost on the way does no harm. StoreDocument sets `finished`.
        if (row.Int(1) != 0) return;  // a document that the server has contains it
        if (row.Text(0) != call.user.username) throw ServerRefusal(403, "The order belongs to another account");
        purchases.Append(std::move(item));
    });
    return Respond(Json::Object("AddTheseIaps", std::move(purchases)));
}

HttpResponse Server::StoreIdentifiers(const Call& call) {
    // Parsing only checks the body, which is then stored as it came.
    if (ParseJson(call.body).GetKind() != Json::Kind::Object) throw ServerRefusal(400, "The body is no JSON object");
    Store([&](DateTime) {
        db_("INSERT OR REPLACE INTO identifiers VALUES (?, ?, ?)", call.user.username, PathOf(call.request.url),
            call.body);
    });
    return RespondWithText("");
}

HttpResponse Server::GetIdentifiers(const Call& call) {
    auto row = db_("SELECT body FROM identifiers WHERE account = ? AND kind = ?", call.user.username,
                   PathOf(call.request.url));
    // A player without stored identifiers gets an empty object and no refusal.
    return RespondWithText(row ? row.Text(0) : "{}");
}

HttpResponse Server::GetInboxMessages(const Call& call) {
    const std::int64_t before = MailBefore(call.user.username);
    Json messages = Json::Array();
    for (auto row = db_("SELECT id, message FROM news WHERE id > ? ORDER BY id", call.Number("InboxMessageSeq")); row;
         row.Next()) {
        const Json stored = ParseJson(row.Text(1));
        // News from before the account is left out, except for what has a member IsWelcome,
        // whatever its value. That member isn't sent, because only titles and texts are copied
        // below.
        if (row.Int(0) <= before && !stored.Has("IsWelcome")) continue;
        Json message = Json::Object("SequenceNumber", row.Int(0));
        for (const char* key : {"Titles", "Texts"}) message.Add(key, stored[key].Clone());
        messages.Append(std::move(message));
    }
    return Respond(messages);
}

}  // namespace Qarn
