#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "clans/ClanRecords.h"
#include "data/json/Json.h"
#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "network/ApiServerConfig.h"
#include "network/NetworkRequestType.h"
#include "network/SaveFiles.h"
#include "network/ServerConnection.h"
#include "network/ServerErrors.h"

namespace Qarn {

class PlayerSaveData;
struct AdminCommand;
struct ClanQuests;
struct ClanQuestsAnswer;
struct ClanQuestsProgress;
struct ClanQuestsSetupBoard;

// An identity that the platform has confirmed.
struct SiwaAuthEntity {
    std::string authId, email;
};
// What the platform's advertisements call the device.
struct AndroidIdentifiers {
    std::string googleAdvertisingId;
};
struct IOSIdentifiers {
    std::string idfa, idfv;
};

struct NetworkRequestFailure {
    NetworkRequestType requestType;
    NetworkFailureCode code;
    std::optional<ClanResult> clanResult;  // why the clan server has refused it
    std::string message;
    int errorStatus = 0;  // of the answer, if it was outside 2xx
};

// What a failed request means for the player. Every other error is a GenericServerFailure.
NetworkFailureCode FailureCodeOf(std::exception_ptr error);

// The game's connection to its server: it signs and sends requests, and reads the answers. Each answer also sets the
// server's clock. A request that fails rejects its promise and raises an event; nothing is sent again by itself.
//
// The account is created by the first start. Its password never leaves the device: it signs the requests.
class DefaultApiServer final : public Engine::WeakTarget {
public:
    explicit DefaultApiServer(ServerConnection connection);

    // Raised after the promise has settled.
    Engine::Event<const NetworkRequestFailure&> NetworkRequestFailed;
    Engine::Event<NetworkRequestType> NetworkRequestSucceeded;

    // --- The account. None before the first start has created one, and after the player has deleted it. The device
    // keeps the credentials of all accounts that it has had.
    const std::optional<Qarn::UserCredentials>& UserCredentials() const { return userCredentials_; }
    void SetUserCredentials(const Qarn::UserCredentials& credentials);
    // The new account is written to a file when it has its first document.
    Engine::Promise<Qarn::UserCredentials> CreateUser();
    // Creates an account with its first document. The player stays in the one that they have.
    Engine::Promise<Qarn::UserCredentials> CreateNextUser(PlayerSaveData& save);
    // The player leaves their account and what this device has of it. It never returns to them by itself.
    void LeaveFor(const Qarn::UserCredentials& next);
    // The next account begins anew.
    Engine::Promise<> DeleteUser();
    // Begins a session: from now on, this device stores the document. If the server doesn't know the account, this
    // tries those from which the document may come. Rejects with a DeletedUserException if none of them has a document,
    // or if the player has deleted the account.
    Engine::Promise<> LoginUser();
    // These find the account that belongs to a sign-in, or connect this one with it.
    Engine::Promise<std::optional<Qarn::UserCredentials>> GetNonFirebaseAuthEntity(std::string authId);
    Engine::Promise<> RegisterNonFirebaseAuthEntity(std::string authId);
    // Returns none if the server can't confirm the token.
    Engine::Promise<std::optional<SiwaAuthEntity>> SiwaAuthValidation(std::string identityToken);
    // Asks the stand-in for a provider of sign-ins, which is a part of the server.
    Engine::Promise<Json> AskSignIn(std::string name, Json request);
    // Does what the browser does with a link to the server.
    Engine::Promise<> OpenLink(std::string path);
    // The server can't read passwords, because the device hashes them with this salt.
    std::string PasswordSalt(std::string_view user) const { return keys_.requestSalt + std::string(user); }

    // Whether the server is in the game itself. Then all accounts are on this device.
    bool IsOwnServer() const { return urls_.rootUrl.empty(); }
    // Whether the server can check receipts of the store. Only the one in the game itself can: it vouches for a
    // stand-in.
    bool ChecksReceipts() const { return IsOwnServer(); }

    // --- The document
    // Returns the newest document: that on the server, or one of this device that the server doesn't have. The latter
    // is sent first, but the player gets it even if that fails. Only after this can the device store again.
    Engine::Promise<std::unique_ptr<PlayerSaveData>> GetSaveData();
    // The same for another account, without a login.
    Engine::Promise<std::unique_ptr<PlayerSaveData>> GetSaveData(Qarn::UserCredentials user);
    // Returns the newest document on this device, for a server that doesn't know the player. Null if there is none.
    std::unique_ptr<PlayerSaveData> LoadLastSaveData();
    // Stores the document, after those before it. It is first written to a file, which stays until the server has it:
    // before this returns if the app may end at once, and otherwise on another thread. If the store fails, the document
    // is dirty again.
    Engine::Promise<> StoreSaveData(PlayerSaveData& save, bool appMayEnd = false);
    // Sends the store that waits for an answer again, because the network may have lost it. The first answer counts.
    // Returns false if none waits.
    bool ResendStore();
    // Raised when the server has stored orders together with a document.
    Engine::Event<> OrdersStored;
    // Only writes the file, in the same way. The document stays dirty.
    void WriteSaveData(PlayerSaveData& save, bool appMayEnd);
    // A document that another one has replaced, without the player's wish.
    struct KeptSave {
        std::string file;
        bool hasBeenOffered;
        std::unique_ptr<PlayerSaveData> save;
    };
    std::vector<KeptSave> LoadKeptSaves() const;  // the latest first
    // The player has been asked about it.
    void MarkAsOffered(const std::string& file) { saveFiles_->MarkAsOffered(file); }
    // Also keeps the current document, which the server has.
    void KeepSaveData() { saveFiles_->KeepConfirmed(); }
    // The next account doesn't go on with the documents on this device.
    void StartAnew() { saveFiles_->StartAnew(); }

    // --- Feeds, devices and reports. Json is an answer that its receiver reads.
    // Both return the seconds until the next ping. The second blocks the screen.
    Engine::Promise<std::int32_t> Ping();
    Engine::Promise<std::int32_t> ForcePing();
    // Raised when a ping has brought commands for the current save, some of which the game may have already.
    Engine::Event<const std::vector<AdminCommand>&> CommandsReceived;
    Engine::Promise<Json> SendReceiptForValidation(std::string receipt);
    Engine::Promise<bool> CheckGdpr();
    // Finds out whether the servers' addresses for China are used.
    Engine::Promise<bool> CheckChina();
    bool IsInChina() const { return urls_.isInChina; }
    Engine::Promise<Json> GetInvasions() { return Get(NetworkRequestType::GetInvasions); }
    Engine::Promise<Json> GetAssaults() { return Get(NetworkRequestType::GetAssaults); }
    Engine::Promise<Json> GetSchedules() { return Get(NetworkRequestType::GetSchedules); }
    Engine::Promise<Json> GetInboxMessages(std::int32_t sequenceNumber);
    Engine::Promise<Json> GetUserMonthlyXp();
    Engine::Promise<Json> GetUserDetails(std::string username);
    Engine::Promise<> StoreAndroidIdentifiers(std::string advertisingId);
    Engine::Promise<AndroidIdentifiers> GetAndroidIdentifiers();
    Engine::Promise<> StoreIOSIdentifiers(std::string idfa, std::string idfv);
    Engine::Promise<IOSIdentifiers> GetIOSIdentifiers();
    Engine::Promise<> ReportChest(ChestId chest, std::int32_t count);

    // --- Clans. A refusal rejects with a ClanException.
    struct Membership {
        std::optional<Qarn::ClanSummary> summary;  // none without a clan
        Qarn::ClanPlayer player;
        std::vector<ClanGift> gifts;  // those that the server doesn't know to be stored, the oldest first
    };
    // The server forgets all gifts up to this stamp. It is 0 if there is nothing new to say.
    Engine::Promise<Membership> ClanSummary(std::int64_t deckScore, std::int64_t storedGifts = 0);
    Engine::Promise<ClanQuestsHeader> ClanQuestsGetSetup();
    // What the player's clan has done on a board.
    Engine::Promise<std::shared_ptr<const Qarn::ClanQuests>> ClanQuests(const ClanQuestsAddress& address,
                                                                        const ClanQuestsSetupBoard& setup);
    // Adds the progress of a battle to a board, or registers the player for it if there is none. A refusal is an
    // answer, too.
    Engine::Promise<ClanQuestsAnswer> ClanQuestsSendProgress(const ClanQuestsProgress& progress,
                                                             const ClanQuestsSetupBoard& setup,
                                                             const std::string& avatar);
    Engine::Promise<Clan> ClanCreate(const ClanCreateInfo& info);
    Engine::Promise<Clan> ClanUpdate(const ClanCreateInfo& info);
    Engine::Promise<std::vector<Clan>> ClanFind(const ClanFindInfo& info);
    Engine::Promise<ClanPlayer> ClanPlayerUpdate(const ClanPlayerUpdateInfo& info);
    Engine::Promise<> ClanJoin(const Clan& clan);
    Engine::Promise<> ClanLeave();
    struct PlayerList {
        std::int32_t version = 0;
        std::vector<ClanPlayer> players;
    };
    Engine::Promise<PlayerList> ClanPollPlayers();
    Engine::Promise<Clan> ClanPollSettings();
    Engine::Promise<> ClanKickPlayer(const std::string& userId);
    Engine::Promise<> ClanAcceptPlayer(const std::string& userId);
    Engine::Promise<> ClanRejectPlayer(const std::string& userId);
    // The player has seen what became of an application or a membership.
    Engine::Promise<> ClanPlayerAcknowledge();
    Engine::Promise<> ClanPromoteOrDemote(ClanRankAction action, const std::string& userId, ClanPlayerRank rank);
    Engine::Promise<> ClanSendMessage(const std::string& text);
    Engine::Promise<> ClanSendCardBrag(CardBaseId base, CardRarity rarity, ChestId chest, std::int32_t chestCounter);
    Engine::Promise<std::vector<ClanMessage>> ClanPollMessages(std::int64_t lastNanostamp);
    Engine::Promise<> ClanRequestResource(const std::string& materialKey, std::int32_t count);
    Engine::Promise<> ClanDonateResource(std::int64_t requestIdentifier, std::int32_t count);
    Engine::Promise<std::vector<ClanResourceRequest>> ClanPollResourceRequests();
    Engine::Promise<std::vector<ClanResourceDonation>> ClanPollResourceDonationsForRequest(std::int64_t identifier);
    struct DonationsOfWeek {
        std::vector<ClanPlayerDonation> donations;
        std::optional<ClanPlayerDonation> own;
    };
    Engine::Promise<DonationsOfWeek> ClanPollResourceDonationsOfWeek();

private:
    using Headers = std::vector<Engine::HttpField>;

    // --- Headers
    Headers DefaultHeaders() const;
    Headers SessionHeaders() const;
    // These sign the body.
    Headers AccountHeaders(const Qarn::UserCredentials& user, std::string_view body = "") const;
    Headers AuthAccessHeader(std::string_view body) const;
    Headers FileAccessHeaders(std::string_view body) const;
    const Qarn::UserCredentials& RequireUser() const;

    // Sends a request, to the path of its type if it has no URL. `read` turns the answer into the result, and may
    // throw.
    template <class Read>
    auto Flow(NetworkRequestType type, Engine::HttpRequest request, Read read) {
        if (request.url.empty()) request.url = GetUri(config_[type]);
        std::string address = request.url;
        return ReadAnswer(type, std::move(address), Receive(std::move(request)), std::move(read));
    }
    // `address` says in the log what was asked.
    template <class Read>
    auto ReadAnswer(NetworkRequestType type, std::string address, const Engine::Promise<Engine::HttpResponse>& answer,
                    Read read) {
        using Result = std::invoke_result_t<Read&, Engine::HttpResponse&>;
        Engine::Promise<Result> result;
        answer
            .Then(this,
                  [this, type, result, read](Engine::HttpResponse response) mutable {
                      if constexpr (std::is_void_v<Result>) {
                          read(response);
                          result.Resolve();
                      } else {
                          result.Resolve(read(response));
                      }
                      NetworkRequestSucceeded(type);
                  })
            .Catch(this, [this, type, address, result](std::exception_ptr error) {
                result.Reject(error);
                ReportFailure(type, address, error);
            });
        return result;
    }
    // The same, and blocks the screen meanwhile.
    template <class Read>
    auto BlockingFlow(NetworkRequestType type, Engine::HttpRequest request, Read read) {
        ShowWaitingScreen(true);
        return Flow(type, std::move(request), std::move(read)).Finally([] { ShowWaitingScreen(false); });
    }
    // Sends a text, with the player's signature.
    template <class Read>
    auto Post(NetworkRequestType type, std::string body, Read read)
        -> Engine::Promise<std::invoke_result_t<Read&, Engine::HttpResponse&>> {
        Engine::HttpRequest request{.method = Engine::HttpMethod::Post, .headers = AuthAccessHeader(body)};
        request.body = std::move(body);
        co_return co_await Flow(type, std::move(request), std::move(read));
    }
    // Sends a request without a body.
    Engine::Promise<Json> Get(NetworkRequestType type);
    static Json ReadJson(Engine::HttpResponse& response);
    static void ReadNothing(Engine::HttpResponse&) {}
    std::string GetUri(const std::string& endpoint) const;
    Engine::Promise<Engine::HttpResponse> Receive(Engine::HttpRequest request);
    static void ShowWaitingScreen(bool show);
    Engine::Promise<Json> GetIdentifiers(NetworkRequestType type);
    Engine::HttpRequest PingRequest() const;
    // Returns a function that reads the answer, and returns the seconds until the next ping.
    std::function<std::int32_t(Engine::HttpResponse&)> PingReader();
    void ReportFailure(NetworkRequestType type, const std::string& address, std::exception_ptr error);

    // Sends a request to the clan server. An empty form is sent as a filler. `read` gets the JSON of a success.
    enum class Screen { Free, Blocked };
    template <class Read>
    auto ClanFlow(NetworkRequestType type, Engine::HttpForm form, Screen screen, Read read)
        -> Engine::Promise<std::invoke_result_t<Read&, const Json&>>;
    Engine::HttpRequest ClanRequest(NetworkRequestType type, std::string body) const;

    void SwitchTo(const Qarn::UserCredentials& account);
    void LeaveAccount();
    void ForgetDeletedAccount();
    bool HasLeft(std::string_view username) const;
    void TellWhoPlays() const;
    void WriteCredentials();
    Engine::Promise<> DeleteNow();
    Engine::Promise<> LoginNow();
    std::unique_ptr<PlayerSaveData> LoadKept(const std::function<std::optional<PendingStore>()>& next);
    std::shared_ptr<const PendingStore> PrepareStore(PlayerSaveData& save);
    Engine::Promise<std::string> LoadText(Headers headers);
    Engine::Promise<> StoreNow(std::shared_ptr<const PendingStore> store, bool isWritten);
    void SendStore();
    // Runs the action after those that were given earlier, so that stores and logins can't overtake each other.
    Engine::Promise<> InTurn(std::function<Engine::Promise<>()> action);
    static Engine::Promise<> RunAfter(Engine::Promise<> previous, std::function<Engine::Promise<>()> action);

    std::string CredentialsFile() const { return playerFolder_ + "credentials.json"; }

    const ApiServerConfig config_;
    const std::string playerFolder_;  // has what belongs to the account on this server
    ApiServerUrlConfig urls_;
    const ServerKeys keys_;
    const std::unique_ptr<IRequestExecutor> executor_;

    std::optional<Qarn::UserCredentials> userCredentials_;
    // The latest first. They are tried if the server doesn't know the current one.
    std::vector<Qarn::UserCredentials> earlierAccounts_;
    // The accounts of each player who has left this device, and those that were deleted.
    std::vector<std::vector<Qarn::UserCredentials>> leftAccounts_;
    bool areCredentialsWritten_ = false;
    std::string userSession_;  // as the server has sent it: a JSON text with its quotes
    // The session in which the current document was loaded. A document from before the login must not be stored:
    // another device may have changed it since.
    std::string documentSession_;
    Engine::Promise<> lastTurn_ = Engine::Promise<>::Resolved();
    // A store that can be sent several times. It only fails when all of its requests have failed.
    struct SentStore {
        Engine::HttpRequest request;
        double sentAt = 0;
        int openRequests = 0;
        Engine::Promise<Engine::HttpResponse> answer = {};  // the first one
    };
    std::shared_ptr<SentStore> sentStore_;        // the last one
    const std::shared_ptr<SaveFiles> saveFiles_;  // worker threads use it, too
};

}  // namespace Qarn
