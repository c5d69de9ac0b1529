/*
 * Lets several friends give to one request on a test server, and checks which of them the
 * request's item in the chat names. The newest come first, as many as fit into four lines.
 */
#include "screens/clans/ClanChatItem.h"

#include <gtest/gtest.h>

#include <iterator>
#include <list>
#include <string>

#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "support/ClanGame.h"

namespace Qarn {

class ClanChatItemTest : public testing::Test, protected ClanGame {};

TEST_F(ClanChatItemTest, TheLastWhoGaveAreListed) {
    Engine::Await(app, Game().ApiServer()->ClanRequestResource("iron_1", 7));
    Ask();
    ASSERT_EQ(Clans().ClanResourceRequests().size(), 1);
    const std::string request = std::to_string(Clans().ClanResourceRequests()[0].identifier);
    // A list doesn't move its elements when it grows, so the earlier devices stay where they are.
    std::list<TestDevice> friends;
    const auto give = [&](const char* name) {
        Join(friends.emplace_back(*server), name);
        friends.back().PostToClans("resources/donate", {{"ident", request}, {"count", "1"}});
    };
    for (const char* name : {"Bob", "Cid", "Dan", "Eve", "Fay", "Gus"}) give(name);
    // Number 3 is Eve. Her account is gone, so the four names below skip her, and Bob, who gave
    // first, no longer fits.
    std::next(friends.begin(), 3)->Post("/user/delete", "");
    Ask();

    auto& item = Instantiate(Engine::Template::Require("screens/Clans/Request")).Require<ClanChatItem>();
    const auto givers = [&] {
        item.Init(Clans().ClanResourceRequests()[0]);
        // The label is read only after all requests have been answered.
        Engine::StepWhile(app, [this] { return connection.open > 0; });
        app.Step(0.1f);
        return item.Part<Engine::Label>("Givers").Text();
    };
    EXPECT_EQ(givers(), "Gus: 1\nFay: 1\nDan: 1\nCid: 1");
    // Two lines for this name and one each for Gus and Fay make four, so Dan and Cid drop out.
    give("Hieronymus of the Valley");
    Ask();
    EXPECT_EQ(givers(), "Hieronymus of the Valley: 1\nGus: 1\nFay: 1") << "a long name takes two lines";
}

}  // namespace Qarn
