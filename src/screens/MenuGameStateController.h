#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/presentation/SpriteProvider.h"
#include "screens/MenuViewConfig.h"

namespace Qarn {

struct IGameStateData;

// Base class of the lobby's screens: a component at the root of the screen's template. The template's path is that of
// its GameStateId, such as "screens/Quests/Quests", and LobbyMenuGameState shows and hides it. While it is shown,
// popups and tooltips open inside it.
class MenuGameStateController : public Engine::Component {
public:
    // The panels that PanelsManager lends to the screen while it is shown.
    virtual MenuViewConfig ViewConfig() const;
    // The sheets of pictures that the template doesn't name, such as those of rows. They are loaded before ShowMenu.
    const std::vector<Brimwick::SpriteSheet>& Sheets() const { return sheets_; }

    // What the player has chosen for this screen. Called before ShowMenu, if there is something. After a battle, it is
    // what they chose before.
    virtual void ObtainData(const std::shared_ptr<IGameStateData>& /*data*/) {}
    // Called before ShowMenu if the loading screen covers everything. It stays until the promise is settled.
    virtual Engine::Promise<> Prepare() { return Engine::Promise<>::Resolved(); }
    virtual void ShowMenu();
    virtual void HideMenu();
    // Does what the back button does.
    virtual void HandleEscKey();

    void Fields(Engine::FieldReader& f) override;

protected:
    // Replaces the title that the template sets, before ShowMenu.
    void SetTitle(Engine::TextKey title) { title_ = std::move(title); }

private:
    MenuViewPreset panels_ = MenuViewPreset::CommonLobby;
    Engine::TextKey title_;
    std::vector<Brimwick::SpriteSheet> sheets_;
    Engine::Ref<Engine::SceneObject> panelsRoot_;  // in front of the screen, but behind its popups
};

}  // namespace Qarn
