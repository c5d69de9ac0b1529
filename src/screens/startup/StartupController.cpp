#include "screens/startup/StartupController.h"

#include "engine/App.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"
#include "shell/GameState.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Scenes, Engine::Settings;

ENGINE_COMPONENT(StartupController);

void StartupController::OnCreate() {
    Engine::App::SetFrameRate(Settings::GetInt(MAXIMUM_FPS_KEY, DEFAULT_TARGET_FPS));
    if (Settings::Has(TEXTURE_QUALITY_KEY)) Engine::Texture::SetMipLimit(Settings::GetInt(TEXTURE_QUALITY_KEY));
}

Engine::Routine StartupController::GoToBootstrap() {
    co_await Engine::EndOfFrame();
    const Engine::Ref<Engine::Scene> bootstrap = co_await Scenes::Load("Bootstrap", Engine::LoadMode::Additive);
    Scenes::SetActive(*bootstrap);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &StartupController::HandleTransitionStarted);
    GameManager::Instance()->SessionManager()->StartupServerFlow(serverAddress_);
}

// From now on LoadingOverlay covers the screen.
void StartupController::HandleTransitionStarted(const LoadingScreenTransitionStartedEvent& event) {
    if (event.FromState()->StateId() != GameStateId::Bootstrap) return;
    canvasRoot_->SetActive(false);
    Scenes::Unload(*Scenes::Find("Startup"));
}

void StartupController::Fields(Engine::FieldReader& f) {
    f("canvasRoot", canvasRoot_)("assetsToBeCached", assetsToBeCached_);
}

}  // namespace Qarn
