#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "clans/ClanQuests.h"
#include "clans/ClanQuestsManager.h"
#include "engine/async/Promise.h"
#include "engine/base/Ref.h"
#include "quests/QuestReport.h"

namespace Qarn {

// What a battle has done for the clan's board, for its result screen.
struct ClanQuestsBattleResultConfig {
    ClanQuestsSetupBoard setup;
    ClanQuestsBoard others, mine;  // before the battle: what the other members have done, and the player
    ClanQuestsBoard increment;     // what the battle adds, as far as it was still to do
    // What the server says to it, which may take long. None if there was nothing to send.
    std::optional<Engine::Promise<ClanQuestsAnswer>> answer;
};

// Counts what the player does in a battle for each task on the clan's board:
//
//   fight.Reported.Add(&reporter, &ClanQuestsBattleReporter::Report);
class ClanQuestsBattleReporter final : public Engine::WeakTarget {
public:
    explicit ClanQuestsBattleReporter(ClanQuestsSetupBoard boardSetup);

    void Report(const QuestReport& report);
    // The battle has ended, or the player leaves it: sends to the clan's board what it still needs, and begins to count
    // anew. Takes the board as it was when the battle began.
    ClanQuestsBattleResultConfig CalculateClanQuestsIncrements(const ClanQuests& quests);

private:
    struct Counter {
        const ClanQuestsSetupQuest* quest;
        std::size_t row, slot;
        std::int64_t count;
    };

    const ClanQuestsSetupBoard boardSetup_;
    std::vector<Counter> counters_;
};

}  // namespace Qarn
