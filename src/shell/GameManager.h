#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/async/Routine.h"
#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"
#include "shell/GameStateId.h"

namespace Qarn {

class AccountManager;
class AnalyticsManager;
class AnalyticsReports;
class AnnuitiesManager;
class AssaultManager;
class AudioManager;
class ChestManager;
class ClanManager;
class ClanQuestsManager;
class CoroutinesManager;
class CurrencyRegeneratorsManager;
class DeepLinkManager;
class DefaultApiServer;
class DelayedExecutionManager;
class EffectManager;
class EffectTemplateCollection;
class ErrorHandlerManager;
class EscManager;
class ExperienceManager;
class FuseEvolveCardLibrary;
class GameStateManager;
class HintManager;
class IAPManager;
class InvasionManager;
class LevelAssetContainer;
class LocalNotificationManager;
class LoginManager;
class MissionsManager;
class PingManager;
class PlayerSaveData;
class PromptManager;
class PurchaseMessages;
class QuestManager;
class RemotePlayerSaveManager;
class ScheduleManager;
class SessionManager;
class SpecialOffersManager;
class TimedOfferManager;
class TouchBlockingManager;
class WaitingForNetworkManager;
struct IGameStateData;
struct ServerConnection;
namespace GameConfigs {
class LibraryManager;
}

// The root component of the game, in the scene "Bootstrap". It owns the managers that live as long as the app.
class GameManager final : public Brimwick::SceneSingleton<GameManager> {
public:
    GameManager();
    ~GameManager() override;

    // A manager, which is read like a property: GameManager::Instance()->AudioManager(). It is null until it is built.
    template <class T>
    class Manager {
    public:
        T* operator()() const { return static_cast<T*>(manager_.get()); }
        // Replaces the one that was built before.
        template <class... Arguments>
        void Build(Arguments&&... arguments) {
            manager_ = std::make_shared<T>(std::forward<Arguments>(arguments)...);
        }

    private:
        std::shared_ptr<void> manager_;  // compiles much faster than a type for each manager
    };

    // The configuration and all cards. They are complete when ConfigurationLoaded is resolved.
    Manager<GameConfigs::LibraryManager> LibraryManager;
    Manager<Qarn::FuseEvolveCardLibrary> FuseEvolveCardLibrary;
    // Is rejected if a file has an error. Then the game must not log in: an account created from an incomplete default
    // save would stay incomplete.
    const Engine::Promise<>& ConfigurationLoaded() const { return configurationLoaded_; }

    // The events that run. They are known when the player's save has been loaded.
    Manager<Qarn::InvasionManager> InvasionManager;
    Manager<Qarn::AssaultManager> AssaultManager;
    Manager<Qarn::ClanQuestsManager> ClanQuestsManager;

    Manager<Qarn::AnalyticsManager> AnalyticsManager;
    Manager<Qarn::AudioManager> AudioManager;
    Manager<Qarn::HintManager> HintManager;
    Manager<Qarn::EffectManager> EffectManager;
    Manager<Qarn::EscManager> EscManager;
    Manager<Qarn::DeepLinkManager> DeepLinkManager;
    Manager<Qarn::ExperienceManager> ExperienceManager;
    Manager<Qarn::GameStateManager> GameStateManager;
    Manager<Qarn::MissionsManager> MissionsManager;
    Manager<Qarn::QuestManager> QuestManager;
    Manager<Qarn::SessionManager> SessionManager;
    Manager<Qarn::TouchBlockingManager> TouchBlockingManager;
    Manager<Qarn::CurrencyRegeneratorsManager> CurrencyRegeneratorsManager;
    Manager<Qarn::DelayedExecutionManager> DelayedExecutionManager;
    Manager<Qarn::WaitingForNetworkManager> WaitingForNetworkManager;

    // Loads the player's save from a server, once the configuration has been loaded. The address is what that server
    // has printed. If it is empty, the game uses a server of its own.
    Engine::Promise<> LoadPlayer(const std::string& serverAddress = "");
    // The connection to the server, which the first call of LoadPlayer builds. Tests build it with faults.
    void ConnectTo(ServerConnection server);
    Manager<DefaultApiServer> ApiServer;
    Manager<RemotePlayerSaveManager> PlayerSaveManager;
    Manager<Qarn::PingManager> PingManager;
    Manager<Qarn::AccountManager> AccountManager;
    Manager<Qarn::LoginManager> LoginManager;
    Manager<Qarn::ErrorHandlerManager> ErrorHandlerManager;
    Manager<Qarn::IAPManager> IAPManager;
    Manager<Qarn::PurchaseMessages> PurchaseMessages;
    Manager<Qarn::PromptManager> PromptManager;
    Manager<Qarn::AnnuitiesManager> AnnuitiesManager;
    Manager<Qarn::ScheduleManager> ScheduleManager;
    Manager<Qarn::SpecialOffersManager> SpecialOffersManager;
    Manager<Qarn::TimedOfferManager> TimedOfferManager;
    Manager<Qarn::ChestManager> ChestManager;
    Manager<Qarn::ClanManager> ClanManager;
    Manager<Qarn::AnalyticsReports> AnalyticsReports;
    Manager<Qarn::LocalNotificationManager> LocalNotificationManager;

    Qarn::LevelAssetContainer* LevelAssetContainer() const { return levelAssetContainer_.Get(); }
    Qarn::EffectTemplateCollection* EffectTemplateCollection() const { return effectTemplateCollection_.Get(); }
    Qarn::CoroutinesManager* CoroutinesManager() const { return coroutinesManager_.Get(); }

    // These lead to another screen: see GameStateManager, which only src/screens/ can include.
    void ChangeGameState(GameStateId id, std::shared_ptr<IGameStateData> data = nullptr);
    void Back();
    void BackWithData(std::shared_ptr<IGameStateData> data, GameStateId expectedId);
    void BackUpToState(GameStateId id);
    bool CanEnterState(GameStateId id) const;
    // Whether this is the player's screen.
    bool IsIn(GameStateId id) const;
    // The same for SessionManager.
    void Relogin();

    // All that the player has. Returns null before it has been loaded, and if there is no GameManager.
    static PlayerSaveData* PlayerSave();
    static void SetPlayerSave(std::unique_ptr<PlayerSaveData> playerSave);

    // Starts to load the configuration, unless the game has one already, as in tests.
    void OnStart() override;
    void OnUpdate(float dt) override;
    void OnLateUpdate(float dt) override;
    void OnAppPause(bool paused) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override;
    void ConstructManagers();
    Engine::Routine LoadConfiguration();
    // Builds all that sells or gives something, once the configuration is loaded.
    void OpenShop();

    Engine::Ref<Qarn::LevelAssetContainer> levelAssetContainer_;
    Engine::Ref<Qarn::EffectTemplateCollection> effectTemplateCollection_;
    Engine::Ref<Qarn::CoroutinesManager> coroutinesManager_;
    Engine::Template waitingForNetworkPrefab_;
    Engine::Promise<> configurationLoaded_;
    std::unique_ptr<PlayerSaveData> playerSave_;
};

}  // namespace Qarn
