#include "engine/platform/Window.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "network/RemotePlayerSaveManager.h"
#include "shell/GameManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

// Component of a button that shows the player's ID, and copies it for the support.
class CopyUserIdButton final : public Engine::Component {
    void OnEnable() override { Object().GetInChildren<Engine::Label>()->SetKey({"APP_UI_USER_ID"}, {UserId()}); }
    void OnCreate() override {
        Object().Require<Engine::Button>().Clicked.Add(this, [this] {
            if (UserId().empty()) return;
            Engine::Window::CopyText(UserId());
            UI::TooltipManager::Instance()->OpenTooltipLayout(
                UI::TextMessageConfig{{}, {"UI_SETTINGS_NOTIFICATION_COPY_USER_ID"}}, Object().GetRectTransform());
        });
    }
    static std::string UserId() {
        const GameManager* game = GameManager::Instance();  // null where all templates are shown
        const RemotePlayerSaveManager* saves = game ? game->PlayerSaveManager() : nullptr;
        return saves ? saves->GetUserId() : "";
    }
};

ENGINE_COMPONENT(CopyUserIdButton);

}  // namespace Qarn
