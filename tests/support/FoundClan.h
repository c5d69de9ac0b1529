#pragma once

#include <cstdint>

#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {

// The player, whose name is Robin, has beaten the first boss, and founds the clan Geese.
inline void FoundClan(Engine::App& app, std::int32_t avatarLevel) {
    GameManager::PlayerSave()->GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    DefaultApiServer& server = *GameManager::Instance()->ApiServer();
    Engine::Await(app, server.ClanPlayerUpdate({.name = "Robin", .avatarLevel = avatarLevel, .avatarEquipment = {}}));
    Engine::Await(app, server.ClanCreate({.name = "Geese",
                                          .description = {},
                                          .joinPolicy = ClanJoinPolicy::Open,
                                          .locale = "en",
                                          .emblem = "000000000000"}));
}

}  // namespace Qarn
