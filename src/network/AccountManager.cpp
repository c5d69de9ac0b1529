#include "network/AccountManager.h"

#include <algorithm>
#include <exception>
#include <memory>
#include <utility>

#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "framework/Logging.h"
#include "inbox/AdminCommandsManager.h"
#include "inbox/InboxManager.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "network/AccountEvents.h"
#include "network/NetworkTimeManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/offers/ScheduleManager.h"

namespace Qarn {

using Engine::Promise;

static constexpr int RetrySeconds = 30;

Promise<> AccountManager::LogIn() {
    if (login_.IsSettled()) login_ = LoadPlayerSave();
    return login_;
}

Promise<> AccountManager::LoadPlayerSave() {
    const bool isFirstLogin = !GameManager::PlayerSave();
    LockPlayerSave();
    game_.CurrencyRegeneratorsManager()->Reset();
    game_.PingManager()->CleanUp();
    game_.ClanManager()->Reset();
    game_.ClanQuestsManager()->Reset();
    if (chinaCheck_) chinaCheck_->Stop();
    // On a slow network, players wait long enough for the first login.
    if (isFirstLogin || !co_await CheckChina()) chinaCheck_ = game_.StartRoutine(CheckChinaUntilAnswered());
    std::unique_ptr<PlayerSaveData> save = co_await game_.PlayerSaveManager()->GetPlayerSave();
    const Promise<> events = QueryEventsOnce();
    Promise<Json> newsAnswer = game_.ApiServer()->GetInboxMessages(save->GetPlayerTracker().DevMessageSeq());
    co_await events.WhenSettled();
    co_await newsAnswer.WhenSettled();
    const std::exception_ptr eventsError = events.TakeError(), newsError = newsAnswer.TakeError();
    if (eventsError || newsError) std::rethrow_exception(eventsError ? eventsError : newsError);
    const Json news = co_await std::move(newsAnswer);
    save->SetAccountId(game_.PlayerSaveManager()->GetUserId());
    GameManager::SetPlayerSave(std::move(save));
    AdminCommandsManager::Instance().Initialize();
    InboxManager::Initialize();
    InboxManager::AddNews(news);
    AttendanceRewardsManager::Instance().Initialize();
    game_.CurrencyRegeneratorsManager()->Startup(*game_.CoroutinesManager());
    game_.QuestManager()->Initialize();
    game_.MissionsManager()->Initialize();
    game_.PingManager()->Initialize();
    QueryEvents(/*areKnown=*/true);
}

Promise<bool> AccountManager::CheckChina() {
    return game_.ApiServer()->CheckChina().Then([](bool) { return true; }).Catch([](std::exception_ptr) {
        return false;
    });
}

Engine::Routine AccountManager::CheckChinaUntilAnswered() {
    while (!co_await CheckChina()) co_await Engine::RealSeconds(RetrySeconds);
}

Promise<> AccountManager::CreateNewUser() {
    co_await StoreAllChanges();
    co_await LeaveFor(co_await game_.PlayerSaveManager()->CreateNextUser());
}

Promise<> AccountManager::LeaveFor(UserCredentials next) {
    co_await StoreAllChanges();
    if (!CanChangePlayerSave()) throw Engine::Cancelled();  // the player is on the way to another one already
    LockPlayerSave();
    game_.ApiServer()->LeaveFor(next);
}

Promise<> AccountManager::StoreAllChanges() {
    while (CanStore()) {
        const Promise<> store = game_.PlayerSaveManager()->StorePlayerSave(PlayerSave());
        lastStore_ = store.Catch([](std::exception_ptr) {});
        co_await store;
        if (!HasUnstoredChanges()) co_return;
    }
}

void AccountManager::QueryEvents(bool areKnown) {
    if (eventQueries_) eventQueries_->Stop();
    eventQueries_ = game_.StartRoutine(KeepQueryingEvents(areKnown));
}

Engine::Routine AccountManager::KeepQueryingEvents(bool areKnown) {
    while (true) {
        if (!std::exchange(areKnown, false)) co_await QueryEventsUntilAnswered();
        // An hour at most, because the server's clock may have been wrong when it answered.
        const Engine::TimeSpan wait =
            std::min(game_.ScheduleManager()->TimeUntilQuery(), Engine::TimeSpan::FromHours(1));
        // Routines stand still while the computer sleeps, but its stopwatch doesn't. After a pause of the app,
        // OnAppPause asks again.
        constexpr double SecondsBetweenLooks = 60;
        const auto stopwatch = [] { return NetworkTimeManager::Instance().DeviceTime(); };
        const Engine::TimeSpan next = stopwatch() + wait;
        while (stopwatch() < next) {
            co_await Engine::RealSeconds(std::min((next - stopwatch()).TotalSeconds(), SecondsBetweenLooks));
        }
    }
}

Promise<> AccountManager::QueryEventsOnce() {
    const auto use = [this](const Promise<Json>& answer, auto* events) {
        return answer.Then(this, [events](const Json& schedules) {
            events->SetSchedules(schedules);
            GlobalNotifier::Instance().TriggerAndReport(EventSchedulesChangedEvent());
        });
    };
    const Promise<> answers[] = {use(game_.ApiServer()->GetInvasions(), game_.InvasionManager()),
                                 use(game_.ApiServer()->GetAssaults(), game_.AssaultManager()),
                                 use(game_.ApiServer()->GetSchedules(), game_.ScheduleManager())};
    std::exception_ptr failure;
    for (const Promise<>& answer : answers) {
        co_await answer.WhenSettled();
        if (auto error = answer.TakeError()) failure = std::move(error);
    }
    if (failure) std::rethrow_exception(failure);
}

Engine::Routine AccountManager::QueryEventsUntilAnswered() {
    // The requests go on when a later query stops this one, so they handle their own failure, which was logged.
    const auto query = [this] {
        return QueryEventsOnce().Then([] { return true; }).Catch([](std::exception_ptr) { return false; });
    };
    while (!co_await query()) co_await Engine::RealSeconds(RetrySeconds);
}

bool AccountManager::CanChangePlayerSave() {
    const PlayerSaveData* save = GameManager::PlayerSave();
    return save && !save->Locked();
}

bool AccountManager::CanStore() const {
    return CanChangePlayerSave() && game_.PlayerSaveManager()->HasUserIdBeenLoaded();
}

static bool IsDirty() { return PlayerSave().DataDirtiness() != PlayerSaveData::Dirtiness::NotDirty; }

bool AccountManager::HasUnstoredChanges() const { return CanStore() && (IsDirty() || !lastStore_.IsSettled()); }

void AccountManager::StoreChangesNow() {
    // A store that is under way may not have written its file yet.
    if (HasUnstoredChanges()) StorePlayerSave(true);
}

void AccountManager::LockPlayerSave() {
    if (eventQueries_) eventQueries_->Stop();  // the session may end, and the next login asks anyway
    StoreChangesNow();
    if (PlayerSaveData* save = GameManager::PlayerSave()) save->LockSaveData();
}

void AccountManager::StorePlayerSave(bool appMayEnd) {
    if (!CanStore()) return;
    secondsSinceChange_ = 0;
    lastStore_ =
        game_.PlayerSaveManager()->StorePlayerSave(PlayerSave(), appMayEnd).Catch([](std::exception_ptr error) {
            Brimwick::Logging::LogError("Error attempting to save player data! " + Engine::MessageOf(error));
        });
}

// Stores changes, also while a battle is paused: at once if they matter, and otherwise together with those of the next
// seconds.
void AccountManager::OnLateUpdate() {
    constexpr float PUNT_SAVING_FOR_X_SECONDS = 5;
    if (!CanStore() || !IsDirty()) {
        secondsSinceChange_ = 0;
        return;
    }
    const bool isUrgent = PlayerSave().DataDirtiness() == PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame;
    const bool isDue = isUrgent || secondsSinceChange_ > PUNT_SAVING_FOR_X_SECONDS;
    secondsSinceChange_ += Engine::Time::RealDelta();
    if (!isDue) return;
    // What matters is written before the player sees it: another thread could come too late if the app is killed.
    if (lastStore_.IsSettled()) return StorePlayerSave(isUrgent);
    // With a slow connection stores would pile up, but the change is safe on the device.
    game_.ApiServer()->WriteSaveData(PlayerSave(), isUrgent);
    secondsSinceChange_ = 0;
}

void AccountManager::OnAppPause(bool paused) {
    if (paused) return StoreChangesNow();
    if (!CanStore()) return;
    // Time stood still, so the next ping would come late.
    if (game_.PingManager()->IsAutoPinging()) {
        game_.PingManager()->StopAutoPinging();
        game_.PingManager()->StartAutoPinging();
    }
    QueryEvents();
    InboxManager::QueryInboxMessagesFromServer().Catch([](std::exception_ptr) {});
}

}  // namespace Qarn
