#pragma once

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/json/Json.h"
#include "engine/http/Http.h"
#include "network/ApiServerConfig.h"
#include "server/ClanService.h"
#include "server/Database.h"
#include "server/PlayerMail.h"
#include "server/ServerCall.h"
#include "server/ServerClock.h"
#include "server/ServerSetup.h"
#include "server/SignInService.h"

namespace Qarn {

// The game's server: accounts with their documents, orders, news, events and clans. When it has answered, what it has
// accepted is on the disk. On a full disk players can still log in and load. All functions can be called from any
// thread.
class Server {
public:
    // If the database is damaged, a hosted server throws a DamagedDatabase. The game's own server sets the file aside
    // and begins anew.
    explicit Server(ServerSetup setup);

    // Never throws: errors are answers, too. The sender is a network address, or empty for the server's own player.
    Engine::HttpResponse Answer(const Engine::HttpRequest& request, const std::string& sender = "");
    // Returns how many bytes the body of a request may have, packed or not, given its headers. Only those who have
    // logged in can send long ones. Returns 0 if the request will be refused anyway.
    std::size_t LongestBody(const Engine::HttpRequest& headers);

    // Brings back an account that was deleted in the last 30 days, with its document. The player finds it by signing in
    // with the contact, an e-mail address or phone number. Throws if there is no such account, if nobody has signed in
    // with the contact, or if it leads to another game.
    void RestoreUser(std::string_view username, std::string_view contact);
    // Sends news and gifts, all or none. Throws if a player doesn't exist.
    void Send(const PlayerMail& mail);
    // Returns the account whose document was stored last, for a game that has lost its credentials.
    std::optional<UserCredentials> FindLastPlayer();
    // A server that has started on a full disk keeps other programs from its database, and lacks what a newer game adds
    // to it. Once there is space, this mends both.
    void RecoverFromFullDisk();

private:
    // Who may send a request.
    enum class Access {
        Everyone,
        Login,    // a signed player; the answer is 205 if the account doesn't exist
        Session,  // a signed player; the signature is that of an empty body
        Player,   // a signed player
        Owner,    // the player on the device that has logged in last
        Clan,     // a signed player; clan requests have a signature of their own
    };
    // How a request uses the database. What takes long isn't done while others wait for it.
    enum class Use {
        ByItself,  // the handler calls Read and Store, if it needs the database at all
        Reads,
        Stores,
    };

    using Call = ServerCall;
    using Handler = std::function<Engine::HttpResponse(const Call&)>;
    struct Route {
        Access access;
        Use use;
        Handler handler;
    };

    void AddRoute(Engine::HttpMethod method, const std::string& path, Access access, Use use, Handler handler);
    void AddRoute(Engine::HttpMethod method, const std::string& path, Access access, Use use,
                  Engine::HttpResponse (Server::*handler)(const Call&));
    // These throw if the sender may not do this. The headers are enough to tell strangers from players, so that only
    // those can send what takes long to read.
    const Route& ReadHeaders(Call& call);
    UserCredentials CheckSession(Access access, const Call& call);
    void ReadBody(Access access, Call& call);
    // Counts a long body or answer. Others wait while the server reads and packs them, so an account can only have some
    // in an hour.
    void CountLong(const Call& call, std::size_t bytes);

    // --- Accounts
    // A player's last two.
    struct Sessions {
        std::string newest, previous;
    };
    Sessions FindSessions(const std::string& username);
    void StoreSessions(const std::string& username, const Sessions& sessions);
    Engine::HttpResponse CreateUser(const Call& call);
    // Forgets what the limits have counted in the last hour.
    void BeginHour(Engine::DateTime now);
    void CountNewAccount(const Call& call);
    Engine::HttpResponse DeleteUser(const Call& call);
    // Erases one of the accounts that were deleted a month ago. Others wait meanwhile, so it does so every ten seconds.
    void EraseDeletedUser(Engine::DateTime now);
    Engine::HttpResponse LoginUser(const Call& call);
    Engine::HttpResponse GetIdentity(const Call& call);
    Engine::HttpResponse RegisterIdentity(const Call& call);
    // Whoever signs in with the identity finds the account.
    void LinkIdentity(std::string_view identity, std::string_view username);
    Engine::HttpResponse ValidateIdentity(const Call& call);
    Engine::HttpResponse ConfirmEmail(const Call& call);
    Engine::HttpResponse SignIn(const Call& call, const SignInService::Handler& handler);

    // --- Documents
    Engine::HttpResponse StoreDocument(const Call& call);
    Engine::HttpResponse LoadDocument(const Call& call);
    Engine::HttpResponse GetUserDetails(const Call& call);
    Engine::HttpResponse GetMonthlyXp(const Call& call);
    // Returns none if there is no document. One that is damaged is deleted, and the one before it takes its place.
    std::optional<std::string> NewestDocument(const std::string& username);

    // --- Feeds, devices and reports
    Engine::HttpResponse Ping(const Call& call);
    Engine::HttpResponse ValidateReceipt(const Call& call);
    Engine::HttpResponse StoreIdentifiers(const Call& call);
    Engine::HttpResponse GetIdentifiers(const Call& call);
    Engine::HttpResponse GetInboxMessages(const Call& call);
    // Adds the news of the game that the server doesn't have yet, and corrects the others.
    void UpdateNews();
    std::int64_t LastMailNumber();
    std::int64_t NextMailNumber(Engine::DateTime now);
    // The number of the last news or gift that was sent before the account began. It gets only later ones.
    std::int64_t MailBefore(const std::string& username);

    // Adds what earlier versions of the game didn't store.
    void UpdateData();
    // Calls a function, which sees only what is on the disk.
    void Read(const std::function<void()>& read);
    // Calls a function with the server's time. When this returns, the changes that the function has made are on the
    // disk. If it throws, they are undone, and this throws the same.
    void Store(const std::function<void(Engine::DateTime now)>& change);
    // Changes of several threads share a transaction, because each commit waits for the disk.
    struct Batch {
        bool hasEnded = false;
        bool isStored = false;
    };
    void EndBatch();

    const ServerSetup setup_;
    const ApiServerConfig paths_ = ApiServerConfig::Require();
    std::unordered_map<std::string, Route> routes_;  // by method and path: "GET /save"
    std::atomic<int> arriving_ = 0;                  // threads that wait for the mutex to change something
    std::mutex mutex_;                               // guards all below
    std::condition_variable batchEnded_;
    std::shared_ptr<Batch> batch_;  // null if there is no transaction
    Database db_;
    std::atomic<bool> isUpToDate_ = false;  // has the tables and data of this version of the game
    ServerClock clock_;
    ClanService clans_;
    SignInService signIns_;
    std::unordered_map<std::string, Sessions> unstoredSessions_;  // of logins while the disk was full, by account
    std::unordered_map<std::string, int> newAccounts_;            // of this hour, by the sender's address
    std::unordered_map<std::string, std::size_t> logged_;         // bytes of this hour, by account
    std::unordered_map<std::string, int> signInRequests_;         // of this hour, by account
    std::unordered_map<std::string, std::size_t> longBytes_;      // those of long bodies and answers
    std::int64_t hour_ = 0;                                       // since 1970
    std::int64_t eraserTurn_ = 0;                                 // when EraseDeletedUser has looked for the last time
};

}  // namespace Qarn
