/*
 * Tests which benefits are listed when the VIP level rises, and whether they count as new features
 * or as daily perks. The fixture configures a small table of levels, and Describe turns a result
 * into one line of text, which the tests compare.
 */
#include "ui/vip/VipBenefits.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "support/SaveTest.h"

namespace Qarn {
namespace {

class VipBenefitsTest : public SaveTest {
protected:
    VipBenefitsTest() {
        // The position in the list is the level, starting at 0. Levels 1 and 2 are equal, so level
        // 2 lists nothing. Level 3 lowers the energy bonus from 10 to 8, which isn't listed as a
        // step from level 2, but is as a leap from level 0, where it was 5.
        Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [
            {"EnergyCapBonus": 5},
            {"EnergyCapBonus": 10, "DailyRaidResets": 1, "QuestSlots": 1, "SmartFill": true},
            {"EnergyCapBonus": 10, "DailyRaidResets": 1, "QuestSlots": 1, "SmartFill": true},
            {"EnergyCapBonus": 8, "DailyRaidResets": 3, "MissionSlots": 1, "QuestSlots": 2, "SmartFill": true},
            {"EnergyCapBonus": 20, "DailyRaidResets": 4, "MissionSlots": 2, "QuestSlots": 2, "SmartFill": true}]})");
    }
    static std::string Describe(const VipBenefits& benefits) {
        std::string text;
        const auto add = [&](char kind, const std::vector<VipBenefit>& list) {
            for (const VipBenefit& benefit : list) {
                // The size of the literal includes its terminating zero, hence the 1.
                // "UI_VIP_QUEST_SLOTS" becomes "QUEST_SLOTS".
                text += fmt::format("{}{} {}, ", kind, benefit.key.substr(sizeof("UI_VIP_") - 1), benefit.total);
            }
        };
        add('+', benefits.newFeatures);
        add('=', benefits.dailyPerks);
        return text;
    }
};

TEST_F(VipBenefitsTest, EachLevelListsWhatRises) {
    // Shared by all levels, since earlier calls matter: MISSION_SLOTS 2 is a daily perk here, but
    // a new feature in the next test, which starts afresh at level 3.
    VipBenefitCategorizer categorizer;
    const char* const expected[] = {"+DAILY_RAID_RESETS 1, +QUEST_SLOTS 1, +SMART_FILL 1, =ENERGY_CAP_BONUS 10, ", "",
                                    "+QUEST_SLOTS 2, +MISSION_SLOTS 1, =DAILY_RAID_RESETS 3, ",
                                    "=ENERGY_CAP_BONUS 20, =DAILY_RAID_RESETS 4, =MISSION_SLOTS 2, ", ""};
    for (int level = 1; const char* text : expected) {
        EXPECT_EQ(Describe(categorizer.GetNewFeaturesAndDailys(level - 1, level)), text) << level;
        ++level;
    }
}

TEST_F(VipBenefitsTest, ALeapShowsAllItsLevelsTogether) {
    for (const auto& [from, to, text] :
         {std::tuple{0, 3,
                     "+QUEST_SLOTS 2, +MISSION_SLOTS 1, +SMART_FILL 1, =ENERGY_CAP_BONUS 8, =DAILY_RAID_RESETS 3, "},
          std::tuple{3, 4, "+MISSION_SLOTS 2, =ENERGY_CAP_BONUS 20, =DAILY_RAID_RESETS 4, "}}) {
        VipBenefitCategorizer categorizer;
        categorizer.SkipToLevel(to);
        EXPECT_EQ(Describe(categorizer.GetNewFeaturesAndDailys(from, to)), text);
    }
}

}  // namespace
}  // namespace Qarn
