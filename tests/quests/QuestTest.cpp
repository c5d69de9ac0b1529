#include "quests/Quest.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"

namespace Qarn {
namespace {

TEST(Quest, IsSavedAsItWasLoaded) {
    const struct {
        const char* json;
        bool isCompleted;
    } cases[] = {
        {R"({"Id":"kill","Count":4,"Total":5})", false},
        {R"({"Id":"kill_faction_card","Count":5,"Total":5,"Faction":"YETI","CardBaseId":"TOWER_ARCHER"})", true},
        {R"({"Id":"fuse_rarity_max","Count":0,"Total":1,"CardRarity":"RARE"})", false},
        {R"({"Id":"uses_card_group_single","Count":0,"Total":1,"CardGroup":"SPELL","UsesCount":3})", false},
        {R"({"Id":"complete_campaign","CampaignId":"meadow","Complete":true})", true},
        {R"({"Id":"link_account","Complete":false})", false},
    };
    for (const auto& [json, isCompleted] : cases) {
        const auto quest = Quest::CreateFromJson(ParseJson(json));
        ASSERT_TRUE(quest) << json;
        EXPECT_EQ(PrintJson(quest->Save()), json);
        EXPECT_EQ(quest->IsCompleted(), isCompleted) << json;
    }
    EXPECT_FALSE(Quest::CreateFromJson(ParseJson(R"({"Id":"Kill"})")));
}

}  // namespace
}  // namespace Qarn
