/*
 * Counts each report of a battle for the quests on a board, and cuts the counts to what the board
 * still needs only at the end. The totals come from the setup kept here, the progress from the
 * quests that are passed in. What remains goes to ClanQuestsManager, whose promise is returned
 * together with the boards.
 */
#include "clans/ClanQuestsBattleReporter.h"

#include <algorithm>
#include <utility>

#include "shell/GameManager.h"

namespace Qarn {

ClanQuestsBattleReporter::ClanQuestsBattleReporter(ClanQuestsSetupBoard boardSetup)
    : boardSetup_(std::move(boardSetup)) {
    boardSetup_.Iterate([&](const ClanQuestsSetupSlot& setup, std::size_t row, std::size_t slot) {
        if (!setup.quest->IsBlank()) counters_.push_back({setup.quest, row, slot, 0});
    });
}

void ClanQuestsBattleReporter::Report(const QuestReport& report) {
    for (Counter& counter : counters_) counter.count += counter.quest->Count(report);
}

ClanQuestsBattleResultConfig ClanQuestsBattleReporter::CalculateClanQuestsIncrements(const ClanQuests& quests) {
    const ClanQuestsBoard done = quests.GetSumBoardState();
    ClanQuestsBattleResultConfig result{
        .setup = boardSetup_, .others = done, .mine = quests.GetContributionBoard(), .increment = {}, .answer = {}};
    // The sum includes the player's own part: if 8 are done, 3 of them by the player, 5 remain for
    // the others.
    result.mine.Iterate([&](std::int64_t value, std::size_t row, std::size_t slot) {
        result.others.GetOrCreateSlot(row, slot) -= value;
    });
    for (Counter& counter : counters_) {
        // With a total of 10 and 8 done, a count of 5 becomes 2. If more than the total is done,
        // the bound is 0 instead of negative. The exchange resets the counter in any case, so a
        // second call doesn't send the same work again.
        const std::int64_t toDo = counter.quest->total - done.GetValueForRow(counter.row, counter.slot);
        const std::int64_t count =
            std::clamp<std::int64_t>(std::exchange(counter.count, 0), 0, std::max<std::int64_t>(toDo, 0));
        if (count > 0) result.increment.GetOrCreateSlot(counter.row, counter.slot) = count;
    }
    if (!result.increment.IsEmpty()) {
        result.answer =
            GameManager::Instance()->ClanQuestsManager()->ClanQuestsTransmitIncrement(quests, result.increment);
    }
    return result;
}

}  // namespace Qarn
