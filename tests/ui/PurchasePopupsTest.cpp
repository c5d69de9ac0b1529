/*
 * Checks what the purchase popups take and give, above all that hasty taps neither pay nor give
 * twice. The tests set up balances, open a popup through its free function and tap buttons by
 * their path in it. They then compare the balances, the number of open popups and purchases_,
 * which the callback of the energy popup raises. Waiting between steps lets a popup finish closing
 * before the next one opens.
 */
#include <gtest/gtest.h>

#include <string>

#include "config/LibChestsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/AdsStandIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shop/ads/VideoAdManager.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {
namespace {

// A player with 150 gems and no energy.
class PurchasePopupsTest : public PlayerTest {
protected:
    // The amounts are worked out from the present balances, so the start doesn't depend on what a
    // new player owns.
    PurchasePopupsTest() {
        Save().SubtractCurrency(CurrencyType::Energy, Energy(), "Test");
        Save().AddCurrency(CurrencyType::Gems, 150 - Gems(), "Test");
    }

    static int Energy() { return Save().GetCurrency(CurrencyType::Energy); }
    static int OpenCount() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }
    static void Tap(const Engine::SceneObject& root, const char* name) { root.Part<Engine::Button>(name).Tap(); }
    static void Tap(const CustomClosablePopup& popup, const char* name) { Tap(popup.Object(), name); }
    static std::string TextOf(const CustomClosablePopup& popup, const char* name) {
        return popup.Part<Engine::Label>(name).Text();
    }
    NotEnoughEnergyPopup& Open() {
        return OpenNotEnoughEnergyPopup([this] { ++purchases_; });
    }

    int purchases_ = 0;  // after which the popup's opener can go on
};

TEST_F(PurchasePopupsTest, EnergyForGemsIsPaidAndGivenOnce) {
    // The first refill costs 50 of the 150 gems and leaves 100, the second costs 100 and leaves
    // none. Each adds 50 energy.
    for (const auto& [price, energy, gems] : {std::tuple{"50", 50, 100}, {"100", 100, 0}}) {
        const NotEnoughEnergyPopup& popup = Open();
        EXPECT_EQ(TextOf(popup, "Refill/Content/Text"), price);
        // The second tap hits a popup that has already sold its refill and must change nothing.
        for (int i = 0; i < 2; ++i) Tap(popup, "Refill");
        EXPECT_EQ(Energy(), energy);
        EXPECT_EQ(Gems(), gems);
        Wait(0.5f);
    }
    EXPECT_EQ(purchases_, 2);
    EXPECT_EQ(OpenCount(), 0);

    // Gives more than enough gems, so that only the VIP level can stand in the way.
    Save().AddCurrency(CurrencyType::Gems, 500, "Test");
    const NotEnoughEnergyPopup& locked = Open();
    EXPECT_EQ(TextOf(locked, "Refill/Content/Text"), "VIP 2") << "who gets a third refill";
    Tap(locked, "Refill");
    EXPECT_EQ(OpenCount(), 2) << "a message says why";
    EXPECT_EQ(Gems(), 500);
    deviceTime_ += Engine::TimeSpan::FromHours(12);
    // The price depends on the refills already bought that day, so it is back at that of the
    // first.
    EXPECT_EQ(NotEnoughEnergyPopup::CurrentGemRefillCost(), 50) << "a new day has begun";
}

TEST_F(PurchasePopupsTest, WhoLacksGemsKeepsTheChoice) {
    // Leaves 49 gems, one less than the first refill costs.
    Save().SubtractCurrency(CurrencyType::Gems, 101, "Test");
    NotEnoughEnergyPopup& popup = Open();
    Tap(popup, "Refill");
    // The popup stays open under the message, so the player can still choose another way.
    EXPECT_EQ(OpenCount(), 2);
    EXPECT_EQ(Gems(), 49);
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    // Closing without a purchase must not call the opener back.
    EXPECT_EQ(purchases_, 0);
}

TEST_F(PurchasePopupsTest, APotionIsDrunkOnce) {
    EXPECT_TRUE(Open().Part("NoPotions").IsActive());
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    Save().AddMaterial(MaterialId::ITEM_ENERGY_1, 3);
    Save().AddMaterial(MaterialId::ITEM_ENERGY_3, 1);
    const NotEnoughEnergyPopup& popup = Open();
    EXPECT_FALSE(popup.Part("NoPotions").IsActive());
    const auto& potions = popup.Part("Potions").Children();
    // There is one entry for each kind of potion, not for each potion: four potions make two
    // entries.
    ASSERT_EQ(potions.size(), 2);
    // Two fingers, and one more on the gems.
    potions[1]->Require<Engine::Button>().Tap();
    potions[0]->Require<Engine::Button>().Tap();
    Tap(popup, "Refill");
    // Only the first tap counts. It drank the single ITEM_ENERGY_3 for 25 energy, while the three
    // others and the gems are untouched.
    EXPECT_EQ(Energy(), 25);
    EXPECT_EQ(Gems(), 150);
    EXPECT_EQ(Save().GetMaterial(MaterialId::ITEM_ENERGY_1), 3);
    EXPECT_EQ(Save().GetMaterial(MaterialId::ITEM_ENERGY_3), 0);
    Wait(0.5f);
    EXPECT_EQ(purchases_, 1);
}

TEST_F(PurchasePopupsTest, AVideoGivesItsEnergyOnce) {
    VideoAdManager& ads = VideoAdManager::Instance();
    Engine::Await(app_, ads.Init(*GameManager::Instance()));
    // The button needs a video that is ready, so the app runs until there is one.
    Engine::StepWhile(app_, [&] { return !ads.IsQualified(VideoAdType::ENERGY); });
    // Copies of a promise share their state: the lambda hands out a copy, and resolving this one
    // ends the video that the popup waits for.
    const Engine::Promise<Engine::AdResult> video;
    dynamic_cast<Engine::AdsStandIn&>(Engine::Ads::Instance()).SetVideo([=] { return video; });
    const NotEnoughEnergyPopup& popup = Open();
    Tap(popup, "Watch");
    Tap(popup, "Watch");
    Wait(1);
    // Watching alone gives nothing; the energy comes with the result.
    EXPECT_EQ(Energy(), 0);
    video.Resolve(Engine::AdResult::Finished);
    Wait(1);
    // Two taps on the button still give the energy of one video, 5 and not 10.
    EXPECT_EQ(Energy(), 5);
    EXPECT_EQ(purchases_, 1);
    EXPECT_EQ(OpenCount(), 0);
}

TEST_F(PurchasePopupsTest, ChestsAreBoughtWithTheSecondTap) {
    const GameConfigs::LibChest& chest =
        *GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(ChestId::GOLD);
    const auto count = [] { return Save().GetChestsSaveData().GetChestCount(ChestId::GOLD); };
    // Exactly the price of ten chests on top of the 150 gems, which must be left at the end.
    Save().AddCurrency(CurrencyType::Gems, 10 * chest.gemCost, "Test");
    const ChestPurchaseConfirmationPopup& popup = OpenChestPurchaseConfirmationPopup(chest);
    const auto& offers = popup.Part("Offers").Children();
    EXPECT_EQ(offers[1]->Part<Engine::Label>("Buy/Content/Text").Text(), std::to_string(5 * chest.gemCost));
    // The first tap only selects an offer, and a tap on another offer moves the selection. Offer 1
    // holds five chests, offer 2 ten.
    Tap(*offers[1], "Buy");
    Tap(*offers[2], "Buy");
    EXPECT_EQ(count(), 0) << "another one was tapped";
    Tap(*offers[2], "Buy");
    // A tap after the purchase must not buy ten more.
    Tap(*offers[2], "Buy");
    EXPECT_EQ(count(), 10);
    EXPECT_EQ(Gems(), 150);

    Wait(0.5f);
    const Engine::SceneObject& tooDear = *OpenChestPurchaseConfirmationPopup(chest).Part("Offers").Children()[2];
    // The first tap selects, the second tries to buy, and the third must not bring up a second
    // message.
    for (int i = 0; i < 3; ++i) Tap(tooDear, "Buy");
    Wait(0.5f);
    EXPECT_EQ(OpenCount(), 1) << "only the message that gems are missing";
    EXPECT_EQ(count(), 10);
}

}  // namespace
}  // namespace Qarn
