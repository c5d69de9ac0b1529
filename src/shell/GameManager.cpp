#include "shell/GameManager.h"

#include <exception>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "audio/AudioManager.h"
#include "battle/effects/EffectTemplateCollection.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/files/PlayerFiles.h"
#include "engine/input/Keys.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "engine/templates/FieldReader.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/hints/HintManager.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "network/DefaultApiServer.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "save/PlayerSaveData.h"
#include "server/Server.h"
#include "shell/input/EscManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "shell/timing/DelayedExecutionManager.h"
#include "spells/EffectManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(GameManager);

namespace {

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

}  // namespace

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

void GameManager::OnRegister() {
    LocalizationManager::Instance();  // labels show their keys until it exists
    AudioManager.Build();
    AudioManager()->InitSounds();
    if (levelAssetContainer_) levelAssetContainer_->Init();
    ConstructManagers();
}

// The order matters: managers may use those that were built before them, and get events after them.
void GameManager::ConstructManagers() {
    HintManager.Build();
    EffectManager.Build(EffectTemplateCollection());
    EscManager.Build();
    ExperienceManager.Build([this] {
        return ApiServer()->GetUserMonthlyXp().Then(this, [this](const Json& answer) {
            return MonthlyXpTracker(answer, ApiServer()->UserCredentials().value().username);
        });
    });
    TouchBlockingManager.Build();
    CurrencyRegeneratorsManager.Build();
    DelayedExecutionManager.Build(*this);
    WaitingForNetworkManager.Build(waitingForNetworkPrefab_, *EscManager(), []() -> Engine::SceneObject& {
        return UI::PopupManager::Instance()->GetPopupsHolder();
    });
}

void GameManager::OnStart() {
    if (!LibraryManager()) StartRoutine(LoadConfiguration());
}

Engine::Routine GameManager::LoadConfiguration() {
    try {
        LibraryManager.Build();
        StartRemoteConfig();
        ResourcesCache::LoadAllTextAssets();
        co_await LibraryManager()->Load();
        const GameConfigs::LibraryManager& configuration = *LibraryManager();
        if (!configuration.FailedFiles().empty()) {
            throw std::runtime_error("the configuration has errors: " +
                                     Engine::Join(configuration.FailedFiles(), ", "));
        }
        LocalizationManager::Instance().SetConfiguration(configuration.LocalizationData());
        FuseEvolveCardLibrary.Build(configuration.FuseEvolveCardsData(),
                                    configuration.MaterialData().MaterialDescriptorData());
        InvasionManager.Build(configuration.InvasionsData());
        AssaultManager.Build(configuration.AssaultsData());
    } catch (...) {
        configurationLoaded_.Reject(std::current_exception());
        co_return;
    }
    configurationLoaded_.Resolve();
}

Engine::Promise<> GameManager::LoadPlayer(const std::string& serverAddress) {
    return configurationLoaded_.Then(this, [this, serverAddress] {
        ConnectToServer(serverAddress);
        return LogIn();
    });
}

Engine::Promise<> GameManager::LogIn() {
    StoreChangesNow();
    isLoggingIn_ = true;
    PingManager()->CleanUp();
    isInChina_ = true;
    return ApiServer()
        ->CheckChina()
        .Catch([](std::exception_ptr) { return true; })
        .Then(this,
              [this](bool isInChina) {
                  isInChina_ = isInChina;
                  return PlayerSaveManager()->GetPlayerSave();
              })
        .Catch(this, &GameManager::ReplaceDeletedUser)
        .Finally(this, [this] { isLoggingIn_ = false; })
        .Then(this, [this](std::unique_ptr<PlayerSaveData> save) {
            SetPlayerSave(std::move(save));
            CurrencyRegeneratorsManager()->Startup(*CoroutinesManager());
            PingManager()->Initialize();
            return QueryEvents();
        });
}

Engine::Promise<std::unique_ptr<PlayerSaveData>> GameManager::ReplaceDeletedUser(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const DeletedUserException&) {
        if (playerSave_) playerSave_->LockSaveData();
        return PlayerSaveManager()->CreateNewUser();
    }
}

Engine::Promise<> GameManager::QueryEvents() {
    return Engine::All(std::vector{
        ApiServer()->GetInvasions().Then(this, [this](const Json& answer) { InvasionManager()->SetSchedules(answer); }),
        ApiServer()->GetAssaults().Then(this, [this](const Json& answer) { AssaultManager()->SetSchedules(answer); }),
    });
}

void GameManager::ConnectToServer(const std::string& address) {
    const GameConfigs::LibraryManager& configuration = *LibraryManager();
    if (address.empty()) {
        ServerSetup setup = ServerSetup::From(configuration);
        setup.database = Engine::PlayerFiles::FindPath("server.db").value_or(setup.database);
        const ServerKeys keys = setup.keys;
        auto server = std::make_shared<Server>(std::move(setup));
        ApiServer.Build(ApiServerConfig::Require(), ApiServerUrlConfig(), keys,
                        std::make_unique<LocalRequestExecutor>(std::move(server)));
    } else {
        const std::string url = address.substr(0, address.find('#'));
        ApiServer.Build(ApiServerConfig::Require(), ApiServerUrlConfig::All(url), ServerKeys::FromAddress(address),
                        std::make_unique<DefaultRequestExecutor>());
    }
    PlayerSaveManager.Build(*ApiServer(), configuration.DefaultPlayerSaveData());
    PingManager.Build(*ApiServer(), *this);
}

PlayerSaveData* GameManager::PlayerSave() {
    const GameManager* manager = Instance();
    return manager ? manager->playerSave_.get() : nullptr;
}

void GameManager::SetPlayerSave(std::unique_ptr<PlayerSaveData> playerSave) {
    Instance()->playerSave_ = std::move(playerSave);
}

bool GameManager::CanStore() const {
    return PlayerSaveManager() && playerSave_ && !playerSave_->Locked() && !isLoggingIn_;
}

bool GameManager::IsDirty() const { return playerSave_->DataDirtiness() != PlayerSaveData::Dirtiness::NotDirty; }

void GameManager::StoreChangesNow() {
    // A store that is under way may not have written its file yet.
    if (CanStore() && (IsDirty() || !lastStore_.IsSettled())) StorePlayerSave(true);
}

void GameManager::StorePlayerSave(bool appMayEnd) {
    if (!CanStore()) return;
    secondsSinceChange_ = 0;
    lastStore_ = PlayerSaveManager()->StorePlayerSave(*playerSave_, appMayEnd).Catch([](std::exception_ptr error) {
        Brimwick::Logging::LogError("Error attempting to save player data! " + Engine::MessageOf(error));
    });
}

// Stores changes: at once if they matter, and otherwise together with those of the next seconds.
void GameManager::OnLateUpdate(float dt) {
    constexpr float PUNT_SAVING_FOR_X_SECONDS = 5;
    if (!CanStore() || !IsDirty()) {
        secondsSinceChange_ = 0;
        return;
    }
    const bool isUrgent = playerSave_->DataDirtiness() == PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame;
    const bool isDue = isUrgent || secondsSinceChange_ > PUNT_SAVING_FOR_X_SECONDS;
    secondsSinceChange_ += dt;
    if (isDue && lastStore_.IsSettled()) StorePlayerSave();  // with a slow connection, stores would pile up
}

void GameManager::OnAppPause(bool paused) {
    if (paused) return StoreChangesNow();
    if (!playerSave_ || !PingManager()) return;
    // Time stood still, so the next ping would come late.
    if (PingManager()->IsAutoPinging()) {
        PingManager()->StopAutoPinging();
        PingManager()->StartAutoPinging();
    }
    QueryEvents().Catch([](std::exception_ptr) {});  // the failure was logged
}

void GameManager::OnUpdate(float) {
    if (Engine::Keys::WentDown(Engine::Key::Back)) EscManager()->ProcessEsc();
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("effectTemplateCollection", effectTemplateCollection_);
    f("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

}  // namespace Qarn
