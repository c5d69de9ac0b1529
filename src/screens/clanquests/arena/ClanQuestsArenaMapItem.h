#pragma once

#include <memory>
#include <vector>

#include "battle/ClanQuestsBattleLocation.h"
#include "engine/async/Routine.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

class MiniMapController;
struct UnitType;

// Component of screens/ClanQuests/Arena: an arena with its map, the affinities that it favours, who waits there, and
// what a battle brings at least.
class ClanQuestsArenaMapItem final : public Engine::Component {
public:
    static constexpr float ANIMATION_DURATION = 0.1f;

    Engine::Event<ClanQuestsArenaMapItem&> Clicked;

    void Init(std::shared_ptr<ClanQuestsBattleLocation> location, MiniMapController& miniMaps);
    const std::shared_ptr<ClanQuestsBattleLocation>& Location() const { return location_; }
    // The chosen one is golden and larger.
    void PlaySelectAnimation(bool isSelected);

    void OnCreate() override;

private:
    void DrawRewards() const;
    // Shows three of them, bosses first.
    Engine::Routine DrawEnemies(std::vector<const UnitType*> enemies) const;
    Engine::Routine DrawMiniMap(MiniMapController& miniMaps);
    bool IsForVips() const;

    std::shared_ptr<ClanQuestsBattleLocation> location_;
};

}  // namespace Qarn
