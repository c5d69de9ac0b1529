#include "screens/LobbyMenuGameState.h"

#include <fmt/format.h>

#include <utility>

#include "audio/AudioManager.h"
#include "engine/files/Assets.h"
#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"
#include "shell/GameManager.h"

namespace Qarn {

static std::string TemplatePath(GameStateId id) { return fmt::format("screens/{0}/{0}", Engine::Enum::Name(id)); }

bool LobbyMenuGameState::Exists(GameStateId id) {
    return Engine::Assets::FindFile(Engine::Template::Files.PathOf(TemplatePath(id))).has_value();
}

void LobbyMenuGameState::LoadAssets() {
    Engine::SceneObject& menu = Instantiate(Engine::Template::Require(TemplatePath(StateId())));
    controller_ = &menu.Require<MenuGameStateController>();
    menu.SetActive(false);
    hasPassedData_ = false;
}

void LobbyMenuGameState::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    data_ = data;
    hasPassedData_ = false;
}

MenuGameStateController& LobbyMenuGameState::Menu() {
    if (!controller_) LoadAssets();
    if (data_ && !std::exchange(hasPassedData_, true)) controller_->ObtainData(data_);
    return *controller_;
}

Engine::Promise<> LobbyMenuGameState::Prepare() { return Menu().Prepare(); }

void LobbyMenuGameState::Enter() {
    Menu().ShowMenu();
    if (SceneName()) GameManager::Instance()->AudioManager()->FadePlayMusic("map");
}

void LobbyMenuGameState::Exit() {
    if (controller_) controller_->HideMenu();
}

void LobbyMenuGameState::HandleEscKey() {
    if (controller_) controller_->HandleEscKey();
}

}  // namespace Qarn
