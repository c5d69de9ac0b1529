#include "clans/ClanManager.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "support/ClanGame.h"

namespace Qarn {
namespace {

class ClanManagerTest : public testing::Test, protected ClanGame {};

TEST_F(ClanManagerTest, FetchesWhatIsNewUntilItIsThere) {
    using Paths = std::vector<std::string>;
    EXPECT_EQ(Clans().ClanPlayers().size(), 2u);
    Ask();
    EXPECT_EQ(connection.paths, Paths{"/clans/summary"}) << "nothing is new";

    Say("Hello");
    connection.lostAnswer = "/clans/messages";
    Ask();
    EXPECT_NE(Clans().ClanMessages().back().text, "Hello");
    connection.lostAnswer.clear();
    Ask();
    EXPECT_EQ(Clans().ClanMessages().back().text, "Hello");
    EXPECT_EQ(connection.paths, (Paths{"/clans/summary", "/clans/messages"}));
}

}  // namespace
}  // namespace Qarn
