/*
 * Checks which board and which shop a player gets to see, given the active address of the clan,
 * the address in the save and the players on the board. A table goes through the situations of a
 * season and of its end, and each is checked again before anything is known and without a clan. A
 * second test follows the shop's address from one season to the next.
 */
#include "clans/ClanQuestsSituation.h"

#include <gtest/gtest.h>

namespace Qarn {
namespace {

using Board = ClanQuestsSituation::Board;
using Shop = ClanQuestsSituation::CQState;

// The order matters, as BoardWith computes the number of players from the distance to Nobody:
// Others is 1 and Everybody is 2, which fills the board.
enum Players { Unknown, Nobody, Others, Everybody };  // who takes part in the player's board, which has two places

std::shared_ptr<const ClanQuests> BoardWith(Players players) {
    // No quests at all means that the server hasn't answered yet, which is different from a board
    // without players.
    if (players == Unknown) return nullptr;
    auto quests = std::make_shared<ClanQuests>();
    quests->playersCap = 2;
    for (int i = 0; i < players - Nobody; ++i) {
        quests->players.push_back({"id", "Robin", ClanQuestsAvatarSetup(""), {}, false});
    }
    return quests;
}

struct Case {
    const char* name;
    ClanQuestsAddress active, saved;
    Players players = Others;
    bool takesPart = false;
    Board board;
    Shop shop;
};

// Season 5 is running. Configuration 9 isn't in the setup of this version, nor is a board without a stage.
TEST(ClanQuestsSituationTest, EachStateHasItsBoardAndItsShop) {
    // Several pairs differ only in whether the player takes part. With stage 2 active and stage 1
    // saved, a participant sees the completed board, while somebody from another clan is asked to
    // go on to the next stage.
    const Case cases[] = {
        {"no season", {}, {}, Unknown, false, Board::NoQuests, Shop::Inactive},
        {"a newer version has this season", {9, 5, 1}, {}, Unknown, false, Board::NoQuests, Shop::Inactive},
        {"the answer is late", {1, 5, 1}, {1, 5, 0}, Unknown, false, Board::Missing, Shop::ActiveNoParticipation},
        {"new on the board", {1, 5, 1}, {1, 5, 0}, Others, false, Board::Active, Shop::ActiveNoParticipation},
        {"takes part", {1, 5, 1}, {1, 5, 1}, Others, true, Board::Active, Shop::Active},
        {"full without the player", {1, 5, 1}, {1, 5, 0}, Everybody, false, Board::Full, Shop::ActiveNoParticipation},
        {"full with the player", {1, 5, 1}, {1, 5, 1}, Everybody, true, Board::Active, Shop::Active},
        {"the next board", {1, 5, 2}, {1, 5, 1}, Others, true, Board::Completed, Shop::Active},
        {"the next board, the answer is late", {1, 5, 2}, {1, 5, 1}, Unknown, true, Board::Missing, Shop::Active},
        {"changed the clan", {1, 5, 2}, {1, 5, 1}, Others, false, Board::NextStage, Shop::Active},
        {"a new season", {2, 5, 1}, {1, 4, 3}, Others, true, Board::Completed, Shop::Over},
        {"a new season in another clan", {2, 5, 1}, {1, 4, 3}, Others, false, Board::NextSeason, Shop::Over},
        {"a new season, on no board", {2, 5, 1}, {1, 4, 0}, Unknown, false, Board::NextSeason, Shop::Inactive},
        {"a new season, of another version", {2, 5, 1}, {9, 4, 3}, Unknown, false, Board::NextSeason, Shop::Inactive},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        ClanQuestsSituation now{.isMember = true, .isKnown = true, .active = each.active, .saved = each.saved};
        const auto isSupported = [](const ClanQuestsAddress& a) { return a.IsValid() && a.configuration < 9; };
        now.isActiveSupported = isSupported(each.active);
        now.isSavedSupported = isSupported(each.saved);
        now.isSeasonRunning = each.active.season > 0;
        // The cast is allowed because BoardWith has created the object without const.
        auto quests = std::const_pointer_cast<ClanQuests>(BoardWith(each.players));
        // Only the first player can be the user, so a full board stays Full unless that one is
        // marked.
        if (quests && each.takesPart) quests->players.front().playerIsSelf = true;
        now.quests = quests;
        EXPECT_EQ(now.BoardState(), each.board);
        EXPECT_EQ(now.ShopState(), each.shop);
        // These two come last because they override all the rest. Without an answer the board is
        // Missing whatever the addresses say, and without a clan the shop is closed in each case.
        now.isKnown = false;  // right after the login
        EXPECT_EQ(now.BoardState(), Board::Missing);
        now.isMember = false;
        EXPECT_EQ(now.ShopState(), Shop::NoClan);
    }
}

// Who finds the shop after the season's end can still spend credits, but only on what they saw.
TEST(ClanQuestsSituationTest, TheShopSellsWhatBelongsToThePlayersBoard) {
    ClanQuestsSituation now{.isMember = true, .isKnown = true, .active = {1, 5, 2}, .saved = {1, 5, 1}};
    now.isActiveSupported = now.isSavedSupported = now.isSeasonRunning = true;
    // The clan has moved on to stage 2, but the shop stays with the player's stage 1. Both belong
    // to season 5, so there is no new season.
    EXPECT_EQ(now.ShopAddress(), now.saved);
    EXPECT_FALSE(now.HasNewSeason());
    now.active = {1, 6, 1};
    EXPECT_EQ(now.ShopAddress(), now.saved);
    EXPECT_TRUE(now.HasNewSeason());
    EXPECT_FALSE(now.CanLeaveSeason()) << "there may be rewards on the last board";
    now.quests = BoardWith(Others);
    EXPECT_TRUE(now.CanLeaveSeason());
    // Without a saved board there is nothing to leave, so the shop turns to the active address and
    // no new season is announced.
    now.saved = {};
    now.isSavedSupported = false;
    EXPECT_EQ(now.ShopAddress(), now.active);
    EXPECT_FALSE(now.HasNewSeason());
}

}  // namespace
}  // namespace Qarn
