#pragma once

#include <vector>

#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "screens/clans/ClanPanel.h"

namespace Qarn {

// Panel with the clans that the player can join. The server refuses what isn't allowed.
class ClanListPanel final : public ClanPanel {
public:
    void OnCreate() override;
    void OnEnable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ListAllClans();
    void ListClans(std::string name);
    void UpdateClanList(const std::vector<Clan>& clans);
    void ApplyToClan(const Clan& clan);

    Engine::Template itemPrefab_;
    Engine::Tween search_;  // waits until a tap that has ended the edit is over
    int question_ = 0;      // only the answer to the latest one is shown
};

}  // namespace Qarn
