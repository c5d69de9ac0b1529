#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/PageView.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "screens/dashboard/OfferBox.h"
#include "shop/offers/SpecialGifts.h"
#include "support/LobbyTest.h"
#include "support/Schedules.h"

namespace Qarn {
namespace {

class DashboardScreenTest : public LobbyTest {
protected:
    void Open() {
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        Manager().GoTo(GameStateId::Dashboard);
        Step(0.5f);
    }
    static const Engine::SceneObject& Screen() { return Shown<DashboardGameStateController>()->Object(); }
    static bool HasFeature(std::string_view title) {
        return std::ranges::any_of(ListDashboardFeatures(),
                                   [&](const DashboardFeature& feature) { return feature.title.name == title; });
    }
};

TEST_F(DashboardScreenTest, BannersTellWhatIsNewForThePlayer) {
    SetSchedules({}, {});
    const std::int32_t raids = GameManager::Instance()->LibraryManager()->RaidsData().GetRequiredAvatarLevel(
        RaidDifficulty::Easy, RaidTier::Specific);
    const struct {
        std::int32_t level;
        const char* title;
        bool isShown;
    } cases[] = {
        {1, "UI_DASHBOARD_TUTORIAL_TITLE", true},       {5, "UI_DASHBOARD_TUTORIAL_TITLE", true},
        {6, "UI_DASHBOARD_TUTORIAL_TITLE", false},      {raids - 1, "UI_DASHBOARD_RAID_TITLE", false},
        {raids, "UI_DASHBOARD_RAID_TITLE", true},       {raids + 9, "UI_DASHBOARD_RAID_TITLE", true},
        {raids + 10, "UI_DASHBOARD_RAID_TITLE", false}, {6, "UI_DASHBOARD_OFFERS_TITLE", false},
        {6, "UI_DASHBOARD_OFFERWALL_TITLE", false},     {6, "UI_DASHBOARD_WALLET_TITLE", false},
    };
    for (const auto& each : cases) {
        Save().SetAvatarLevel(each.level);
        EXPECT_EQ(HasFeature(each.title), each.isShown) << each.title << " at level " << each.level;
    }
    EXPECT_TRUE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
    Save().GetPlayerTracker().SetLoginIncentiveReceived(true);
    EXPECT_FALSE(HasFeature("UI_DASHBOARD_LOGIN_TITLE"));
}

TEST_F(DashboardScreenTest, BannersTakeTurns) {
    Open();
    auto& features = Screen().Part<DashboardFeatures>("Features");
    const auto& pages = Screen().Part<Engine::PageView>("Features");
    const DashboardFeature banner{"ui/gift", {"UI_YES"}, {}, {}};
    features.Rebuild({banner});
    Step(20);
    EXPECT_EQ(pages.Page(), 0);
    features.Rebuild({banner, banner});
    std::vector<int> shown;
    for (int i = 0; i < 4; ++i) {
        Step(8);
        shown.push_back(pages.Page());
    }
    EXPECT_THAT(shown, testing::ElementsAre(1, 0, 1, 0));
}

TEST_F(DashboardScreenTest, TheBoxShowsTheNextOfferOnceTheGiftIsTaken) {
    SetSchedules({}, {"firewood"});
    Open();
    const auto title = [] { return Screen().Part("Offer").Part<Engine::Label>("Title").Text(); };
    const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox();
    ASSERT_TRUE(gift);
    EXPECT_TRUE(Screen().Part<OfferBox>("Offer").IsPresent());
    const std::string first = title();
    EXPECT_FALSE(SpecialGifts::Claim(gift->id).empty());
    Step(2);
    EXPECT_TRUE(!Screen().Part<OfferBox>("Offer").IsPresent() || title() != first);
}

}  // namespace
}  // namespace Qarn
