/*
 * Checks the order, the length and the marking of the list of contributors to a clan task. Numbers
 * are turned into players, and the resulting list into one line of text, so that a case fits on a
 * line.
 */
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"

#include <gmock/gmock.h>

namespace Qarn {
namespace {

using Contributor = ClanQuestsTaskDetailsPopup::Contributor;

// Who has done so much for the first task. A negative number is the player.
ClanQuests WithValues(const std::vector<std::int64_t>& values) {
    ClanQuests quests;
    for (const std::int64_t value : values) {
        const std::int64_t done = std::abs(value);
        // The sign only sets isSelf, the amount is positive: -25 becomes the player "P25" with 25
        // done.
        quests.players.push_back({"", "P" + std::to_string(done), ClanQuestsAvatarSetup(""), {}, value < 0});
        quests.players.back().board.GetOrCreateSlot(0, 0) = done;
    }
    return quests;
}

std::string ListOf(const std::vector<std::int64_t>& values) {
    std::string list;
    for (const Contributor& each : ClanQuestsTaskDetailsPopup::ListContributors(WithValues(values), 0, 0)) {
        list += each.username + (each.isSelf ? "* " : " ");
    }
    return list;
}

TEST(ClanQuestsTaskDetailsPopupTest, TheBestContributorsComeFirstAndThePlayerIsAmongThem) {
    EXPECT_EQ(ListOf({}), "");
    EXPECT_EQ(ListOf({0, 0}), "");
    EXPECT_EQ(ListOf({40, -25, 10, 0}), "P40 P25* P10 ");
    EXPECT_EQ(ListOf({1, 2, 3, 4, 5, 6, 7}), "P7 P6 P5 P4 P3 ");
    // Five are listed at most. A player further down is added after an entry named "-", while one
    // in fifth place, as below, needs none.
    EXPECT_EQ(ListOf({-1, 2, 3, 4, 5, 6, 7}), "P7 P6 P5 P4 P3 - P1* ");
    EXPECT_EQ(ListOf({-3, 4, 5, 6, 7}), "P7 P6 P5 P4 P3* ");
}

}  // namespace
}  // namespace Qarn
