#pragma once

#include <cstdint>
#include <vector>

#include "clans/ClanQuests.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct UnitType;

// Shows a whole board: what a league asks for, or how far the clan is before a battle.
class ClanQuestsBoardPopup final : public CustomClosablePopup {
public:
    void InitAsLeague(const ClanQuestsSetupBoard& board, std::int32_t league);
    // With the enemies that wait in the arena.
    void InitAsScout(const ClanQuestsSetupBoard& board, const std::vector<const UnitType*>& enemies,
                     const ClanQuests& quests);

private:
    void Draw(const ClanQuestsSetupBoard& board, const ClanQuests* quests);
};

ClanQuestsBoardPopup& OpenClanQuestsLeaguePopup(const ClanQuestsSetupBoard& board, std::int32_t league);
ClanQuestsBoardPopup& OpenClanQuestsScoutPopup(const ClanQuestsSetupBoard& board,
                                               const std::vector<const UnitType*>& enemies, const ClanQuests& quests);

}  // namespace Qarn
