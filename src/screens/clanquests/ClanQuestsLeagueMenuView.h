#pragma once

#include <cstdint>

#include "engine/templates/Template.h"
#include "screens/clanquests/ClanQuestsPanel.h"

namespace Qarn {

// Panel with all leagues and what they pay for a whole board, the highest first. A tap shows the tasks of a league.
class ClanQuestsLeagueMenuView final : public ClanQuestsPanel {
public:
    void OnEnable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void CreateItems();
    static void OpenLeague(std::int32_t league);

    Engine::Template leaguePrefab_;
};

}  // namespace Qarn
