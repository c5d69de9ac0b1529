/*
 * Keeps the player on the right clan quest board and carries the results of battles to the server.
 * A poll compares the address in the save with the one in the clan's summary, picks one of them,
 * and asks the server for that board if its address or version differs from what is held. Answers
 * arrive later, so they are checked against the clan and the address that are wanted by then.
 * Battle results go the other way: they are stored in the save first, and a single routine sends
 * them from the front of that queue and removes them once they are answered.
 */
#include "clans/ClanQuestsManager.h"

#include <algorithm>
#include <utility>

#include "cards/avatar/AvatarUtils.h"
#include "clans/ClanConstants.h"
#include "clans/ClanEvents.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsRewards.h"
#include "config/LibConstantsData.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/base/Chance.h"
#include "engine/base/Hash.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Promise;

namespace {

constexpr std::int64_t NanosecondsPerSecond = 1'000'000'000;

ClanQuestSaveData& Save() { return PlayerSave().GetClanSaveData().GetClanQuestSaveData(); }
std::int64_t CurrentNanostamp() { return ClanQuestsManager::GetClanNanostampFrom(Now()); }
std::string Avatar() { return AvatarUtils::GetAvatarSetupString(PlayerSave().GetAvatarSaveData().GetAvatarSetup()); }

// DefaultApiServer has reported the error, and the next summary tries again.
void Ignore(const std::exception_ptr&) {}

}  // namespace

ClanQuestsManager::~ClanQuestsManager() {
    // The routine works on members of this object, so it must not outlive it.
    if (sending_) sending_->Stop();
}

Promise<> ClanQuestsManager::Init() {
    return ZothgridFileLoader::ParseFromResourcesAsync(ClanQuestsSetupData::FILE_PATH, setupData_).Then([](bool) {});
}

// Keeps clan_, the unsent progress and the waiting promises. Clearing wanted_ makes an answer that
// is still on its way fail the address check in PollClanQuestsApi, so it can't bring the old board
// back.
void ClanQuestsManager::Reset() {
    activeHeader_.reset();
    wanted_ = {};
    SetCurrentClanQuests(nullptr);
}

// --- Which board it is

ClanQuestsAddress ClanQuestsManager::GetSaveDataClanQuestsAddress() {
    return {Save().ActiveConfiguration(), Save().ActiveSeason(), Save().ParticipantStage()};
}

bool ClanQuestsManager::HasMovedOn(const ClanQuestsAddress& saved, const ClanQuestsAddress& active) {
    // A saved stage of 0 means that nothing ties the player to a board within the season. With
    // season 3 and stage 4 saved, an active stage 5 of season 3 gives true. With stage 0 saved it
    // gives false, but an active season 4 gives true in both cases.
    return saved.season >= 1 && (saved.season != active.season || (saved.stage >= 1 && saved.stage != active.stage));
}

bool ClanQuestsManager::IsPlayerInWaitingPeriod() const {
    const ClanPlayer* me = game_.ClanManager()->ClanPlayer();
    return me && CurrentNanostamp() < me->canJoinQuestsNanostamp;
}

void ClanQuestsManager::TryPollClanQuests() {
    const ClanManager& clans = *game_.ClanManager();
    if (!clans.ClanPlayer() || !AccountManager::CanChangePlayerSave()) return;
    const std::string clan = clans.HasJoinedClan() ? clans.ClanPlayer()->clanIdentifier : "";
    if (clan_ != clan) {
        // Must come before Reset, which drops the board that the rewards are read from.
        if (currentClanQuests_) ClanQuestsRewards::SendToInbox(*currentClanQuests_);
        clan_ = clan;
        Reset();
    }
    // Comes before the branches below, so that progress for an earlier clan is also sent for a
    // player who has none now.
    StartSending();
    if (clan.empty()) return SetClanQuestsSetupAsHeader();
    if (clans.ClanSummary().settingsVersion != 0) PollClanQuests(clans.ClanSummary());
}

void ClanQuestsManager::PollClanQuests(const ClanSummary& summary) {
    // When the clan goes on, the last board may lack what others have done for it since, and so rewards of the player.
    const bool hasGoneOn = activeHeader_ && activeHeader_->address != summary.clanQuestsHeader.address;
    // Without a current board, PollClanQuestsApi can't return early, so the board is fetched again
    // even if its address and version look unchanged.
    if (hasGoneOn) SetCurrentClanQuests(nullptr);
    SetActiveHeader(summary.clanQuestsHeader);
    const ClanQuestsAddress saved = GetSaveDataClanQuestsAddress(), active = activeHeader_->address;
    // The saved address wins here: the player sees their old board until a transition changes the
    // save.
    if (HasMovedOn(saved, active)) return PollClanQuestsApi(saved, summary.clanQuestsVersion);
    if (!setupData_.IsAddressSupported(active)) return SetCurrentClanQuests(nullptr);
    // From here on, the save is either empty or in the active season, so a season of 0 is the one
    // case that needs activating.
    if (saved.season == 0) ActivateSeason(active);
    PollClanQuestsApi(active, summary.clanQuestsVersion);
}

// The server may know that the player has joined while the save doesn't: the answer got lost, or the game was killed.
// Without the stage in the save, its rewards would be lost as soon as the clan goes on.
static void RejoinStage(const Qarn::ClanQuests& quests) {
    const ClanQuestsAddress saved = ClanQuestsManager::GetSaveDataClanQuestsAddress();
    // The season has to match, or the stage would be recorded under another season. The stage has
    // to be 0 because JoinStage also clears the shift, the refreshes and the arena mask of a stage
    // that is already being played.
    const bool hasNoStage = saved.stage == 0 && saved.season == quests.address.season;
    if (hasNoStage && quests.GetSelf() && AccountManager::CanChangePlayerSave()) {
        ClanQuestsManager::JoinStage(quests.address.stage);
    }
}

void ClanQuestsManager::PollClanQuestsApi(const ClanQuestsAddress& address, std::int64_t version) {
    // Set before the early return, so that a late answer to an older request for another board is
    // dropped even when nothing new is fetched.
    wanted_ = address;
    // version_ changes only when an answer is accepted. After a failed request the old value
    // stays, and the next poll asks again.
    if (currentClanQuests_ && currentClanQuests_->address == address && version_ == version) return;
    const auto setup = setupData_.GetBoardByAddress(address);
    if (!setup) return SetCurrentClanQuests(nullptr);
    game_.ApiServer()
        ->ClanQuests(address, *setup)
        .Then(&game_.ClanManager()->Login(),
              [this, version](std::shared_ptr<const Qarn::ClanQuests> quests) {
                  if (quests->address != wanted_ || quests->clan != clan_) return;  // the player has gone on meanwhile
                  version_ = version;
                  // Done before the board is published, so that listeners of
                  // ClanQuestsForceUpdateBoard already find the stage in the save.
                  RejoinStage(*quests);
                  SetCurrentClanQuests(std::move(quests));
              })
        .Catch(&Ignore);
}

void ClanQuestsManager::SetCurrentClanQuests(std::shared_ptr<const Qarn::ClanQuests> quests) {
    currentClanQuests_ = std::move(quests);
    // Raised on each call, also when null replaces null.
    ClanQuestsForceUpdateBoard();
}

// Players without a clan see which season there is.
void ClanQuestsManager::SetClanQuestsSetupAsHeader() {
    // A known season is good until its end, so the server isn't asked for it again. The last board
    // is still looked at, since an earlier attempt may have failed or waited for unsent progress.
    if (activeHeader_ && CurrentNanostamp() < activeHeader_->seasonSchedule.end) return LeaveLastBoard();
    game_.ApiServer()
        ->ClanQuestsGetSetup()
        .Then(&game_.ClanManager()->Login(),
              [this](const ClanQuestsHeader& header) {
                  // The player may have joined a clan while the request was running, and then the
                  // header comes from the clan's summary.
                  if (!clan_.empty()) return;
                  SetActiveHeader(header);
                  LeaveLastBoard();
              })
        .Catch(&Ignore);
}

// The player may have been removed from the clan while the game was closed, or have fought a last battle for it.
void ClanQuestsManager::LeaveLastBoard() {
    const ClanQuestsAddress saved = GetSaveDataClanQuestsAddress();
    const auto setup = setupData_.GetBoardByAddress(saved);
    // Unsent battles can still complete tasks, so the board is fetched after the queue has
    // emptied. A stage of 0 means that there is no board to leave.
    if (saved.stage < 1 || !setup || !Save().UnsentProgress().empty()) return;
    game_.ApiServer()
        ->ClanQuests(saved, *setup)
        .Then(&game_.ClanManager()->Login(),
              [this](const std::shared_ptr<const Qarn::ClanQuests>& quests) {
                  // The save may have gone to another board since the request, and its stage must
                  // not be cleared for this one.
                  const bool isStillThere = GetSaveDataClanQuestsAddress() == quests->address;
                  if (!clan_.empty() || !isStillThere || !AccountManager::CanChangePlayerSave()) return;
                  const GlobalNotifier::Hold hold;
                  ClanQuestsRewards::SendToInbox(*quests);
                  // Ends the matter: the next call finds stage 0 and returns before asking the
                  // server.
                  Save().SetParticipantStage(0);
              })
        .Catch(&Ignore);
}

void ClanQuestsManager::SetActiveHeader(const ClanQuestsHeader& header) {
    // Addresses are compared by season and stage. A new schedule or a changed completed flag for
    // the same board is stored without raising the event.
    const bool isNew = !activeHeader_ || activeHeader_->address != header.address;
    activeHeader_ = header;
    if (isNew) ActiveHeaderChanged();
}

// --- The player's way

// What the player has claimed and bought is only forgotten for a later season. Otherwise they could get it again.
void ClanQuestsManager::ActivateSeason(const ClanQuestsAddress& address) {
    ClanQuestSaveData& save = Save();
    // Going from season 4 to 5 forgets the claims and purchases, while setting season 4 again, or
    // an earlier one, keeps them.
    if (address.season > save.ActiveSeason()) {
        save.ResetRewardStages();
        save.ResetExchangeItems();
    }
    save.SetActiveConfiguration(address.configuration);
    save.SetActiveSeason(address.season);
    save.SetParticipantStage(0);
}

void ClanQuestsManager::JoinStage(std::int64_t stage) {
    ClanQuestSaveData& save = Save();
    save.SetParticipantStage(stage);
    save.SetShift(0);
    save.SetRefreshes(0);
    save.SetArenaMask(0);
}

void ClanQuestsManager::TransitionToNewStage() {
    if (!AccountManager::CanChangePlayerSave()) return;
    // Logged before the stage is cleared, because the entry reads it from the save.
    PlayerLogEntries::Add(
        {.command = "ClanQuestTransitionToStage", .amount = static_cast<std::int32_t>(Save().ParticipantStage())});
    // With stage 0, HasMovedOn is false within the same season, so the poll below goes to the
    // clan's board instead of the saved one.
    Save().SetParticipantStage(0);
    GlobalNotifier::Instance().TriggerAndReport(ClanQuestShopCountChangedEvent());
    TryPollClanQuests();
}

void ClanQuestsManager::TransitionToNewSeasonYes(const ClanQuestsAddress& address) {
    if (!AccountManager::CanChangePlayerSave() || !address.IsValidSeason()) return;
    // Also keeps a repeated call from converting credits that were earned in the new season.
    if (address.season == Save().ActiveSeason()) return;
    {
        const GlobalNotifier::Hold hold;
        PlayerSaveData& save = PlayerSave();
        PlayerLogEntries::Add(
            {.command = "ClanQuestTransitionToNewSeason", .amount = static_cast<std::int32_t>(address.season)});
        // Read once, so that the gold added and the credits taken away are based on the same
        // amount.
        const std::int32_t credits = save.GetCurrency(CurrencyType::ClanQuestsCredits);
        constexpr const char* LogContext = "ConvertClanCreditsToGold";
        save.AddCurrency(CurrencyType::Gold, ConvertClanQuestsCreditToGold(credits), LogContext);
        save.SubtractCurrency(CurrencyType::ClanQuestsCredits, credits, LogContext);
        ActivateSeason(address);
        GlobalNotifier::Instance().TriggerAndReport(ClanQuestShopCountChangedEvent());
    }
    TryPollClanQuests();
}

std::int32_t ClanQuestsManager::ConvertClanQuestsCreditToGold(std::int32_t credits) {
    // If GoldPerCredit is 5, 12 credits become 60 gold.
    return credits * Configuration().ConstantsData().LibClansData().GoldPerCredit();
}

// --- Progress

Promise<ClanResult> ClanQuestsManager::ParticipateInClanQuests() {
    const ClanManager& clans = *game_.ClanManager();
    if (!clans.HasJoinedClan()) return Promise<ClanResult>::Resolved(ClanResult::InvalidPlayerState);
    const auto setup = currentClanQuests_ ? setupData_.GetBoardByAddress(currentClanQuests_->address) : std::nullopt;
    if (!setup) return Promise<ClanResult>::Resolved(ClanResult::FailureInvalidClan);
    // An empty increment is enough to register. It has no id and isn't put into the save, so a
    // failed attempt isn't repeated by SendProgress.
    ClanQuestsProgress nothingYet;
    nothingYet.clan = clans.ClanPlayer()->clanIdentifier;
    nothingYet.address = currentClanQuests_->address;
    nothingYet.increment = ClanQuestsBoard().Encode(*setup);
    return game_.ApiServer()
        ->ClanQuestsSendProgress(nothingYet, *setup, Avatar())
        .Then([](const ClanQuestsAnswer& answer) { return answer.result; });
}

Promise<ClanQuestsAnswer> ClanQuestsManager::ClanQuestsTransmitIncrement(const Qarn::ClanQuests& quests,
                                                                         const ClanQuestsBoard& increment) {
    const auto setup = setupData_.GetBoardByAddress(quests.address);
    if (!setup || !AccountManager::CanChangePlayerSave()) {
        return Promise<ClanQuestsAnswer>::Resolved(ClanQuestsAnswer{ClanResult::InvalidPlayerState, {}});
    }
    ClanQuestsProgress progress;
    // The id links the entry in the save with its promise in waiting_, and SendProgress uses it to
    // remove both.
    progress.id = Engine::RandomToken(16);
    progress.clan = quests.clan;
    progress.address = quests.address;
    progress.increment = increment.Encode(*setup);
    // Taken while progress still holds its id, since the next line moves it away. Promises live in
    // memory only: after a restart the entry is still sent, but nobody waits for it.
    const Promise<ClanQuestsAnswer> answer = waiting_.GetOrAdd(progress.id);
    Save().AddProgress(std::move(progress));
    StartSending();
    return answer;
}

void ClanQuestsManager::StartSending() {
    // One routine at a time, so that the same front entry isn't sent twice in parallel. Progress
    // added while it runs is picked up by its loop.
    if (!sending_ && !Save().UnsentProgress().empty()) sending_ = game_.StartRoutine(SendProgress());
}

// Ends with the login. The rest is sent after the next one.
Engine::Routine ClanQuestsManager::SendProgress() {
    const Engine::Ref<ClanManager::LoginSpan> login(&game_.ClanManager()->Login());
    while (login && AccountManager::CanChangePlayerSave() && !Save().UnsentProgress().empty()) {
        // A copy, because the queue in the save can change during the wait for the server.
        const ClanQuestsProgress progress = Save().UnsentProgress().front();
        const auto setup = setupData_.GetBoardByAddress(progress.address);
        // The answer for progress whose board the setup doesn't have. It counts as final, so the
        // entry is removed and doesn't block those behind it.
        ClanQuestsAnswer answer{ClanResult::FailureQuestsInvalidAddress, {}};
        try {
            if (setup) answer = co_await game_.ApiServer()->ClanQuestsSendProgress(progress, *setup, Avatar());
        } catch (const std::exception&) {  // which DefaultApiServer has logged
            answer.result = ClanResult::FailureCongestion;
        }
        // Either may have changed during the wait. The entry stays in the save and is sent later
        // under the same id.
        if (!login || !AccountManager::CanChangePlayerSave()) co_return;
        if (answer.result == ClanResult::FailureCongestion || answer.result == ClanResult::FailureBusy) {
            // The entry stays at the front and is tried again after a random pause, which spreads
            // the retries of many players.
            co_await Engine::RealSeconds(Engine::Chance::Range(5.0f, 10.0f));
            continue;
        }
        // Reached with any other result, failures included, so a refused entry isn't sent again.
        Save().RemoveProgress(progress.id);
        game_.ClanManager()->ForceUpdateOfClanInfo();  // and of the board
        if (const auto* waiting = waiting_.Find(progress.id)) {
            // Copied because waiting points into the map, and Remove would take the promise away
            // before it is resolved.
            const Promise<ClanQuestsAnswer> promise = *waiting;
            waiting_.Remove(progress.id);
            promise.Resolve(std::move(answer));
        }
    }
}

// --- The clock

std::int32_t ClanQuestsManager::CurrentShift() const {
    if (!activeHeader_ || !activeHeader_->stageSchedule) return 0;
    // With shifts of half an hour, 95 minutes after the begin gives 3. The fraction is cut off
    // toward zero, so the last half hour before the begin gives 0 as well.
    return static_cast<std::int32_t>((CurrentNanostamp() - activeHeader_->stageSchedule->begin) /
                                     Constants::ClanQuests::SHIFT_PERIOD);
}

std::int64_t ClanQuestsManager::ShiftRemainingTime(std::int32_t shift, std::int64_t additionalNanoStamp) const {
    if (!activeHeader_ || !activeHeader_->stageSchedule) return 0;
    const std::int64_t begin = activeHeader_->stageSchedule->begin + shift * Constants::ClanQuests::SHIFT_PERIOD;
    // Shift 3 begins 90 minutes into the stage. At minute 80 this gives 10 minutes, or 15 if 5 are
    // added. For the rest of the running shift, pass CurrentShift() + 1.
    return std::max<std::int64_t>(begin + additionalNanoStamp - CurrentNanostamp(), 0);
}

std::int64_t ClanQuestsManager::GetClanNanostampFrom(Engine::DateTime time) {
    return time.UnixSeconds() * NanosecondsPerSecond;
}

std::int64_t ClanQuestsManager::GetClanDateFromTime(std::int64_t clanNanoStamp) {
    // The stamp is cut to whole seconds first: one of 1000.5 seconds, seen at second 990, gives
    // 10.
    return clanNanoStamp / NanosecondsPerSecond - Now().UnixSeconds();
}

}  // namespace Qarn
