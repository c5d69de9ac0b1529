/*
 * Instantiates a lobby screen from its template, keeps it inactive until Enter, and passes the
 * player's data to its controller. LoadPictures, Prepare and Enter can each be the first to need
 * the menu, so they create it on demand. Prepare and Enter go through Menu(), which hands the data
 * over at most once for each ObtainData or LoadAssets. Exit notes the textures of the open menu,
 * and the next LoadPictures starts from them.
 */
#include "screens/LobbyMenuGameState.h"

#include <fmt/format.h>

#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "audio/AudioManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "screens/GameStateManager.h"
#include "screens/MenuGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/Backdrop.h"

namespace Qarn {

static std::string TemplatePath(GameStateId id) { return fmt::format("screens/{0}/{0}", Engine::Enum::Name(id)); }

bool LobbyMenuGameState::Exists(GameStateId id) {
    return Engine::Assets::FindFile(Engine::Template::Files.PathOf(TemplatePath(id))).has_value();
}

void LobbyMenuGameState::LoadAssets() {
    Engine::SceneObject& menu = Instantiate(Engine::Template::Require(TemplatePath(StateId())));
    controller_ = &menu.Require<MenuGameStateController>();
    menu.SetActive(false);
    // A new controller knows nothing of what an earlier one was given, so Menu() has to pass the
    // data again.
    hasPassedData_ = false;
}

void LobbyMenuGameState::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    data_ = data;
    isDataNew_ = true;
    hasPassedData_ = false;
}

static bool IsComingBack() {
    return GameManager::Instance()->GameStateManager()->HasTransitionFlag(TransitionFlag::Back);
}

MenuGameStateController& LobbyMenuGameState::Menu() {
    if (!controller_) LoadAssets();
    // Exit has cleared isDataNew_ by then. A later plain move to this screen therefore drops the
    // old data, while a move back keeps it.
    if (!isDataNew_ && !IsComingBack()) data_ = nullptr;  // the player wanted it another time
    // The flag changes only if there is data, and before the call, so Prepare followed by Enter
    // passes it once.
    if (data_ && !std::exchange(hasPassedData_, true)) controller_->ObtainData(data_);
    return *controller_;
}

Engine::Promise<> LobbyMenuGameState::Prepare() { return Menu().Prepare(); }

// Adds what the object and its parts draw, also while the object itself isn't active.
static void AddPictures(const Engine::SceneObject& object, std::set<std::shared_ptr<const Engine::Texture>>& pictures) {
    if (const auto* backdrop = object.Get<Backdrop>()) pictures.insert(backdrop->Picture());
    if (const auto* image = object.Get<Engine::Image>(); image && image->GetSprite()) {
        pictures.insert(image->GetSprite()->texture);
    }
    if (const auto* figure = object.Get<Engine::FigureGraphic>(); figure && figure->Data()) {
        pictures.insert(figure->Data()->Pages().begin(), figure->Data()->Pages().end());
    }
    for (const auto& part : object.Children()) {
        // An inactive part is left out with everything below it. Only the root is exempt, because
        // LoadAssets leaves the menu inactive.
        if (part->IsActiveSelf()) AddPictures(*part, pictures);
    }
}

// Other threads decode what the menu is about to draw, so that no frame takes long.
Engine::Promise<> LobbyMenuGameState::LoadPictures() {
    if (!controller_) LoadAssets();
    // These can include pictures of parts that were added while the menu was open and that the
    // template alone doesn't show. As a set, it asks for a shared texture once.
    std::set<std::shared_ptr<const Engine::Texture>> pictures = std::exchange(pictures_, {});
    AddPictures(controller_->Object(), pictures);
    for (const Brimwick::SpriteSheet& sheet : controller_->Sheets()) {
        for (const Engine::Sprite& sprite : Engine::Sprite::InSheet(sheet.Name())) pictures.insert(sprite->texture);
    }
    std::vector<Engine::Promise<>> loads;
    for (const auto& picture : pictures) {
        if (picture->NeedsLoading()) {
            loads.push_back(Engine::Texture::Load(picture));
        } else {
            Engine::Texture::Preload(picture);  // so that it stays until it is drawn
        }
    }
    // All loads have been requested before the first one is awaited, so they needn't run one after
    // another.
    for (const Engine::Promise<>& load : loads) co_await load;
}

void LobbyMenuGameState::Enter() {
    Menu().ShowMenu();
    if (!guard_) guard_ = &Instantiate(Engine::Template::Require("ui/frames/Guard"), &controller_->Object());
    // Who taps several times on the way back wants to go further.
    guard_->SetActive(!IsComingBack());
    // A screen without a scene of its own leaves the music as it is.
    if (SceneName()) Audio().FadePlayMusic("map");
}

void LobbyMenuGameState::Exit() {
    isDataNew_ = false;
    // The menu may not exist, but the data counts as old even then.
    if (!controller_) return;
    pictures_.clear();
    // This comes before HideMenu, which gives the panels back and deactivates the menu.
    AddPictures(controller_->Object(), pictures_);
    std::erase_if(pictures_, [](const auto& picture) { return picture->NeedsLoading(); });  // wasn't drawn
    controller_->HideMenu();
}

void LobbyMenuGameState::HandleEscKey() {
    if (controller_) controller_->HandleEscKey();
}

}  // namespace Qarn
