#pragma once

#include <cstddef>

#include "clans/ClanQuestsBattleReporter.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component of screens/ClanQuests/Result: the clan's board after a battle. The tasks to which it has added something
// light up, and their bars grow while the player watches.
class ClanQuestsResultView final : public Engine::Component {
public:
    void Show(const ClanQuestsBattleResultConfig& battle);

private:
    void GrowBars();
    void GrowBar(std::size_t row, std::size_t index);
    // Others may have done a task meanwhile, so that less counts. Nothing counts if the server refuses the battle.
    void HandleAnswer(const ClanQuestsAnswer& answer);

    ClanQuestsBattleResultConfig battle_;
    bool hasGrown_ = false;
};

}  // namespace Qarn
