/*
 * Draws many quests from a template and compares the set of different results with the quests that
 * are possible. Templates choose at random, but must leave out what the player can't do, such as
 * using a card that isn't owned. The fixture's player therefore has a single card, a common archer
 * tower.
 */
#include "quests/QuestTemplate.h"

#include <gmock/gmock.h>

#include <set>
#include <string>

#include "quests/Quest.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using testing::UnorderedElementsAre;

class QuestTemplateTest : public SaveTest {
protected:
    QuestTemplateTest() {
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
        // The card table has to be configured first, since the library is asked here for a
        // descriptor from it.
        GameManager& game = *GameManager::Instance();
        Document().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
            game.FuseEvolveCardLibrary()->GetCardDescriptor({CardBaseId::TOWER_ARCHER, CardRarity::COMMON}));
    }

    // Returns all quests that the template makes, or "" for none.
    static std::set<std::string> Draw(const std::string& json) {
        QuestTemplate questTemplate;
        questTemplate.Load(ParseJson(json));
        std::set<std::string> quests;
        // With 200 draws it is practically impossible to miss one of two or three results, so the
        // whole set can be compared.
        for (int i = 0; i < 200; ++i) {
            const auto quest = questTemplate.CreateQuest();
            quests.insert(quest ? PrintJson(quest->Save()) : "");
        }
        return quests;
    }
};

TEST_F(QuestTemplateTest, MakesQuestsThatThePlayerCanDo) {
    // The total is 10 plus a random part of up to 12, in steps of 5: 10, 15 or 20. A sum of 21 or
    // 22 must not become 25.
    EXPECT_THAT(Draw(R"({"Type": "Win", "TotalBase": 10, "TotalRand": 12, "TotalRound": 5})"),
                UnorderedElementsAre(R"({"Id":"win","Count":0,"Total":10})", R"({"Id":"win","Count":0,"Total":15})",
                                     R"({"Id":"win","Count":0,"Total":20})"));
    EXPECT_THAT(Draw(R"({"Type": "UseCard", "TotalBase": 3, "CardBaseIds": ["SPELL_FREEZE", "TOWER_ARCHER"]})"),
                UnorderedElementsAre(R"({"Id":"use_card","Count":0,"Total":3,"CardBaseId":"TOWER_ARCHER"})"));
    EXPECT_THAT(Draw(R"({"Type": "CompleteCampaign", "Campaigns": ["forest", "desert"]})"),
                UnorderedElementsAre(R"({"Id":"complete_campaign","CampaignId":"forest","Complete":false})",
                                     R"({"Id":"complete_campaign","CampaignId":"desert","Complete":false})"));
    for (const char* impossible :
         {R"({"Type": "UseCard", "CardBaseIds": ["SPELL_FREEZE"]})", R"({"Type": "Heal"})", R"({"Type": "Revive"})",
          R"({"Type": "KillType", "UnitTypeKeys": ["wolf/runner"]})", R"({"Type": "OpenChestType"})",
          R"({"Type": "UseCardGroup", "CardGroups": ["SPELL"]})"}) {
        // The set must hold the empty text alone, so not one of the draws may have made a quest.
        EXPECT_THAT(Draw(impossible), UnorderedElementsAre("")) << impossible;
    }
}

}  // namespace
}  // namespace Qarn
