#include <gtest/gtest.h>

#include <memory>
#include <string_view>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/MultiRewardItemSlot.h"
#include "screens/shop/NewShopGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

using Brimwick::Extensions::FindBelow, Brimwick::Extensions::RequireBelow;
using enum ChestId;

// The shop with the game's chests, for a player who has some.
class ShopScreenTest : public testing::Test {
protected:
    ShopScreenTest() {
        Engine::Screen::Set(2048, 1536);
        clock_.SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
        Chests().AddChest(STAR, 12);
        Chests().AddChest(GOLD, 2);
        Chests().AddChest(VIP_PICK, 1);
        shop_ = &Instantiate(Engine::Template::Require("screens/Shop/Shop")).Require<NewShopGameStateController>();
        shop_->ShowMenu();
    }

    static ChestsSaveData& Chests() { return GameManager::PlayerSave()->GetChestsSaveData(); }
    Engine::SceneObject& Part(std::string_view name) const { return RequireBelow(shop_->Object(), name); }
    void Tap(std::string_view button) const { Part(button).Require<Engine::Button>().Tap(); }
    void TapClaim(const char* overlay) const { RequireBelow(Part(overlay), "Claim").Require<Engine::Button>().Tap(); }
    void TapChest(int index) const {
        RequireBelow(*Part("Items").Children().at(index), "Buy").Require<Engine::Button>().Tap();
    }
    bool IsOpen(const char* overlay) const { return Part(overlay).IsActive(); }
    void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 0.05f) app_.Step(0.05f);
    }

    Engine::App app_;
    NetworkTimeManager clock_{[] { return Engine::TimeSpan(); }};
    Engine::Ref<NewShopGameStateController> shop_;
};

// STAR, GOLD and VIP_PICK are the items 0, 1 and 2 of a new player, who has no other chests yet.
TEST_F(ShopScreenTest, OpensAsManyChestsAsThePlayerSays) {
    TapChest(0);
    TapChest(1);
    EXPECT_TRUE(IsOpen("Opening"));
    EXPECT_FALSE(IsOpen("Wheel")) << "a second finger can't open another chest";
    Tap("OpenMany");
    Tap("OpenOne");
    EXPECT_EQ(Chests().GetChestCount(STAR), 2) << "ten were opened, before anything was shown";
    TapClaim("Opening");
    EXPECT_TRUE(IsOpen("Opening")) << "it can't be left while the chests open";
    Wait(8);
    EXPECT_EQ(Part("Many").Children().size(), 10);
    Tap("OpenOne");
    Wait(3);
    EXPECT_EQ(Chests().GetChestCount(STAR), 1);
    EXPECT_TRUE(FindBelow(shop_->Object(), "Card")->IsActive());
    TapClaim("Opening");
    EXPECT_FALSE(IsOpen("Opening"));
    TapChest(0);
    EXPECT_EQ(Chests().GetChestCount(STAR), 0) << "the last one opens at once";
    shop_->HideMenu();
    shop_->ShowMenu();
    EXPECT_FALSE(IsOpen("Opening")) << "leaving the shop ends the opening";
}

TEST_F(ShopScreenTest, TheWheelGivesWhatWasChosenFromIt) {
    TapChest(1);
    ASSERT_TRUE(IsOpen("Wheel"));
    Wait(1);
    shop_->HandleEscKey();
    EXPECT_FALSE(IsOpen("Wheel"));
    EXPECT_EQ(Chests().GetChestCount(GOLD), 2) << "the chest keeps its rewards";

    TapChest(1);
    Wait(12);
    const auto& slots = Part("Slots").Children();
    ASSERT_EQ(slots.size(), 5);
    const auto choose = [&](int index) {
        auto& slot = slots[index]->Require<MultiRewardItemSlot>();
        slot.Clicked(slot);
    };
    for (const int index : {0, 4, 2, 3}) choose(index);
    EXPECT_FALSE(slots[3]->Require<MultiRewardItemSlot>().Selected()) << "three are enough";
    choose(2);
    TapClaim("Wheel");
    EXPECT_EQ(Chests().GetChestCount(GOLD), 2);
    choose(2);
    TapClaim("Wheel");
    EXPECT_EQ(Chests().GetChestCount(GOLD), 1);
    EXPECT_TRUE(IsOpen("Opening"));
    Wait(5);
    EXPECT_EQ(Part("Many").Children().size(), 3);
    EXPECT_FALSE(Part("OpenOne").IsActive()) << "the next chest needs the wheel, too";
}

}  // namespace
}  // namespace Qarn
