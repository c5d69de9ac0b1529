/*
 * Opens the milestone rewards popup for a campaign or an invasion and reads from the scene which
 * groups are unfolded and what their lines say. Progress is written into the save before the popup
 * opens, and the config decides which group is unfolded at first. A folded group has no lines, so
 * an empty result of Lines stands for a folded group.
 */
#include "screens/worldmap/MilestoneRewardsPopup.h"

#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "screens/worldmap/MilestoneRewardGroupView.h"
#include "support/CapturedLog.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::IsEmpty;

class MilestoneRewardsPopupTest : public PlayerTest {
protected:
    // Needs an open popup, since the component that is found is used without a check. The pointers
    // belong to the scene and are fetched anew for each expectation.
    static std::vector<MilestoneRewardGroupView*> Groups() {
        return Engine::Scenes::FindComponent<MilestoneRewardsPopup>()
            ->Object()
            .GetAllInChildren<MilestoneRewardGroupView>();
    }
    // What the lines of a group say, with a tick for those whose rewards the player has.
    static std::vector<std::string> Lines(const MilestoneRewardGroupView& group) {
        std::vector<std::string> lines;
        for (const auto& line : group.Part("Lines").Children()) {
            lines.push_back(line->Part<Engine::Label>("Text").Text());
            if (line->Part("Tick").IsActive()) lines.back() += " ✓";
        }
        return lines;
    }
    void TapHeader(const MilestoneRewardGroupView& group) {
        group.Part<Engine::Button>("Header").Tap();
        // Gives the popup time to fold and unfold its groups before their lines are read.
        Wait(0.1f);
    }
    static void Win(std::string_view campaign, std::initializer_list<std::int32_t> nodes) {
        WorldProgress& world =
            Save().GetCampaignModeProgress().GetOrCreateCampaignProgress(std::string(campaign)).worldProgress;
        for (const std::int32_t node : nodes) world.GetOrCreateMapNodeProgress(node).SetStarsEarned(1);
    }
};

TEST_F(MilestoneRewardsPopupTest, OneCampaignOfTheDifficultyIsOpen) {
    Win("meadow_normal", {1, 2, 3, 4, 5});
    OpenMilestoneRewardsPopup(CampaignMilestoneRewardsPopupConfig{"meadow_normal", CampaignDifficulty::NORMAL});
    Wait(0.5f);
    ASSERT_EQ(Groups().size(), 3u);
    // The five battles won complete the first act, which has a tick, and a third of the second.
    // The other two percentages are left open.
    EXPECT_THAT(Lines(*Groups()[0]), ElementsAre("Act 1: The Mill (100%) ✓", "Act 2: The Bridge (33%)",
                                                 testing::StartsWith("Finale: "), testing::StartsWith("All stars (")));
    // Unfolding one group folds the other, and a second tap on the same header leaves all lines
    // hidden.
    TapHeader(*Groups()[1]);
    EXPECT_THAT(Lines(*Groups()[0]), IsEmpty());
    EXPECT_EQ(Lines(*Groups()[1]).size(), 4u);
    TapHeader(*Groups()[1]);
    EXPECT_THAT(Lines(*Groups()[1]), IsEmpty());
}

TEST_F(MilestoneRewardsPopupTest, AnUnknownCampaignStillShowsTheList) {
    // Has to exist before the popup opens, because the error is logged while the popup looks for
    // the campaign.
    Engine::CapturedLog log(Engine::LogLevel::Error);
    OpenMilestoneRewardsPopup(CampaignMilestoneRewardsPopupConfig{"atlantis", CampaignDifficulty::HARD});
    EXPECT_EQ(Groups().size(), 3u);
    for (const auto* group : Groups()) EXPECT_THAT(Lines(*group), IsEmpty());
    EXPECT_THAT(log.Take(), testing::HasSubstr("Failed to find campaignId atlantis in campaigns Data"));
}

TEST_F(MilestoneRewardsPopupTest, AnInvasionListsItsGrades) {
    // The grade in the config picks the group that is unfolded, here the second one.
    OpenMilestoneRewardsPopup(InvasionMilestoneRewardsPopupConfig{InvasionId::Slime, InvasionGradeId::Hard});
    Wait(0.5f);
    ASSERT_GT(Groups().size(), 1u);
    EXPECT_THAT(Lines(*Groups()[0]), IsEmpty());
    const std::vector<std::string> lines = Lines(*Groups()[1]);
    // Without a line, the loop below would pass without having checked anything.
    ASSERT_GT(lines.size(), 1u);
    for (const std::string& line : lines) EXPECT_THAT(line, testing::EndsWith("(0%)"));
}

}  // namespace
}  // namespace Qarn
