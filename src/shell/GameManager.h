#pragma once

#include <memory>
#include <utility>

#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"

namespace Qarn {

class AudioManager;
class CoroutinesManager;
class DelayedExecutionManager;
class EffectManager;
class EffectTemplateCollection;
class EscManager;
class HintManager;
class LevelAssetContainer;
class TouchBlockingManager;
class WaitingForNetworkManager;

// The root component of the game, in the scene "Bootstrap". It owns the managers that live as long as the app.
class GameManager final : public Brimwick::SceneSingleton<GameManager> {
public:
    GameManager();
    ~GameManager() override;

    // A manager, which is read like a property: GameManager::Instance()->AudioManager(). It is null until it is built.
    template <class T>
    class Manager {
    public:
        T* operator()() const { return manager_.get(); }

    private:
        friend GameManager;
        template <class... Arguments>
        void Build(Arguments&&... arguments) {
            manager_ = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        }
        std::unique_ptr<T> manager_;
    };

    Manager<Qarn::AudioManager> AudioManager;
    Manager<Qarn::HintManager> HintManager;
    Manager<Qarn::EffectManager> EffectManager;
    Manager<Qarn::EscManager> EscManager;
    Manager<Qarn::TouchBlockingManager> TouchBlockingManager;
    Manager<Qarn::DelayedExecutionManager> DelayedExecutionManager;
    Manager<Qarn::WaitingForNetworkManager> WaitingForNetworkManager;

    Qarn::LevelAssetContainer* LevelAssetContainer() const { return levelAssetContainer_.Get(); }
    Qarn::EffectTemplateCollection* EffectTemplateCollection() const { return effectTemplateCollection_.Get(); }
    Qarn::CoroutinesManager* CoroutinesManager() const { return coroutinesManager_.Get(); }

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override;
    void ConstructManagers();

    Engine::Ref<Qarn::LevelAssetContainer> levelAssetContainer_;
    Engine::Ref<Qarn::EffectTemplateCollection> effectTemplateCollection_;
    Engine::Ref<Qarn::CoroutinesManager> coroutinesManager_;
    Engine::Template waitingForNetworkPrefab_;
};

}  // namespace Qarn
