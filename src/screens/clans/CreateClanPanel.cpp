/*
 * Sends the details entered for a new clan to the server, or returns to the list on cancel. The
 * panel opens no chat after success: the controller does so once the player's record says Member.
 */
#include "screens/clans/CreateClanPanel.h"

#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "screens/clans/ClanInfoDetails.h"
#include "shell/Game.h"

namespace Qarn {

ENGINE_COMPONENT(CreateClanPanel);

void CreateClanPanel::OnCreate() {
    Part<Engine::Button>("Create").Clicked.Add(this, &CreateClanPanel::CbBtnCreate);
    Part<Engine::Button>("Cancel").Clicked.Add(this, [this] { SwitchView(View::LIST); });
    // Done once here and not in OnEnable, which just refreshes the levels.
    if (GameManager::PlayerSave()) Part<ClanInfoDetails>("Details").Init();
}

void CreateClanPanel::OnEnable() {
    if (!GameManager::PlayerSave()) return;  // where all templates are shown
    // Read at each opening, since the player may have levelled up meanwhile.
    const std::int32_t level = AvatarLevel();
    auto& details = Part<ClanInfoDetails>("Details");
    details.SetMaxAvatarLevel(level);
    details.SetAvatarLevel(level);
}

void CreateClanPanel::CbBtnCreate() const {
    Server()
        .ClanCreate(Part<ClanInfoDetails>("Details").Info())
        .Then([](const Clan& clan) { PlayerLogEntries::Add({.command = "ClanCreateClan", .target1 = clan.LogName()}); })
        .Catch([](std::exception_ptr) {});
}

}  // namespace Qarn
