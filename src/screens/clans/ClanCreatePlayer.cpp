#include "screens/clans/ClanCreatePlayer.h"

#include "cards/avatar/AvatarUtils.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(ClanCreatePlayer);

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
        .Catch(this, [this](std::exception_ptr error) {
            if (!Object().IsActive()) return;  // the server has taken the name, and only its answer was lost
            // The game has told the player why the server refuses a name. It sends such requests by itself, too, so it
            // says nothing if there is no answer.
            if (FailureCodeOf(std::move(error)) != NetworkFailureCode::GenericNetworkFailure) return;
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"APP_UI_NETWORK_ERROR_TITLE"}, {"APP_UI_NETWORK_ERROR_TEXT"}});
        });
}

}  // namespace Qarn
