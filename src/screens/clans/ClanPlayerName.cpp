/*
 * Keeps a name and a rank label in step with the clan manager's player record, redrawing on
 * creation and at each update.
 */
#include "screens/clans/ClanPlayerName.h"

#include "clans/ClanManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(ClanPlayerName);

void ClanPlayerName::OnCreate() {
    ClanManager* clans = GameManager::Instance() ? GameManager::Instance()->ClanManager() : nullptr;
    if (!clans) return;  // where all templates are shown
    clans->ClanPlayerUpdated.Add(this, [this] { Fix(); });
    // A record may be there already, without another update soon.
    Fix();
}

void ClanPlayerName::Fix() const {
    const ClanPlayer* player = Clans().ClanPlayer();
    // Without a record, the labels stay as they are.
    if (!player) return;
    Part<Engine::Label>("Name").SetKey({"UI_CLANLAYER_PLAYER_NAME"}, {player->name});
    Part("Rank").SetActive(player->rank != ClanPlayerRank::Undefined);
    Part<Engine::Label>("Rank").SetKey({ToLocalizationKey(player->rank)});
}

}  // namespace Qarn
