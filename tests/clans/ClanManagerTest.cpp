/*
 * Checks how the clan manager keeps up with the server by polling, and that gifts are booked once
 * even if answers get lost or the player taps twice. Ask makes the client poll: it fetches a
 * summary, and then the details that are new. A second device on the same server plays the other
 * clan member. Payments and arrivals reach the save through these polls and not at the moment of
 * the tap, so the tests ask several times before they count materials.
 */
#include "clans/ClanManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "cards/chests/ChestOpener.h"
#include "config/ClanConfig.h"
#include "support/ClanGame.h"

namespace Qarn {
namespace {

class ClanManagerTest : public testing::Test, protected ClanGame {};

TEST_F(ClanManagerTest, FetchesWhatIsNewUntilItIsThere) {
    using Paths = std::vector<std::string>;
    EXPECT_EQ(Clans().ClanPlayers().size(), 2u);
    Ask();
    EXPECT_EQ(connection.paths, Paths{"/clans/summary"}) << "nothing is new";
    // At this interval a poll makes a second request although nothing is new. The interval is set
    // back afterwards, so that the paths compared at the end hold only what the new message
    // causes.
    Clans().SetPingInterval(ClanPingInterval::InClan);
    Ask();
    EXPECT_EQ(connection.paths.size(), 2u) << "who was seen last";
    Clans().SetPingInterval(ClanPingInterval::InLobby);

    Say("Hello");
    // The summary arrives but the messages don't. The manager must not take them as seen, or the
    // next poll wouldn't fetch them again.
    connection.lostAnswer = "/clans/messages";
    Ask();
    EXPECT_NE(Clans().ClanMessages().back().text, "Hello");
    connection.lostAnswer.clear();
    Ask();
    EXPECT_EQ(Clans().ClanMessages().back().text, "Hello");
    // The paths are those of the last poll only, not of the whole test.
    EXPECT_EQ(connection.paths, (Paths{"/clans/summary", "/clans/messages"}));
}

TEST_F(ClanManagerTest, GiftsArePaidAndArriveOnce) {
    using enum MaterialId;
    PlayerSaveData& save = *GameManager::PlayerSave();
    save.AddMaterial(QUARTZ_1, 30);
    const std::int32_t gold = save.GetCurrency(CurrencyType::Gold), iron = save.GetMaterial(IRON_1);
    friendly->PostToClans("resources/request", {{"material_key", "quartz_1"}, {"max", "10"}});
    // Goes straight to the server and past the manager, so the save can learn of the own request
    // only from the next poll.
    Game().ApiServer()->ClanRequestResource("iron_1", 5).Catch([](std::exception_ptr) {});
    Ask();
    ASSERT_EQ(Clans().ClanResourceRequests().size(), 2u);
    EXPECT_FALSE(save.GetClanSaveData().HasResourceRequestAvailable()) << "also after a lost answer";
    const auto isOwn = [](const ClanResourceRequest& request) { return request.senderName == "Robin"; };
    // Both iterators point into the manager's list, which a poll can replace. They are used only
    // before the next Ask.
    const auto own = std::ranges::find_if(Clans().ClanResourceRequests(), isOwn);
    const auto other = std::ranges::find_if_not(Clans().ClanResourceRequests(), isOwn);

    // The server gets the gift, but its answer is lost. An impatient player taps twice.
    connection.lostAnswer = "/clans/resources/donate";
    for (int i = 0; i < 2; ++i) Clans().Donate(*other);
    friendly->PostToClans("resources/donate", {{"ident", std::to_string(own->identifier)}, {"count", "5"}});
    for (int i = 0; i < 3; ++i) Ask();
    // Two taps and a lost answer cost 10 of the 30 QUARTZ_1 once. They bring 10 tokens and 20 gold
    // once, and the 5 IRON_1 of the friend arrive once, although there are three polls.
    EXPECT_EQ(save.GetMaterial(QUARTZ_1), 20);
    EXPECT_EQ(save.GetMaterial(TOKEN_CLAN_1), 10);
    EXPECT_EQ(save.GetCurrency(CurrencyType::Gold), gold + 20);
    EXPECT_EQ(save.GetMaterial(IRON_1), iron + 5);

    // Enough tokens bring the clan's chest.
    ChestsSaveData& chests = save.GetChestsSaveData();
    EXPECT_EQ(chests.GetClaimableCount(ChestId::CLAN_TOKEN_1), 0);
    // The gift has already brought 10 tokens, so this makes exactly the price of one chest, and
    // claiming it leaves 0.
    save.AddMaterial(TOKEN_CLAN_1, ClanConfig::ClanChestTokenPrice - 10);
    chests.Claim(ChestId::CLAN_TOKEN_1);
    EXPECT_FALSE(ChestOpener::Open(ChestId::CLAN_TOKEN_1, 1).rewards.empty());
    EXPECT_EQ(save.GetMaterial(TOKEN_CLAN_1), 0);
}

// The player pays when the next summary comes. Until then, the materials are still there.
TEST_F(ClanManagerTest, WhoGivesToSeveralAtOnceGivesNothingTwice) {
    PlayerSaveData& save = *GameManager::PlayerSave();
    save.AddMaterial(MaterialId::QUARTZ_1, 15);
    TestDevice ben(*server), cem(*server);
    Join(ben, "Ben");
    Join(cem, "Cem");
    for (TestDevice* device : {&*friendly, &ben, &cem}) {
        device->PostToClans("resources/request", {{"material_key", "quartz_1"}, {"max", "10"}});
    }
    Ask();
    // A copy, so that the loop and the check of requests[2] don't depend on the manager's list
    // staying the same.
    const std::vector<ClanResourceRequest> requests = Clans().ClanResourceRequests();
    ASSERT_EQ(requests.size(), 3u);
    for (const ClanResourceRequest& request : requests) Clans().Donate(request);
    EXPECT_TRUE(Clans().IsGiving(requests[2])) << "its button tells that";
    for (int i = 0; i < 3; ++i) Ask();
    EXPECT_EQ(save.GetMaterial(MaterialId::QUARTZ_1), 0);
    std::vector<std::int32_t> given;
    for (const ClanResourceRequest& request : Clans().ClanResourceRequests()) {
        given.push_back(request.count);
        EXPECT_FALSE(Clans().IsGiving(request));
    }
    // The 15 QUARTZ_1 are shared out in the order of the gifts: 10 for the first, the remaining 5
    // for the second and none for the third. After the polls no gift is still under way, not even
    // the one that gave nothing.
    EXPECT_EQ(given, (std::vector<std::int32_t>{10, 5, 0}));
}

}  // namespace
}  // namespace Qarn
