/*
 * Applies the stored frame rate and texture limit on creation, then runs a routine that settles
 * the preloads one after the other, loads "Bootstrap" next to the present scene and starts the
 * server flow. The flow gets the address that was set before. Once a transition leaves the
 * Bootstrap state, the overlay takes over the picture and the scene "Startup" is unloaded.
 */
#include "screens/startup/StartupController.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/App.h"
#include "engine/base/Errors.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "screens/LoadingOverlay.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"
#include "shell/GameState.h"
#include "shell/GlobalNotifier.h"
#include "shell/assets/AssetServer.h"

namespace Qarn {

using Engine::Scenes, Engine::Settings;

ENGINE_COMPONENT(StartupController);

void StartupController::OnCreate() {
    // A stored 20 is raised to 30, a stored 120 stays, and with nothing stored the rate is 60.
    Engine::App::SetFrameRate(std::max(LOWEST_TARGET_FPS, Settings::GetInt(MAXIMUM_FPS_KEY, DEFAULT_TARGET_FPS)));
    if (Settings::Has(TEXTURE_QUALITY_KEY)) Engine::Texture::SetMipLimit(Settings::GetInt(TEXTURE_QUALITY_KEY));
}

Engine::Routine StartupController::GoToBootstrap() {
    const auto assets = std::make_shared<EngineAssetServerAssetProvider>();
    AssetServer::SetAssetProvider(assets);
    for (const std::string& asset : assetsToBeCached_) {
        const auto preload = assets->Load(asset);
        co_await preload.WhenSettled();
        if (auto error = preload.TakeError()) Engine::ReportError(std::move(error));  // the game may do without it
    }
    co_await Engine::EndOfFrame();
    const Engine::Ref<Engine::Scene> bootstrap = co_await Scenes::Load("Bootstrap", Engine::LoadMode::Additive);
    Scenes::SetActive(*bootstrap);
    // The slot listens before the server flow starts, so a transition that the flow sets off at
    // once isn't missed.
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &StartupController::HandleTransitionStarted);
    GameManager::Instance()->SessionManager()->StartupServerFlow(serverAddress_);
}

// The picture stays until the lobby is there.
void StartupController::HandleTransitionStarted(const LoadingScreenTransitionStartedEvent& event) {
    if (event.FromState()->StateId() != GameStateId::Bootstrap) return;
    LoadingOverlay::Instance()->ShowPicture(*picture_);
    Scenes::Unload(*Scenes::Find("Startup"));
}

void StartupController::Fields(Engine::FieldReader& f) {
    f("picture", picture_)("assetsToBeCached", assetsToBeCached_);
}

}  // namespace Qarn
