#pragma once

#include "clans/ClanQuestsManager.h"
#include "engine/text/Label.h"
#include "shell/GameManager.h"

namespace Qarn {

// Names the season and the league of a board.
inline void ShowLeague(Engine::Label& label, const ClanQuestsAddress& board) {
    const ClanQuestsSetupData& setup = GameManager::Instance()->ClanQuestsManager()->SetupData();
    label.SetKey({"UI_CLANLAYER_QUESTS_SEASON_%1$@_LEAGUE_%2$d"},
                 {setup.GetSeasonNameForAddress(board), setup.GetLeagueForAddress(board)});
}

}  // namespace Qarn
