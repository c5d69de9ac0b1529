#include "screens/LobbyMenuGameState.h"

#include <fmt/format.h>

#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "audio/AudioManager.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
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

// Other threads decode what the menu is about to draw, so that no frame takes long.
Engine::Promise<> LobbyMenuGameState::LoadPictures() {
    std::set<std::shared_ptr<const Engine::Texture>> textures;
    for (const auto& part : Menu().Object().Children()) {  // the menu itself isn't active yet
        for (const Engine::Image* image : part->GetAllInChildren<Engine::Image>()) {
            const Engine::Sprite& sprite = image->GetSprite();
            if (sprite && sprite->texture->NeedsLoading()) textures.insert(sprite->texture);
        }
    }
    std::vector<Engine::Promise<>> loads;
    for (const auto& texture : textures) loads.push_back(Engine::Texture::Load(texture));
    for (const Engine::Promise<>& load : loads) co_await load;
}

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
