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
    const Qarn::ClanSummary& ClanSummary() const { return clanSummary_; }
    const std::vector<ClanMessage>& ClanMessages() const { return clanMessages_; }     // the oldest first
    const std::vector<Qarn::ClanPlayer>& ClanPlayers() const { return clanPlayers_; }  // members and applicants
    const std::vector<ClanResourceRequest>& ClanResourceRequests() const { return clanResourceRequests_; }
    // Who has given most this week, and the player's own place. It is null without a gift.
    const std::vector<ClanPlayerDonation>& ClanResourceDonationsOfWeek() const { return donationsOfWeek_; }
    const ClanPlayerDonation* ClanResourceDonationsOfWeekOwn() const { return ownDonation_ ? &*ownDonation_ : nullptr; }
    const Qarn::ClanPlayer* FindPlayer(const std::string& userId) const;
    bool HasJoinedClan() const { return clanPlayer_ && clanPlayer_->state == ClanPlayerState::Member; }

    void SetPingInterval(ClanPingInterval interval);
    // Asks again in the next frame.
    void ForceUpdateOfClanInfo() { summaryUpdateInterval_ = 0; }

    // Gives as much as possible to another member. The player pays when the summary brings the gift, so that both
    // happen once, also after a lost answer.
    Engine::Promise<> Donate(const ClanResourceRequest& request);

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
    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event);
    void SetClan(std::optional<Qarn::Clan> clan);
    void SetClanSummary(const Qarn::ClanSummary& summary);
    void AddMessages(std::vector<ClanMessage> messages);
    void AddResourceRequests(std::vector<ClanResourceRequest> requests);
    void PossiblyFixPlayerAvatarLevelOnClansServer(const Qarn::ClanPlayer& player);
    void TellSave() const;

    void TakeGifts(std::vector<ClanGift> gifts);
    static void PayFor(const ClanGift& gift);
    static void Receive(const ClanGift& gift);
    static void TellOf(const ClanGift& gift);
    void StoreGifts();

    GameManager& game_;
    std::unique_ptr<LoginSpan> login_;
    ClanPingInterval clanPingInterval_ = ClanPingInterval::InLobby;
    float summaryUpdateInterval_ = 0;  // seconds until the next summary
    bool isPaused_ = false, isAsking_ = false;

    std::optional<Qarn::Clan> clan_;
    std::optional<Qarn::ClanPlayer> clanPlayer_;
    Qarn::ClanSummary clanSummary_;
    std::vector<ClanMessage> clanMessages_;
    std::vector<Qarn::ClanPlayer> clanPlayers_;
    std::vector<ClanResourceRequest> clanResourceRequests_;
    std::vector<ClanPlayerDonation> donationsOfWeek_;
    std::optional<ClanPlayerDonation> ownDonation_;

    // Stamps of gifts: up to which the server has stored them in the player's document, and knows it.
    std::int64_t storedGifts_ = 0, confirmedGifts_ = 0;
    bool isStoringGifts_ = false;
    std::int64_t donatingTo_ = 0;  // the request for which a gift is under way
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
