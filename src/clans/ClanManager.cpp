/*
 * Keeps the game's picture of the player's clan up to date and carries out what the player does in
 * it. Tick asks the server for a summary from time to time; SetClanSummary compares its version
 * numbers with those of the lists at hand and fetches the ones that differ. Own actions change the
 * picture at once, and AskForOwnChange then gets the server's view. Gifts are queued, sent one at
 * a time and booked in the save when a summary brings them back. Answers are tied to login_ or
 * known_, which are replaced when the login or the clan changes.
 */
#include "clans/ClanManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "cards/FindMaterial.h"
#include "cards/avatar/AvatarUtils.h"
#include "clans/ClanAnalyticsUtil.h"
#include "clans/ClanConstants.h"
#include "clans/ClanEvents.h"
#include "clans/ClanGifts.h"
#include "config/ClanConfig.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Constants::Clans::NO_LAST_SEEN_MESSAGE;

namespace {

// In seconds. Disabled ends up at 0, which Tick takes as a sign not to ask.
float SecondsOf(ClanPingInterval interval) {
    constexpr float IN_LOBBY_SUMMARY_UPDATE_INTERVAL = 300, IN_CLAN_SUMMARY_UPDATE_INTERVAL = 5,
                    IN_CLAN_QUESTS_SUMMARY_UPDATE_INTERVAL = 30;
    switch (interval) {
        case ClanPingInterval::InLobby:
            return IN_LOBBY_SUMMARY_UPDATE_INTERVAL;
        case ClanPingInterval::InClan:
            return IN_CLAN_SUMMARY_UPDATE_INTERVAL;
        case ClanPingInterval::InClanQuests:
            return IN_CLAN_QUESTS_SUMMARY_UPDATE_INTERVAL;
        default:
            return 0;
    }
}

// DefaultApiServer has reported the error, and the next summary comes by itself.
void Ignore(const std::exception_ptr&) {}

// For events without data. TellOf triggers its event itself, as that one needs arguments.
template <class Event>
void Report() {
    GlobalNotifier::Instance().TriggerAndReport(Event());
}

}  // namespace

ClanManager::ClanManager(GameManager& game)
    : game_(game), login_(std::make_unique<LoginSpan>()), evtSlot_(GlobalNotifier::Instance()) {
    evtSlot_.SubscribeOn(this, &ClanManager::HandleSceneLoaded);
}

void ClanManager::Reset() {
    // Answers still on their way belong to the old object, so they don't reach the state of the
    // next login. That is also why the flags below must be cleared here: the answers that would do
    // it are gone.
    login_ = std::make_unique<LoginSpan>();
    clanPingInterval_ = ClanPingInterval::InLobby;
    summaryUpdateInterval_ = 0;
    isAsking_ = isOutdated_ = isStoringGifts_ = false;
    clan_.reset();
    clanPlayer_.reset();
    known_ = std::make_unique<Knowledge>();
    storedGifts_ = confirmedGifts_ = 0;
    gift_ = Gift::None;
    givingTo_.clear();
}

const ClanPlayer* ClanManager::FindPlayer(const std::string& userId) const {
    const auto found = std::ranges::find(ClanPlayers(), userId, &Qarn::ClanPlayer::userId);
    // Points into the list itself, so it mustn't be kept: the next list of players or a change of
    // clan replaces what it points to.
    return found == ClanPlayers().end() ? nullptr : &*found;
}

// --- Asking

void ClanManager::HandleSceneLoaded(const GameStateSceneLoadedEvent& event) {
    if (event.SceneName() == "Battle") {
        // A battle isn't disturbed by summaries. Afterwards, an interval that a screen has chosen
        // in the meantime is left as it is.
        SetPingInterval(ClanPingInterval::Disabled);
    } else if (clanPingInterval_ == ClanPingInterval::Disabled) {
        SetPingInterval(ClanPingInterval::InLobby);
    }
}

void ClanManager::SetPingInterval(ClanPingInterval interval) {
    clanPingInterval_ = interval;
    // Shortens a wait but doesn't lengthen it: with 200 seconds left, entering the clan cuts them
    // to 5. Disabled cuts them to 0, so the first Tick after a battle can ask at once.
    summaryUpdateInterval_ = std::min(summaryUpdateInterval_, SecondsOf(interval));
    // The list tells who was seen last, which changes all the time and has no version.
    if (interval == ClanPingInterval::InClan) known_->fetchedPlayers.version = 0;
}

void ClanManager::AskForOwnChange() {
    // A summary that is under way may have been written before the change and would undo it on the
    // screen. The flag makes Tick drop that answer. If none is under way it must stay false, or
    // the next good answer would be lost.
    isOutdated_ = isAsking_;
    ForceUpdateOfClanInfo();
}

void ClanManager::OnAppPause(bool paused) {
    isPaused_ = paused;
    if (!paused) ForceUpdateOfClanInfo();
}

static void CorrectSave(const ClanPlayer& player) {
    ClanSaveData& save = PlayerSave().GetClanSaveData();
    save.CorrectTimes();
    // The player has asked for materials, but the answer may have been lost.
    if (player.lastResourceRequestNanostamp == 0) return;
    // The server counts in nanoseconds and the save in seconds.
    const std::int64_t next =
        player.lastResourceRequestNanostamp / 1'000'000'000 + ClanConfig::ClanMaterialRequestWaitingPeriod;
    // Moves the time only forwards, so a later one that the save already has stays.
    if (next > save.TimestampNextResourceRequestAvailableAt()) save.SetTimestampNextResourceRequestAvailableAt(next);
}

void ClanManager::Tick(float seconds) {
    // One summary at a time. The countdown stands still while one is under way, so with an
    // interval of 5 and an answer after 2 seconds, the questions are about 7 seconds apart.
    if (isPaused_ || isAsking_ || !AccountManager::CanChangePlayerSave()) return;
    summaryUpdateInterval_ -= seconds;
    const float interval = SecondsOf(clanPingInterval_);
    if (summaryUpdateInterval_ > 0 || interval <= 0) return;
    summaryUpdateInterval_ = interval;
    isAsking_ = true;
    // Tells the server up to which gift the stored document is complete, until an answer confirms
    // it. If gifts up to 500 are stored and 0 is confirmed, this sends 500; after the answer both
    // are 500, and it sends 0.
    const std::int64_t newlyStored = storedGifts_ > confirmedGifts_ ? storedGifts_ : 0;
    game_.ApiServer()
        ->ClanSummary(SavedCards().GetDeckScore(), newlyStored)
        .Then(login_.get(),
              [this, newlyStored](DefaultApiServer::Membership answer) {
                  isAsking_ = false;
                  // Done even if the rest of the answer is dropped, as the server has received the
                  // number anyway. After an error it isn't, so the next summary sends it again.
                  confirmedGifts_ = std::max(confirmedGifts_, newlyStored);
                  // The exchange comes first so that the flag is cleared in either case. The save
                  // is asked about again because that may have changed while the answer was on its
                  // way.
                  if (std::exchange(isOutdated_, false) || !AccountManager::CanChangePlayerSave()) return;
                  CorrectSave(answer.player);
                  SetClanPlayer(std::move(answer.player));
                  SetClanSummary(answer.summary.value_or(Qarn::ClanSummary()));
                  TakeGifts(std::move(answer.gifts));
                  // The gifts of this answer are booked by now, so the next gift is worked out
                  // from the current quota and materials.
                  if (gift_ == Gift::Answered) SendNextGift();
              })
        .Catch(login_.get(), [this](std::exception_ptr) { isAsking_ = isOutdated_ = false; })
        .Catch(&Ignore);
}

// --- What is new

void ClanManager::SetClanPlayer(Qarn::ClanPlayer player) {
    PossiblyFixPlayerAvatarLevelOnClansServer(player);
    // Must be found out before the old player is overwritten. The first one counts as news too.
    const bool isNews = !clanPlayer_ || clanPlayer_->state != player.state;
    clanPlayer_ = std::move(player);
    TellSave();
    ClanPlayerUpdated();
    if (isNews) Report<ClanCountChangedEvent>();  // the badge tells that a clan has turned the player down
}

void ClanManager::PossiblyFixPlayerAvatarLevelOnClansServer(const Qarn::ClanPlayer& player) {
    if (player.state == ClanPlayerState::Undefined || !AccountManager::CanChangePlayerSave()) return;
    const AvatarSaveData& avatar = PlayerSave().GetAvatarSaveData();
    std::string equipment = AvatarUtils::GetAvatarSetupString(avatar.GetAvatarSetup());
    // Without this, each summary would cause another request.
    if (avatar.GetAvatarLevel() == player.avatarLevel && equipment == player.avatarEquipment) return;
    // The answer isn't used, since the next summary brings the player again.
    game_.ApiServer()
        ->ClanPlayerUpdate(
            {.name = {}, .avatarLevel = avatar.GetAvatarLevel(), .avatarEquipment = std::move(equipment)})
        .Then([](const Qarn::ClanPlayer&) {})
        .Catch(&Ignore);
}

void ClanManager::TellSave() const {
    if (!AccountManager::CanChangePlayerSave()) return;
    // An empty identifier stands for no clan.
    PlayerSave().GetClanSaveData().CbClanUpdated(clan_ ? clan_->identifier : "");
}

// Changes to another clan or to none. What was known of the old one goes before anybody is told,
// so listeners don't find its messages or players under the new clan.
void ClanManager::SetClan(std::optional<Qarn::Clan> clan) {
    clan_ = std::move(clan);
    known_ = std::make_unique<Knowledge>();
    TellSave();
    Report<ClanQuestCountChangedEvent>();
    Report<ClanCountChangedEvent>();
    ClanSummaryUpdated();
    ClanUpdated();
    ClanMessagesUpdated();
    ClanPlayersUpdated();
    ClanResourceRequestsUpdated();
    ClanDonationsOfWeekUpdated();
}

void ClanManager::FancyUpdateClan(std::optional<Qarn::Clan> clan) {
    // Nothing has changed, so listeners aren't bothered. This is the usual case for a player
    // without a clan.
    if (!clan_ && !clan) return;
    // Another clan, or none any more, needs the full change. If the identifier is the same, just
    // the settings are new, and the lists and their versions are kept.
    if (clan_ && (!clan || clan->identifier != clan_->identifier)) return SetClan(std::move(clan));
    clan_ = std::move(clan);
    TellSave();
    ClanUpdated();
}

// Gets a list if the summary shows a version other than the known one. A list at version 7 is
// fetched when the summary says 8, and then left alone until the number changes again.
template <class Send, class Take>
void ClanManager::Fetch(Fetched& list, std::int64_t version, Send send, Take take) {
    // A version of 0 means that there is nothing to fetch. The exchange must come last: it marks
    // the list as under way, which may happen only if a request really goes out.
    if (version == 0 || version == list.version || std::exchange(list.isUnderWay, true)) return;
    send(*game_.ApiServer())
        .Then(known_.get(),
              [&list, version, take](auto answer) {
                  // The version isn't noted either, so the next summary fetches the list again.
                  if (list.isOutdated) return;
                  // Noted before take, which for the settings can lead to SetClan. That replaces
                  // known_ and this list with it, so the list mustn't be touched afterwards.
                  list.version = version;
                  take(std::move(answer));
              })
        .Catch(&Ignore)
        .Finally(known_.get(), [&list] { list.isUnderWay = list.isOutdated = false; });
}

void ClanManager::SetClanSummary(const Qarn::ClanSummary& summary) {
    known_->summary = summary;
    Report<ClanQuestCountChangedEvent>();
    ClanSummaryUpdated();
    // The player has no clan, so there are no lists to ask for.
    if (summary.settingsVersion == 0) return FancyUpdateClan({});

    Fetch(
        known_->fetchedSettings, summary.settingsVersion,
        [](DefaultApiServer& server) { return server.ClanPollSettings(); },
        [this](Qarn::Clan clan) { FancyUpdateClan(std::move(clan)); });
    Fetch(
        known_->fetchedPlayers, summary.playerListVersion,
        [](DefaultApiServer& server) { return server.ClanPollPlayers(); },
        [this](DefaultApiServer::PlayerList list) {
            known_->players = std::move(list.players);
            ClanPlayersUpdated();
            Report<ClanCountChangedEvent>();  // the leader's badge counts applicants
        });
    // The number of messages serves as the version, since a new message changes it.
    Fetch(
        known_->fetchedMessages, summary.messageCount,
        [](DefaultApiServer& server) { return server.ClanPollMessages(0); },
        [this](std::vector<ClanMessage> messages) {
            // Oldest first; ShowWritten relies on the newest being at the end. Messages of the
            // same time keep the server's order.
            std::ranges::stable_sort(messages, {}, &ClanMessage::nanostamp);
            known_->messages = std::move(messages);
            ClanMessagesUpdated();
            Report<ClanCountChangedEvent>();
        });
    Fetch(
        known_->fetchedRequests, summary.resourceRequestsVersion,
        [](DefaultApiServer& server) { return server.ClanPollResourceRequests(); },
        [this](std::vector<ClanResourceRequest> requests) {
            std::ranges::stable_sort(requests, {}, &ClanResourceRequest::nanostamp);
            known_->requests = std::move(requests);
            ClanResourceRequestsUpdated();
        });
    // Both only go up, so the sum changes with each of them.
    Fetch(
        known_->fetchedDonations, summary.playerListVersion + summary.resourceRequestsVersion,
        [](DefaultApiServer& server) { return server.ClanPollResourceDonationsOfWeek(); },
        [this](DefaultApiServer::DonationsOfWeek week) {
            known_->donationsOfWeek = std::move(week.donations);
            known_->ownDonation = std::move(week.own);
            ClanDonationsOfWeekUpdated();
        });
}

// --- After the player's own requests

// The first clan of a player is reported once. From then on, the save marks what the player has seen.
static void BeginClan() {
    if (!AccountManager::CanChangePlayerSave()) return;
    ClanSaveData& save = PlayerSave().GetClanSaveData();
    // 0 stands for a player who hasn't been in a clan. The next line overwrites it, so a second
    // clan isn't reported as the first.
    if (save.TimestampLastSeenMessage() == 0) ClanAnalyticsUtil::HandleFirstClanJoined();
    save.SetTimestampLastSeenMessage(NO_LAST_SEEN_MESSAGE);
}

// Shows the new clan at once, with the player as its owner, and doesn't wait for a summary.
void ClanManager::HandleCreated(const Qarn::Clan& clan) {
    // The player may not be known yet, if no summary has come so far.
    Qarn::ClanPlayer player = clanPlayer_.value_or(Qarn::ClanPlayer());
    player.clanIdentifier = clan.identifier;
    player.rank = ClanPlayerRank::Owner;
    player.state = ClanPlayerState::Member;
    BeginClan();
    SetClan(clan);
    SetClanPlayer(std::move(player));
    AskForOwnChange();
}

void ClanManager::HandleJoined(const Qarn::Clan& clan) {
    // A closed clan takes an application first, so the player isn't shown as being in it.
    if (clan.joinPolicy != ClanJoinPolicy::Closed) {
        BeginClan();
        SetClan(clan);
    } else if (AccountManager::CanChangePlayerSave()) {
        // What an earlier clan has said doesn't matter here.
        ClanSaveData& save = PlayerSave().GetClanSaveData();
        // A 0 stays, because applying isn't yet having a first clan.
        if (save.TimestampLastSeenMessage() != 0) save.SetTimestampLastSeenMessage(NO_LAST_SEEN_MESSAGE);
    }
    AskForOwnChange();
}

// Takes the player out at once. The fields of the membership are emptied, and the rest of the
// player, such as the name, is kept.
void ClanManager::HandleLeft() {
    SetClan({});
    Qarn::ClanPlayer player = clanPlayer_.value_or(Qarn::ClanPlayer());
    player.clanIdentifier.clear();
    player.rank = ClanPlayerRank::Undefined;
    player.state = ClanPlayerState::Dissociated;
    SetClanPlayer(std::move(player));
    AskForOwnChange();
}

// --- Chat

bool ClanManager::HasWritten(const std::string& text, std::int64_t after) const {
    // Compares sender, text and time, because a message shown by ShowWritten has no number from
    // the server. The time lets a player write the same text twice.
    return clanPlayer_ && std::ranges::any_of(ClanMessages(), [&](const ClanMessage& message) {
               return message.nanostamp > after && message.senderUserId == clanPlayer_->userId && message.text == text;
           });
}

void ClanManager::ShowWritten(const std::string& text, std::int64_t after) {
    if (!clanPlayer_ || HasWritten(text, after)) return;  // on a slow network, the list can be faster than the answer
    std::vector<ClanMessage>& messages = known_->messages;
    ClanMessage message;
    message.type = ClanMessageTypeText::Text;
    message.text = text;
    message.senderUserId = clanPlayer_->userId;
    message.senderName = clanPlayer_->name;
    message.senderRank = clanPlayer_->rank;
    message.nanostamp = Now().UnixSeconds() * 1'000'000'000;
    // The list must stay in order even if this device's clock is behind the server's. If the last
    // message has 900 and the clock says 850, this one gets 901.
    if (!messages.empty()) message.nanostamp = std::max(message.nanostamp, messages.back().nanostamp + 1);
    messages.push_back(std::move(message));
    // A list under way may lack this message and would make it disappear. If none is under way,
    // the flag stays false, as it would cost the next list instead.
    known_->fetchedMessages.isOutdated = known_->fetchedMessages.isUnderWay;
    ClanMessagesUpdated();
}

// --- Gifts

void ClanManager::Donate(const ClanResourceRequest& request) {
    // A second tap while the gift is waiting or under way changes nothing.
    if (IsGiving(request)) return;
    givingTo_.push_back(request.identifier);
    // If another gift is under way, this one waits until SendNextGift gets to it.
    if (gift_ == Gift::None) SendGift();
    ClanResourceRequestsUpdated();
}

bool ClanManager::IsGiving(const ClanResourceRequest& request) const {
    return std::ranges::count(givingTo_, request.identifier) > 0;
}

void ClanManager::SendGift() {
    // Passes over requests that are gone or can't be given to any more. The one that is sent stays
    // at the front, so IsGiving remains true for it until SendNextGift removes it.
    for (; !givingTo_.empty(); givingTo_.erase(givingTo_.begin())) {
        const std::int64_t id = givingTo_.front();
        const auto request = std::ranges::find(known_->requests, id, &ClanResourceRequest::identifier);
        if (request == known_->requests.end()) continue;
        // Worked out now and not when the player tapped, as gifts before it may have used up quota
        // or material.
        const std::int32_t count = GetDonateCount(*request, FindMaterial(request->materialKey)).count;
        if (count <= 0) continue;
        gift_ = Gift::Sent;
        game_.ApiServer()->ClanDonateResource(id, count).Catch(&Ignore).Finally(login_.get(), [this] {
            // Also after an error: the server may have accepted the gift.
            gift_ = Gift::Answered;
            AskForOwnChange();
        });
        return;
    }
}

void ClanManager::SendNextGift() {
    // SendGift sets this again if there is another gift to send; otherwise Donate can start anew.
    gift_ = Gift::None;
    // The front is still the gift that was answered, as Donate adds at the end.
    givingTo_.erase(givingTo_.begin());
    SendGift();
    ClanResourceRequestsUpdated();
}

// The server can send the same gift again until it knows that it is stored. The time of the latest
// handled gift in the save keeps it from being booked twice.
void ClanManager::TakeGifts(std::vector<ClanGift> gifts) {
    ClanSaveData& save = PlayerSave().GetClanSaveData();
    // The mark moves up gift by gift, so they must come in order: after 30, a gift with 20 would
    // set it back.
    std::ranges::sort(gifts, {}, &ClanGift::nanostamp);
    const std::int64_t handled = save.LatestGiftReceivedHandled();
    std::erase_if(gifts, [=](const ClanGift& gift) { return gift.nanostamp <= handled; });
    if (!gifts.empty()) {
        const GlobalNotifier::Hold hold;
        for (const ClanGift& gift : gifts) {
            // Changed along with the booking, in the same save, so that the two belong together.
            save.SetLatestGiftReceivedHandled(gift.nanostamp);
            PayOrReceive(gift);
        }
    }
    // After the booking, so that listeners find all gifts in the save. Those that the player has
    // given aren't announced.
    for (const ClanGift& gift : gifts) {
        if (!gift.isGiven) TellOf(gift);
    }
    if (!gifts.empty()) ClanResourceRequestsUpdated();
    // Also without new gifts, because an earlier attempt may have failed.
    StoreGifts();
}

// Fills in just what the gift tells; the other fields of the request keep their defaults.
void ClanManager::TellOf(const ClanGift& gift) {
    ClanResourceRequest request;
    request.identifier = gift.request;
    request.materialKey = gift.materialKey;
    ClanResourceDonation donation;
    donation.playerUserId = gift.playerUserId;
    donation.playerName = gift.playerName;
    donation.count = gift.count;
    donation.nanostamp = gift.nanostamp;
    GlobalNotifier::Instance().TriggerAndReport(ClanResourceDonationsEvent(&request, {&donation}));
}

// The server only forgets gifts when the document that has them is there.
void ClanManager::StoreGifts() {
    const std::int64_t handled = PlayerSave().GetClanSaveData().LatestGiftReceivedHandled();
    // Nothing to do if the latest gift is already stored. The exchange comes last, so the flag is
    // set only when storing really begins.
    if (handled <= std::max(storedGifts_, confirmedGifts_) || std::exchange(isStoringGifts_, true)) return;
    // The time was read before storing. Gifts that arrive meanwhile have a later one and wait for
    // the next round. The next summary passes it on to the server.
    game_.AccountManager()
        ->StoreAllChanges()
        .Then(login_.get(), [this, handled] { storedGifts_ = handled; })
        .Catch(&Ignore)
        .Finally(login_.get(), [this] { isStoringGifts_ = false; });
}

}  // namespace Qarn
