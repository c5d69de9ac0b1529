#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "clans/ClanRecords.h"
#include "engine/async/Promise.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class GameManager;

// How often the clan server is asked what is new: each screen needs its own rhythm.
ENGINE_ENUM(ClanPingInterval, std::int32_t, Disabled, InLobby, InClan, InClanQuests)

// What the game knows about the player's clan. It asks the clan server for a summary again and again, and then for what
// has changed. Requests that change something are sent with DefaultApiServer, whose answers change this, too.
class ClanManager final : public Engine::WeakTarget {
public:
    explicit ClanManager(GameManager& game);

    // Raised after something has changed. Who listens reads it here.
    Engine::Event<> ClanPlayerUpdated, ClanUpdated, ClanSummaryUpdated, ClanMessagesUpdated, ClanPlayersUpdated,
        ClanResourceRequestsUpdated, ClanDonationsOfWeekUpdated;

    // The player's own record. Null before the first answer.
    const Qarn::ClanPlayer* ClanPlayer() const { return clanPlayer_ ? &*clanPlayer_ : nullptr; }
    const Qarn::Clan* Clan() const { return clan_ ? &*clan_ : nullptr; }  // null without a clan
    const Qarn::ClanSummary& ClanSummary() const { return known_->summary; }
    const std::vector<ClanMessage>& ClanMessages() const { return known_->messages; }  // the oldest first
    bool HasLoadedMessages() const { return known_->fetchedMessages.version != 0; }
    const std::vector<Qarn::ClanPlayer>& ClanPlayers() const { return known_->players; }  // members and applicants
    const std::vector<ClanResourceRequest>& ClanResourceRequests() const { return known_->requests; }
    // Who has given most this week, and the player's own place. It is null without a gift.
    const std::vector<ClanPlayerDonation>& ClanResourceDonationsOfWeek() const { return known_->donationsOfWeek; }
    const ClanPlayerDonation* ClanResourceDonationsOfWeekOwn() const {
        return known_->ownDonation ? &*known_->ownDonation : nullptr;
    }
    bool HasLoadedDonationsOfWeek() const { return known_->fetchedDonations.version != 0; }
    const Qarn::ClanPlayer* FindPlayer(const std::string& userId) const;
    bool HasJoinedClan() const { return clanPlayer_ && clanPlayer_->state == ClanPlayerState::Member; }

    void SetPingInterval(ClanPingInterval interval);
    // Asks again in the next frame.
    void ForceUpdateOfClanInfo() { summaryUpdateInterval_ = 0; }
    // The same after the player has changed something. An answer that is still under way doesn't know of it.
    void AskForOwnChange();

    // Whether the chat has this line of the player, after the message with this time stamp.
    bool HasWritten(const std::string& text, std::int64_t after) const;
    // The server has the line. Shows it before the next list arrives.
    void ShowWritten(const std::string& text, std::int64_t after);

    // Gives as much as possible to another member. The player pays when the summary brings the gift, so that both
    // happen once, also after a lost answer.
    void Donate(const ClanResourceRequest& request);
    // Whether the player has given here, and hasn't paid yet.
    bool IsGiving(const ClanResourceRequest& request) const;

    // --- Called by DefaultApiServer, with what the server has answered
    void SetClanPlayer(Qarn::ClanPlayer player);
    // The settings have changed, or the clan. None if the player has left it.
    void FancyUpdateClan(std::optional<Qarn::Clan> clan);
    void HandleCreated(const Qarn::Clan& clan);
    void HandleJoined(const Qarn::Clan& clan);
    void HandleLeft();
    // Ends with the next login. Answers that come later belong to another player.
    struct LoginSpan final : Engine::WeakTarget {};
    LoginSpan& Login() const { return *login_; }

    // --- Called by GameManager and AccountManager
    void Tick(float seconds);
    void OnAppPause(bool paused);
    // Forgets everything before a login.
    void Reset();

private:
    // A list that was fetched from the server.
    struct Fetched {
        std::int64_t version = 0;
        bool isUnderWay = false;
        bool isOutdated = false;  // the list under way may lack what the player has written since
    };
    // What is known of the clan. Answers about an earlier clan are dropped.
    struct Knowledge final : Engine::WeakTarget {
        Qarn::ClanSummary summary;
        std::vector<ClanMessage> messages;
        std::vector<Qarn::ClanPlayer> players;
        std::vector<ClanResourceRequest> requests;
        std::vector<ClanPlayerDonation> donationsOfWeek;
        std::optional<ClanPlayerDonation> ownDonation;
        Fetched fetchedSettings, fetchedPlayers, fetchedMessages, fetchedRequests, fetchedDonations;
    };
    // Fetches a list that has a new version. If that fails, the next summary tries again.
    template <class Send, class Take>
    void Fetch(Fetched& list, std::int64_t version, Send send, Take take);

    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event);
    void SetClan(std::optional<Qarn::Clan> clan);
    void SetClanSummary(const Qarn::ClanSummary& summary);
    void PossiblyFixPlayerAvatarLevelOnClansServer(const Qarn::ClanPlayer& player);
    void TellSave() const;

    void TakeGifts(std::vector<ClanGift> gifts);
    static void TellOf(const ClanGift& gift);
    void SendGift();
    void SendNextGift();
    void StoreGifts();

    GameManager& game_;
    std::unique_ptr<LoginSpan> login_;
    ClanPingInterval clanPingInterval_ = ClanPingInterval::InLobby;
    float summaryUpdateInterval_ = 0;  // seconds until the next summary
    bool isPaused_ = false, isAsking_ = false;
    bool isOutdated_ = false;  // the answer that is under way

    std::optional<Qarn::Clan> clan_;
    std::optional<Qarn::ClanPlayer> clanPlayer_;
    std::unique_ptr<Knowledge> known_ = std::make_unique<Knowledge>();

    // Stamps of gifts: up to which the server has stored them in the player's document, and knows it.
    std::int64_t storedGifts_ = 0, confirmedGifts_ = 0;
    bool isStoringGifts_ = false;
    // The next gift waits until the last is paid. Otherwise, the player could give the same materials twice.
    enum class Gift { None, Sent, Answered } gift_ = Gift::None;
    std::vector<std::int64_t> givingTo_;  // requests: the one with this gift, and those that wait
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
