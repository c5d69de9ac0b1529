/*
 * Checks which cards fit a mission's slot and which title a chance of winning gets. Both parts
 * load their settings from JSON and are then asked directly.
 */
#include "config/LibMissionsData.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibMissionCardSlot, AcceptsCardsThatFit) {
    using enum CardGroup;
    struct Case {
        const char* slot;
        CardGroup group;
        std::optional<EquipmentSlot> equipment;
        bool fits;
    };
    // The group must match first. A slot that names no equipment takes a weapon, but one that asks
    // for a shield refuses other equipment and also a card that doesn't say what it is.
    const Case cases[] = {
        {R"({"CardGroup": "TOWER"})", TOWER, {}, true},
        {R"({"CardGroup": "TOWER"})", UNIT, {}, false},
        {R"({"CardGroup": "EQUIPMENT"})", EQUIPMENT, EquipmentSlot::WEAPON, true},
        {R"({"CardGroup": "EQUIPMENT", "EquipmentSlot": "SHIELD"})", EQUIPMENT, EquipmentSlot::SHIELD, true},
        {R"({"CardGroup": "EQUIPMENT", "EquipmentSlot": "SHIELD"})", EQUIPMENT, EquipmentSlot::WEAPON, false},
        {R"({"CardGroup": "EQUIPMENT", "EquipmentSlot": "SHIELD"})", EQUIPMENT, {}, false},
    };
    for (const Case& c : cases) {
        LibMissionCardSlot slot;
        slot.Load(ParseJson(c.slot));
        EXPECT_EQ(slot.Accepts(c.group, c.equipment), c.fits) << c.slot << ' ' << Engine::Enum::Name(c.group);
    }
}

TEST(LibMissionDifficultyTitles, FindsTheTitleOfTheHighestChanceThatIsReached) {
    LibMissionDifficultyTitles titles;
    // The titles are deliberately unsorted. For 0.9 both 0.5 and 0.8 are reached and the higher
    // one wins, wherever it stands in the list. A chance equal to the limit counts as reached, and
    // one below all limits gets the default.
    titles.Load(ParseJson(R"({"MissionDifficultyDefaultTitle": "hard", "MissionDifficultyTitles": [
        {"WinChance": 0.5, "TitleKey": "medium"}, {"WinChance": 1, "TitleKey": "sure"}, {"WinChance": 0.8, "TitleKey": "easy"}]})"));
    EXPECT_EQ(titles.GetTitle(0.9f), "easy");
    EXPECT_EQ(titles.GetTitle(0.5f), "medium");
    EXPECT_EQ(titles.GetTitle(0.3f), "hard");
}

}  // namespace
}  // namespace Qarn::GameConfigs
