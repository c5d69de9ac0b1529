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
    Engine::Await(app, Game().ApiServer()->ClanRequestResource("iron_1", 6));
    Ask();
    ASSERT_EQ(Clans().ClanResourceRequests().size(), 1);
    const std::string request = std::to_string(Clans().ClanResourceRequests()[0].identifier);
    std::list<TestDevice> friends;
    for (const char* name : {"Bob", "Cid", "Dan", "Eve", "Fay", "Gus"}) {
        Join(friends.emplace_back(*server), name);
        friends.back().PostToClans("resources/donate", {{"ident", request}, {"count", "1"}});
    }
    std::next(friends.begin(), 3)->Post("/user/delete", "");
    Ask();

    auto& item = Instantiate(Engine::Template::Require("screens/Clans/Request")).Require<ClanChatItem>();
    item.Init(Clans().ClanResourceRequests()[0]);
    Engine::StepWhile(app, [this] { return connection.open > 0; });
    app.Step(0.1f);
    EXPECT_EQ(item.Part<Engine::Label>("Givers").Text(), "Gus: 1\nFay: 1\nDan: 1\nCid: 1");
}

}  // namespace Qarn
