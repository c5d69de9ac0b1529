#include "screens/clans/ClanCreatePlayer.h"

#include "cards/avatar/AvatarUtils.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "save/PlayerSaveData.h"

namespace Qarn {

ENGINE_COMPONENT(ClanCreatePlayer);

void ClanCreatePlayer::OnCreate() { Part<Engine::Button>("Create").Clicked.Add(this, &ClanCreatePlayer::CbCreate); }

void ClanCreatePlayer::CbCreate() const {
    const std::string name = Part<Engine::TextInput>("Name").Text();
    const AvatarSaveData& avatar = GameManager::PlayerSave()->GetAvatarSaveData();
    // Without a name, the server would keep the old one.
    Server()
        .ClanPlayerUpdate({.name = name.empty() ? " " : name,
                           .avatarLevel = avatar.GetAvatarLevel(),
                           .avatarEquipment = AvatarUtils::GetAvatarSetupString(avatar.GetAvatarSetup())})
        .Then([name](const ClanPlayer&) { PlayerLogEntries::Add({.command = "ClanCreatePlayer", .target1 = name}); })
        .Catch([](std::exception_ptr) {});
}

}  // namespace Qarn
