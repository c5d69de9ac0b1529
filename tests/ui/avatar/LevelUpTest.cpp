/*
 * Checks what a player gains and unlocks with each avatar level, first as lists of perks and then
 * as the popups show it. Perks hold text keys, so the helpers translate them, or read labels from
 * the children of a list, and the tests compare plain strings. The popup tests also check how the
 * gains fade in and that a tap or the back key cuts this short.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "quests/MissionsManager.h"
#include "shell/input/EscManager.h"
#include "support/LobbyTest.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/avatar/AvatarLevelUpPopup.h"
#include "ui/avatar/LevelPerks.h"
#include "ui/avatar/LevelUpPerksPopup.h"

namespace Qarn {
namespace {

using Engine::Label, Engine::SceneObject;
using testing::ElementsAre, testing::IsEmpty;

std::string TextOf(const LevelPerk& perk) {
    return LocalizationManager::Instance().Translate(perk.text.textKey, perk.text.textArgs).text;
}

std::vector<std::string> TextsOf(const std::vector<LevelPerk>& perks) {
    std::vector<std::string> texts;
    for (const LevelPerk& perk : perks) texts.push_back(TextOf(perk));
    return texts;
}

// The label is the name of a part that each child of the list has to contain; the order of the
// children is kept.
std::vector<std::string> NumbersOf(const SceneObject& list, std::string_view label) {
    std::vector<std::string> numbers;
    for (const auto& item : list.Children()) numbers.push_back(item->Part<Label>(label).Text());
    return numbers;
}

class LevelUpTest : public PlayerTest {};

TEST_F(LevelUpTest, CampaignsWaitForEarlierOnes) {
    EXPECT_THAT(TextsOf(GetUnlockedPerks(2)), ElementsAre("One more slot in your deck"));
    EXPECT_THAT(TextsOf(GetUnlockedPerks(4)), IsEmpty());
    // Entry 3 belongs to level 4 and entry 7 to level 8, so the index is the level less one. This
    // list names a campaign together with its condition, while GetUnlockedPerks leaves out one
    // that still waits for another.
    const auto levels = GetPerksOfLevels(100);
    ASSERT_EQ(levels.size(), 100u);
    EXPECT_THAT(TextsOf(levels[3]), ElementsAre(testing::StartsWith("New campaign: ")));
    EXPECT_THAT(TextsOf(levels[4]), IsEmpty());
    const auto& condition = levels[3][0].condition;
    EXPECT_EQ(LocalizationManager::Instance().Translate(condition.textKey, condition.textArgs).text,
              "Complete “Mill Meadows” first.");
    EXPECT_THAT(TextsOf(levels[7]), testing::Contains("Campaigns: Hard"));
    EXPECT_THAT(TextsOf(GetUnlockedPerks(8)), testing::Not(testing::Contains("Campaigns: Hard")));
    EXPECT_THAT(TextsOf(levels[29]), ElementsAre("Room for battle tickets: +1"));
    EXPECT_THAT(TextsOf(levels[11]), ElementsAre("Invasion"));
    EXPECT_THAT(TextsOf(GetUnlockedPerks(36)), ElementsAre("Invasion: Merciless"));

    // Missions are counted from level to level.
    int missions = 0;
    for (const auto& perks : levels) {
        for (const LevelPerk& perk : perks) {
            int more = 0;
            // Only a text with this beginning and a number gives 1, so other perks add nothing.
            // The sum has to equal the total at level 100, which fails if a level is skipped or
            // counted twice.
            if (std::sscanf(TextOf(perk).c_str(), "New missions: %d", &more) == 1) missions += more;
        }
    }
    EXPECT_EQ(missions, GameManager::Instance()->MissionsManager()->GetNumberOfMissionAtAvatarLevel(100));
}

TEST_F(LevelUpTest, GainsAppearOneAfterTheOtherOrAllAtOnce) {
    AvatarLevelUpPopup& popup = OpenAvatarLevelUpPopup(8);
    EXPECT_EQ(popup.Part<Label>("Title").Text(), "Level 8!");
    EXPECT_THAT(NumbersOf(popup.Part("Gains"), "Number"), ElementsAre("+1", "+100", "+2–4"));
    EXPECT_THAT(NumbersOf(popup.Part("Unlocked"), "Text"), ElementsAre("One more slot in your deck", "Raids"));
    // An alpha of exactly 1 means that the fade has ended; an item halfway through it doesn't
    // count.
    const auto isThere = [&](const SceneObject& item) { return item.Require<Engine::CanvasGroup>().Alpha() == 1; };
    const SceneObject &first = *popup.Part("Gains").Children()[0], &last = popup.Part("Continue");
    Wait(1);
    EXPECT_TRUE(isThere(first));
    EXPECT_FALSE(isThere(last));
    // The first tap on the shade only completes the fades, so the popup must still be open after
    // it.
    popup.Part<Engine::Button>("Shade").Tap();
    EXPECT_TRUE(isThere(last));
    EXPECT_TRUE(popup.IsOpen());
}

TEST_F(LevelUpTest, TheBackKeyDoesntWaitForTheGains) {
    const AvatarLevelUpPopup& popup = OpenAvatarLevelUpPopup(8);
    // The test above finds the last item still unfinished after a whole second, so at 0.5 s the
    // gains are still appearing.
    Wait(0.5f);
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_FALSE(popup.IsOpen());
}

class LevelListTest : public LobbyTest {};

TEST_F(LevelListTest, MarksWhatIsReachedAndWhatComesNext) {
    // The level is set before the popup opens, so that its list is made for level 7.
    Save().GetAvatarSaveData().SetAvatarLevel(7);
    const auto& popup = dynamic_cast<LevelUpPerksPopup&>(UI::OpenPopup("LevelUpPerksPopup"));
    Step(0.5f);
    const SceneObject& levels = popup.Part("Items");
    std::string marks;
    for (const auto& level : levels.Children()) {
        marks += level->FindPart("Check") ? '+' : level->Name() == "NextLevel" ? '!' : '.';
    }
    // The whole string has to match: checked levels first, then exactly three named NextLevel,
    // then at least one other, as in "++++!!!..".
    EXPECT_THAT(marks, testing::MatchesRegex("\\++!!!\\.+"));
    EXPECT_THAT(NumbersOf(levels, "Level"), testing::IsSupersetOf({"2", "3", "4", "6", "7", "8", "10"}));
}

}  // namespace
}  // namespace Qarn
