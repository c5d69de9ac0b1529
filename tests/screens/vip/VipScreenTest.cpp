/*
 * Shows the VIP screen for a player whose points grow and reads the result from the scene: the
 * ticked levels, the bar and the place to which the row has scrolled. The fixture instantiates the
 * screen's template itself, so the test calls ShowMenu and HideMenu in place of the game.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollView.h"
#include "screens/vip/ShopVipSection.h"
#include "screens/vip/VipGameStateController.h"
#include "shop/VipManager.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

class VipScreenTest : public PlayerTest {
protected:
    VipScreenTest() {
        screen_ = &Instantiate(Engine::Template::Require("screens/VIP/VIP")).Require<VipGameStateController>();
    }
    int CountReached() const {
        int count = 0;
        // IsActive adds 1 for a level whose tick is shown and 0 for the others.
        for (const auto& level : screen_->Part("Items").Children()) count += level->Part("Check").IsActive();
        return count;
    }
    float Fill() const { return screen_->Part<Engine::Image>("Points/Fill").FillAmount(); }
    float Scrolled() const { return screen_->Part<Engine::ScrollView>("Row").Position().x; }

    Engine::Ref<VipGameStateController> screen_;
};

TEST_F(VipScreenTest, FollowsThePlayersPoints) {
    const auto levels = GameManager::Instance()->LibraryManager()->VipData().Vips().size();
    const auto& page = screen_->Part<ShopVipSection>("Levels");
    EXPECT_TRUE(page.IsAvailable()) << "so that players know what they would get";
    screen_->ShowMenu();
    EXPECT_EQ(screen_->Part("Items").Children().size(), levels - 1) << "the first is that of everybody";
    EXPECT_EQ(CountReached(), 0);
    EXPECT_FLOAT_EQ(Fill(), 0.05f);
    EXPECT_EQ(Scrolled(), 0);

    // The row leaves out level 0, so the points of level 5 put a tick on exactly five items.
    VipManager::AddCompensationPoints(VipManager::GetVipPointsOfLevel(5));
    EXPECT_TRUE(page.IsAvailable());
    EXPECT_EQ(CountReached(), 5);
    // The scroll position is measured after the screen has been shown anew, and then has to lie
    // between the two ends.
    screen_->HideMenu();
    screen_->ShowMenu();
    EXPECT_GT(Scrolled(), 0);
    EXPECT_LT(Scrolled(), 1);
    EXPECT_EQ(screen_->Part<Engine::Label>("Levels/Header/Points/Number").Text(), "600/1,200");
    VipManager::AddCompensationPoints(1'000'000);
    EXPECT_EQ(CountReached(), levels - 1);
    EXPECT_FLOAT_EQ(Fill(), 0.95f);
}

}  // namespace
}  // namespace Qarn
