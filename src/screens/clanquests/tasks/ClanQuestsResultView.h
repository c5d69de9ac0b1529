#pragma once

#include "clans/ClanQuestsBattleReporter.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component of screens/ClanQuests/Result: the tasks to which a battle has added something. The bars grow while the
// player watches.
class ClanQuestsResultView final : public Engine::Component {
public:
    // Stays hidden if the battle has added nothing.
    void Show(const ClanQuestsBattleResultConfig& battle);

private:
    void GrowBars();
    // Others may have done a task meanwhile, so that less counts.
    void HandleAnswer(const ClanQuestsAnswer& answer);

    ClanQuestsBattleResultConfig battle_;
};

}  // namespace Qarn
