/*
 * Builds the game's managers in three stages and passes app events on to them. The first stage
 * runs on registration and doesn't need the configuration. The second, a routine begun in OnStart,
 * loads the configuration, builds what depends on it and settles a promise. The third, LoadPlayer,
 * waits for that promise, connects to a server and logs in. Managers of the later stages are null
 * until then, so the handlers for updates and pauses test for them. The functions of Game.h don't
 * test, so their callers must know that the stage has been reached.
 */
#include "shell/GameManager.h"

#include <exception>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsReports.h"
#include "audio/AudioManager.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/chests/ChestManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/input/Keys.h"
#include "engine/services/AdsStandIn.h"
#include "engine/services/AnalyticsStandIn.h"
#include "engine/services/CrashReportsStandIn.h"
#include "engine/services/HelpDeskStandIn.h"
#include "engine/services/LocalNotificationsStandIn.h"
#include "engine/services/OfferwallStandIn.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "engine/services/StoreStandIn.h"
#include "engine/templates/FieldReader.h"
#include "framework/Logging.h"
#include "inbox/AdminCommandsManager.h"
#include "inbox/InboxManager.h"
#include "levels/LevelAssetContainer.h"
#include "levels/hints/HintManager.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "network/LoginManager.h"
#include "network/NetworkTimeManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "network/ServerConnection.h"
#include "network/SignInStandIn.h"
#include "notifications/LocalNotificationManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/startup/DeepLinkManager.h"
#include "screens/startup/SessionManager.h"
#include "shell/Game.h"
#include "shell/input/EscManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "shell/timing/DelayedExecutionManager.h"
#include "shop/AnnuitiesManager.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/VipManager.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/ads/VideoAdManager.h"
#include "shop/offers/ScheduleManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/purchases/IAPManager.h"
#include "spells/effects/EffectManager.h"
#include "spells/effects/EffectTemplateCollection.h"
#include "ui/PopupManager.h"
#include "ui/account/SignInMessages.h"
#include "ui/ads/TrialVideoPopup.h"
#include "ui/messages/ErrorHandlerManager.h"
#include "ui/messages/FaqPopup.h"
#include "ui/prompts/PromptManager.h"
#include "ui/prompts/SpecialOfferPrompt.h"
#include "ui/purchases/PurchaseMessages.h"

namespace Qarn {

ENGINE_COMPONENT(GameManager);

namespace {

// The services that the game uses from its first screen on.
void InstallServices() {
    Engine::CrashReports::Install<Engine::CrashReportsStandIn>();
    // The service is looked up for each line, so logging also works while there is none; such a
    // line just doesn't reach the crash reports.
    Brimwick::Logging::SetCrashLog([](std::string_view line) {
        if (Engine::CrashReports::Exists()) Engine::CrashReports::Instance().AddLogLine(line);
    });
    Engine::Analytics::Install<Engine::AnalyticsStandIn>();
    Engine::Attribution::Install<Engine::AttributionStandIn>();
    Engine::LocalNotifications::Install<Engine::LocalNotificationsStandIn>();
    Engine::StoreReview::Install<Engine::StoreReviewStandIn>();
    Engine::HelpDesk::Install<Engine::HelpDeskStandIn>(&OpenFaqPopup);
}

// Registers each config before Init. Startup is a separate step in LoadPlayer, because the host
// that it gets reads the player's save, which isn't there yet.
void StartRemoteConfig() {
    Engine::RemoteConfig::Install<Engine::RemoteConfigStandIn>();
    RemoteConfigManager& manager = RemoteConfigManager::Instance();
    manager.AddConfig(std::make_unique<VideoAdRemoteConfig>(), RemoteConfigType::VideoAd);
    manager.AddConfig(std::make_unique<EnergyRegenRemoteConfig>(), RemoteConfigType::EnergyRegen);
    manager.AddConfig(std::make_unique<PromotionRemoteConfig>(), RemoteConfigType::Promotions);
    manager.AddConfig(std::make_unique<PredictionRemoteConfig>(), RemoteConfigType::Predictions);
    manager.AddConfig(std::make_unique<DailyQuotaRemoteConfig>(), RemoteConfigType::DailyQuota);
    manager.AddConfig(std::make_unique<IdfaFlowRemoteConfig>(), RemoteConfigType::IdfaFlow);
    manager.Init();
}

// Lets the remote configuration reach the time, the save and analytics. Its methods use
// PlayerSave() and Instance() without a test for null, so LoadPlayer hands it over only after the
// login. The one object is static, so a reference to it stays valid while the game runs.
class RemoteConfigHost final : public IRemoteConfigHost {
public:
    Engine::DateTime CurrentTime() const override { return NetworkTimeManager::Instance().CurrentTime(); }
    Engine::DateTime LastConfigFetchTimeStamp() const override {
        return GameManager::PlayerSave()->LastConfigFetchTimeStamp();
    }
    void OnRemoteConfigFetched() override { GameManager::PlayerSave()->OnRemoteConfigFetched(); }
    void SendEvent(std::string_view name) override {
        GameManager::Instance()->AnalyticsManager()->SendEvent(std::string(name), ProviderId::AnalyticsSdk);
    }
} remoteConfigHost;

}  // namespace

// Defined here, where the headers of the managers are included, because destroying an object needs
// its complete type.
GameManager::GameManager() = default;
GameManager::~GameManager() = default;

void GameManager::OnRegister() {
    LocalizationManager::Instance();  // labels show their keys until it exists
    // Build creates a manager in its member, and calling the member gives a pointer to it, which
    // is null before Build. That is why other methods can ask whether a stage has been reached.
    AudioManager.Build();
    AudioManager()->InitSounds();
    if (levelAssetContainer_) levelAssetContainer_->Init();
    ConstructManagers();
}

// The order matters: managers may use those that were built before them, and get events after them.
void GameManager::ConstructManagers() {
    InstallServices();
    AnalyticsManager.Build(*this);
    // Only these two are guarded. If the first one throws, the second isn't built either, but the
    // managers after them are, so the game can still run far enough to show the error.
    try {
        HintManager.Build();
        EffectManager.Build(EffectTemplateCollection());
    } catch (...) {  // a file is damaged: the player is told when the game wants to log them in
        // OnStart sees the rejection and doesn't begin to load, so the promise isn't settled a
        // second time.
        configurationLoaded_.Reject(std::current_exception());
    }
    EscManager.Build();
    GameStateManager.Build(*this);
    // ApiServer is built much later, in ConnectTo, so this function may be called only after that.
    // The credentials must be there when the answer arrives, as the tracker gets their user name.
    ExperienceManager.Build([this] {
        return ApiServer()->GetUserMonthlyXp().Then(this, [this](const Json& answer) {
            return MonthlyXpTracker(answer, ApiServer()->UserCredentials().value().username);
        });
    });
    MissionsManager.Build(*this);
    QuestManager.Build(*this);
    TouchBlockingManager.Build();
    CurrencyRegeneratorsManager.Build();
    DelayedExecutionManager.Build(*this);
    // The holder of the popups is passed as a function, so that it can be looked up when it is
    // needed instead of now.
    WaitingForNetworkManager.Build(waitingForNetworkPrefab_, *EscManager(), []() -> Engine::SceneObject& {
        return UI::PopupManager::Instance()->GetPopupsHolder();
    });
    SessionManager.Build(*this);
    DeepLinkManager.Build(*this);
}

void GameManager::OnStart() {
    // Does nothing if loading has begun before, which the library manager shows, or if
    // ConstructManagers has failed.
    if (!LibraryManager() && !configurationLoaded_.IsRejected()) StartRoutine(LoadConfiguration());
}

// Frames pass while this waits at a co_await, so updates and pauses can happen when only some of
// these managers exist. An exception from any step, those in OpenShop included, rejects the
// promise, and LoadPlayer then doesn't connect.
Engine::Routine GameManager::LoadConfiguration() {
    try {
        LibraryManager.Build();
        StartRemoteConfig();
        ResourcesCache::LoadAllTextAssets();
        co_await LibraryManager()->Load();
        const GameConfigs::LibraryManager& configuration = *LibraryManager();
        // Load can finish although files had errors, and lists them. They become one exception
        // here, before anything is built from the data: two bad files A and B give "the
        // configuration has errors: A, B".
        if (!configuration.FailedFiles().empty()) {
            throw std::runtime_error("the configuration has errors: " +
                                     Engine::Join(configuration.FailedFiles(), ", "));
        }
        LocalizationManager::Instance().SetConfiguration(configuration.LocalizationData());
        FuseEvolveCardLibrary.Build(configuration.FuseEvolveCardsData(),
                                    configuration.MaterialData().MaterialDescriptorData());
        InvasionManager.Build(configuration.InvasionsData());
        AssaultManager.Build(configuration.AssaultsData());
        ClanQuestsManager.Build(*this);
        co_await ClanQuestsManager()->Init();
        OpenShop();
        // Built last, so OnAppPause leaves notifications alone until all the rest of this stage is
        // ready.
        LocalNotificationManager.Build(*this);
    } catch (...) {
        configurationLoaded_.Reject(std::current_exception());
        // Without this the rejected promise would be resolved below as well.
        co_return;
    }
    // Lets LoadPlayer go on, which may now use everything that was built above.
    configurationLoaded_.Resolve();
}

// Installs the services before the managers of the shop are built. The order among the managers
// matters too: PurchaseMessages takes the IAPManager, and the special offers below need the
// PromptManager.
void GameManager::OpenShop() {
    Engine::Store::Install<Engine::StoreStandIn>();
    Engine::Ads::Install<Engine::AdsStandIn>();
    Engine::AdConsent::Install<Engine::AdConsentStandIn>();
    Engine::Offerwall::Install<Engine::OfferwallStandIn>();
    IAPManager.Build(*this);
    PurchaseMessages.Build(*IAPManager());
    PromptManager.Build();
    AnnuitiesManager.Build(*this);
    // Commands come from the server through the handler in ConnectTo. They are put in the queue of
    // prompts instead of being processed on arrival. The resolved promise shows that there is
    // nothing to wait for once they are processed.
    AdminCommandsManager::Instance().CommandsAdded.Add(this, [this] {
        PromptManager()->EnqueuePrompt([] {
            AdminCommandsManager::Instance().ProcessAdminCommands();
            return Engine::Promise<>::Resolved();
        });
    });
    if (CoroutinesManager()) {
        CoroutinesManager()->Register(CoroutineIntervalId::OneSecond,
                                      {this, [] {
                                           // While the save can't be changed, all three checks are
                                           // left out. The next call comes a second later, so they
                                           // catch up soon after it is possible again.
                                           if (!Qarn::AccountManager::CanChangePlayerSave()) return;
                                           VipManager::CheckVipDailyGift();
                                           InboxManager::CheckMessages();
                                           AttendanceRewardsManager::Instance().UpdateAttendance();
                                       }});
    }
    ScheduleManager.Build();
    SpecialOffersManager.Build(*this);
    // The handler owns the prompt, which lives as long as the handler and gets the slots of all
    // its events. A shared pointer keeps the lambda copyable, which a unique one wouldn't.
    SpecialOffersManager()->Offered.Add([prompt = std::make_shared<SpecialOfferPrompt>(*PromptManager())](
                                            SpecialOfferSlot slot) { prompt->Add(slot); });
    TimedOfferManager.Build(*this);
    ChestManager.Build(*this);
    ConnectVideoAds(VideoAdManager::Instance());
}

// Can be called before the configuration is loaded, since the work waits for the promise.
Engine::Promise<> GameManager::LoadPlayer(const std::string& serverAddress) {
    return configurationLoaded_.Then(this, [this, serverAddress] {
        // Only the first call connects. A later one finds ApiServer and logs in again over the
        // same connection, whatever address it is given; connecting again would add all handlers
        // twice.
        if (!ApiServer()) ConnectTo(ServerConnection::To(serverAddress, *LibraryManager()));
        return AccountManager()->LogIn().Then(this, [this] {
            // These steps must follow the login, because they read the player's save. The promise
            // returned to the caller also waits for the video ads.
            AnalyticsManager()->SetPlayer(playerSave_->AccountId());
            RemoteConfigManager::Instance().Startup(remoteConfigHost);
            return VideoAdManager::Instance().Init(*this);
        });
    });
}

// Builds what needs a server. ApiServer comes first because the others take it, directly or
// through this object. The library must be loaded, as it has the save that a new player starts
// with.
void GameManager::ConnectTo(ServerConnection server) {
    ApiServer.Build(std::move(server));
    PlayerSaveManager.Build(*ApiServer(), LibraryManager()->DefaultPlayerSaveData());
    ApiServer()->CommandsReceived.Add(this, [](const std::vector<AdminCommand>& commands) {
        AdminCommandsManager::Instance().AddAdminCommands(commands);
    });
    PingManager.Build(*ApiServer(), *this);
    ClanManager.Build(*this);
    // ClanQuestsManager exists already: LoadConfiguration builds it before the promise that
    // LoadPlayer waits for is resolved.
    ClanManager()->ClanSummaryUpdated.Add(ClanQuestsManager(), &ClanQuestsManager::TryPollClanQuests);
    AccountManager.Build(*this);
    ShowMessagesOf(Engine::SignIn::Install<SignInStandIn>(*ApiServer()));
    LoginManager.Build(*this);
    ErrorHandlerManager.Build(*this);
    AnalyticsReports.Build(*this);
    // Added before LoadPlayer calls Init, so that consent given during Init isn't missed. The
    // handler reads the account's ID from the save, so consent must not be reported before the
    // login.
    VideoAdManager::Instance().ConsentGiven.Add(this, [this] {
        AnalyticsManager()->Start();
        AnalyticsManager()->SetProperty("AppIAPStore", "GooglePlay");
        Engine::CrashReports::Instance().Start(playerSave_->AccountId());
        OfferwallManager::Instance().Startup(*this);
    });
    // Stops the same three services that the handler above starts, so a service added to one
    // belongs in the other too.
    VideoAdManager::Instance().ConsentWithdrawn.Add(this, [this] {
        AnalyticsManager()->Stop();
        Engine::CrashReports::Instance().Stop();
        OfferwallManager::Instance().Stop();
    });
}

void GameManager::ChangeGameState(GameStateId id, std::shared_ptr<IGameStateData> data) {
    GameStateManager()->GoTo(id, std::move(data));
}

void GameManager::Back() { GameStateManager()->Back(); }

void GameManager::BackWithData(std::shared_ptr<IGameStateData> data, GameStateId expectedId) {
    GameStateManager()->BackWithData(std::move(data), expectedId);
}

void GameManager::BackUpToState(GameStateId id) { GameStateManager()->BackUpToState(id); }

bool GameManager::CanEnterState(GameStateId id) const { return GameStateManager()->CanEnterState(id); }

bool GameManager::IsIn(GameStateId id) const { return GameStateManager()->CurrentGameState().StateId() == id; }

void GameManager::Relogin() { SessionManager()->Relogin(); }

// Null in two cases: there is no GameManager, or no save has been set. Callers needn't tell them
// apart.
PlayerSaveData* GameManager::PlayerSave() {
    const GameManager* manager = Instance();
    return manager ? manager->playerSave_.get() : nullptr;
}

// Replaces the whole object, so don't keep a reference from PlayerSave() across this call. Unlike
// the getter, it needs a GameManager.
void GameManager::SetPlayerSave(std::unique_ptr<PlayerSaveData> playerSave) {
    Instance()->playerSave_ = std::move(playerSave);
}

void GameManager::OnLateUpdate(float) {
    if (AccountManager()) AccountManager()->OnLateUpdate();
}

void GameManager::OnAppPause(bool paused) {
    if (AccountManager()) AccountManager()->OnAppPause(paused);
    if (ClanManager()) ClanManager()->OnAppPause(paused);
    if (!LocalNotificationManager()) return;
    // Notifications are for the time when the player is away, so a return to the game cancels them
    // and ends here. Leaving schedules them anew, but only with a save.
    if (!paused) return LocalNotificationManager()->CancelAllLocalNotifications();
    if (playerSave_) LocalNotificationManager()->ScheduleLocalNotifications();
}

void GameManager::OnUpdate(float) {
    // Needs no test for null, because EscManager is built on registration, before the first
    // update.
    if (Engine::Keys::WentDown(Engine::Key::Back)) EscManager()->ProcessEsc();
    if (ClanManager()) ClanManager()->Tick(Engine::Time::RealDelta());
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("effectTemplateCollection", effectTemplateCollection_);
    f("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

// --- Game.h

const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }
const FuseEvolveCardLibrary& CardLibrary() { return *GameManager::Instance()->FuseEvolveCardLibrary(); }

// Reads the pointer anew on each call, so the result is right after SetPlayerSave too. SavedCards
// and AvatarLevel go through it and need a save as well.
PlayerSaveData& PlayerSave() { return *GameManager::PlayerSave(); }
FuseEvolveCardSaveData& SavedCards() { return PlayerSave().GetFuseEvolveCardSaveData(); }
std::int32_t AvatarLevel() { return PlayerSave().GetAvatarSaveData().GetAvatarLevel(); }

Engine::DateTime Now() { return NetworkTimeManager::Instance().CurrentTime(); }
Engine::DateTime Today() { return Now().Date(); }

AudioManager& Audio() { return *GameManager::Instance()->AudioManager(); }
AssaultManager& Assaults() { return *GameManager::Instance()->AssaultManager(); }
ClanManager& Clans() { return *GameManager::Instance()->ClanManager(); }
MissionsManager& Missions() { return *GameManager::Instance()->MissionsManager(); }

}  // namespace Qarn
