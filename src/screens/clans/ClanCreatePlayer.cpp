#include "screens/clans/ClanCreatePlayer.h"

#include "cards/avatar/AvatarUtils.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(ClanCreatePlayer);

// The game tells the player why the server refuses a name, and what ends the session. It sends such requests by itself,
// too, so it says nothing of other failures.
static bool HasBeenTold(const std::exception_ptr& error) {
    const NetworkFailureCode code = FailureCodeOf(error);
    if (code == NetworkFailureCode::GenericNetworkFailure) return false;
    try {
        std::rethrow_exception(error);
    } catch (const ClanException&) {
        return true;
    } catch (...) {
        return code != NetworkFailureCode::GenericServerFailure;
    }
}

void ClanCreatePlayer::OnCreate() { Part<Engine::Button>("Create").Clicked.Add(this, &ClanCreatePlayer::CbCreate); }

void ClanCreatePlayer::CbCreate() const {
    const std::string name = Part<Engine::TextInput>("Name").Text();
    const AvatarSaveData& avatar = PlayerSave().GetAvatarSaveData();
    // Without a name, the server would keep the old one.
    Server()
        .ClanPlayerUpdate({.name = name.empty() ? " " : name,
                           .avatarLevel = avatar.GetAvatarLevel(),
                           .avatarEquipment = AvatarUtils::GetAvatarSetupString(avatar.GetAvatarSetup())})
        .Then([name](const ClanPlayer&) { PlayerLogEntries::Add({.command = "ClanCreatePlayer", .target1 = name}); })
        .Catch(this, [this](const std::exception_ptr& error) {
            if (!Object().IsActive()) return;  // the server has taken the name, and only its answer was lost
            if (HasBeenTold(error)) return;
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"APP_UI_NETWORK_ERROR_TITLE"}, {"APP_UI_NETWORK_ERROR_TEXT"}});
        });
}

}  // namespace Qarn
