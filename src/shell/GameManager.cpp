#include "shell/GameManager.h"

#include <exception>
#include <memory>
#include <stdexcept>

#include "audio/AudioManager.h"
#include "battle/effects/EffectTemplateCollection.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/base/Text.h"
#include "engine/files/PlayerFiles.h"
#include "engine/input/Keys.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "engine/templates/FieldReader.h"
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
    WaitingForNetworkManager.Build(waitingForNetworkPrefab_, *EscManager());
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
    return configurationLoaded_
        .Then(this,
              [this, serverAddress] {
                  ConnectToServer(serverAddress);
                  return ApiServer()->CheckChina();
              })
        .Then(this,
              [this](bool isInChina) {
                  isInChina_ = isInChina;
                  return PlayerSaveManager()->GetPlayerSave();
              })
        .Then(this, [this](std::unique_ptr<PlayerSaveData> save) {
            SetPlayerSave(std::move(save));
            PingManager()->Initialize();
            QueryEvents();
        });
}

void GameManager::QueryEvents() {
    ApiServer()->GetInvasions().Then(this, [this](const Json& answer) { InvasionManager()->SetSchedules(answer); });
    ApiServer()->GetAssaults().Then(this, [this](const Json& answer) { AssaultManager()->SetSchedules(answer); });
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

void GameManager::OnUpdate(float) {
    if (Engine::Keys::WentDown(Engine::Key::Back)) EscManager()->ProcessEsc();
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("effectTemplateCollection", effectTemplateCollection_);
    f("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

}  // namespace Qarn
