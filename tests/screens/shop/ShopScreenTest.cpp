/*
 * Plays through the chest shop as a player would and checks what the shop then shows and what the
 * save then holds. The fixture puts chests into the save, builds the shop from its template and
 * shows it, so a test body starts with an open menu. Tests tap parts by path, let time pass with
 * Wait until an animation is done, and then read the chest counts, labels and overlays. Some skip
 * the buttons and hand rewards straight to the opening overlay to check their order and signs. The
 * last two tests start from the lobby instead and check the ways that lead into the shop.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "cards/rewards/RewardsGiver.h"
#include "config/LibChestsData.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "map/InvasionManager.h"
#include "screens/shop/ChestMenuItem.h"
#include "screens/shop/MultiRewardItemSlot.h"
#include "screens/shop/NewShopGameStateController.h"
#include "screens/shop/NewestChestLock.h"
#include "server/Server.h"
#include "shop/NewShopGameStateData.h"
#include "shop/purchases/IAPManager.h"
#include "support/LobbyTest.h"
#include "support/PlayerTest.h"
#include "support/TestDevice.h"
#include "ui/PopupManager.h"
#include "ui/cards/upgrade/CardUpgradeGetGoldPopup.h"
#include "ui/kit/TabButton.h"
#include "ui/panels/TopPanel.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {
namespace {

using enum ChestId;

// The shop with the game's chests, for a player who has some.
class ShopScreenTest : public PlayerTest {
protected:
    // The tests count on these numbers: twelve STAR chests leave two after ten are opened
    // together, and two GOLD chests allow the wheel to be used while a further one remains. The
    // chests have to be in the save before ShowMenu, which is why tests that add chests or data
    // later call ShowMenu again.
    ShopScreenTest() {
        Chests().AddChest(STAR, 12);
        Chests().AddChest(GOLD, 2);
        Chests().AddChest(VIP_PICK, 1);
        shop_ = &Instantiate(Engine::Template::Require("screens/Shop/Shop")).Require<NewShopGameStateController>();
        shop_->ShowMenu();
    }

    static ChestsSaveData& Chests() { return Save().GetChestsSaveData(); }
    Engine::SceneObject& Part(std::string_view path) const { return shop_->Part(path); }
    // Finds the component of type T on the part, while the overload above gives the scene object
    // itself.
    template <class T>
    T& Part(std::string_view path) const {
        return shop_->Part<T>(path);
    }
    // The first path is looked up in the whole shop, the second within that part, so "Buy" can be
    // the button of several chests.
    void Tap(std::string_view part, std::string_view button) const { Part(part).Part<Engine::Button>(button).Tap(); }
    bool IsOpen(const char* overlay) const { return Part(overlay).IsActive(); }
    static int PopupCount() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }

    Engine::Ref<NewShopGameStateController> shop_;
};

// The STAR chests go from 12 to 2 with OpenMany, to 1 with OpenOne, and to 0 with the last Buy.
TEST_F(ShopScreenTest, OpensAsManyChestsAsThePlayerSays) {
    Tap("STAR", "Buy");
    Tap("GOLD", "Buy");
    EXPECT_TRUE(IsOpen("Opening"));
    EXPECT_FALSE(IsOpen("Wheel")) << "a second finger can't open another chest";
    Tap("Opening", "OpenMany");
    // The second choice comes too late and must not cost a chest: 12 - 10 = 2, not 1.
    Tap("Opening", "OpenFirst");
    EXPECT_EQ(Chests().GetChestCount(STAR), 2) << "ten were opened, before anything was shown";
    // Neither Claim nor the back key may close the overlay here, as no time has passed since the
    // chests were opened.
    Tap("Opening", "Claim");
    shop_->HandleEscKey();
    EXPECT_TRUE(IsOpen("Opening")) << "it can't be left while the chests open";
    Wait(8);
    EXPECT_EQ(Part("Many").Children().size(), 10);
    // A single chest shows its reward in "Card" instead of filling "Many".
    Tap("Opening", "OpenOne");
    Wait(3);
    EXPECT_EQ(Chests().GetChestCount(STAR), 1);
    EXPECT_TRUE(Part("Opening").Part("Card").IsActive());
    Tap("Opening", "Claim");
    EXPECT_FALSE(IsOpen("Opening"));
    // One STAR, two GOLD and one VIP_PICK make 4.
    EXPECT_EQ(Part<Engine::Label>("ChestsTab/Badge/Number").Text(), "4") << "as many as are left";
    // With a single chest left there is no number to choose, so Buy alone takes it.
    Tap("STAR", "Buy");
    EXPECT_EQ(Chests().GetChestCount(STAR), 0) << "the last one opens at once";
    // The opening is left unclaimed on purpose; hiding the menu has to end it, or it would still
    // cover the shop when that is shown again.
    shop_->HideMenu();
    shop_->ShowMenu();
    EXPECT_FALSE(IsOpen("Opening")) << "leaving the shop ends the opening";
}

// Going back from the wheel costs nothing, by key or by button. The chest is taken at the moment
// when Claim is accepted, which needs exactly three chosen slots.
TEST_F(ShopScreenTest, TheWheelGivesWhatWasChosenFromIt) {
    for (const bool isKey : {true, false}) {
        Tap("GOLD", "Buy");
        ASSERT_TRUE(IsOpen("Wheel"));
        Wait(1);
        isKey ? shop_->HandleEscKey() : Tap("Wheel", "Back");
        EXPECT_FALSE(IsOpen("Wheel"));
        EXPECT_EQ(Chests().GetChestCount(GOLD), 2) << "the chest keeps its rewards";
    }

    Tap("GOLD", "Buy");
    // The slots are filled over time, so they are read after the wheel has had long enough to show
    // its five rewards.
    Wait(12);
    const auto& slots = Part("Slots").Children();
    ASSERT_EQ(slots.size(), 5);
    // Raises the slot's click with the slot itself as the argument, without going through a
    // button.
    const auto choose = [&](int index) {
        auto& slot = slots[index]->Require<MultiRewardItemSlot>();
        slot.Clicked(slot);
    };
    // The clicks on 0, 4 and 2 fill the choice, so the fourth click, on 3, is ignored.
    for (const int index : {0, 4, 2, 3}) choose(index);
    EXPECT_FALSE(slots[3]->Require<MultiRewardItemSlot>().Selected()) << "three are enough";
    // A click on a chosen slot takes it back. With 0 and 4 left, Claim does nothing and the count
    // stays at 2; choosing 2 again makes three, and the same Claim brings it down to 1.
    choose(2);
    Tap("Wheel", "Claim");
    EXPECT_EQ(Chests().GetChestCount(GOLD), 2);
    choose(2);
    Tap("Wheel", "Claim");
    EXPECT_EQ(Chests().GetChestCount(GOLD), 1);
    EXPECT_TRUE(IsOpen("Opening"));
    Wait(5);
    EXPECT_EQ(Part("Many").Children().size(), 3);
    EXPECT_FALSE(Part("OpenOne").IsActive()) << "the next chest needs the wheel, too";
}

// Rewards are shown in an order of their own, not in the one in which they were drawn: gold,
// materials, known cards, then new ones. A card counts as new once, however many copies were
// drawn.
TEST_F(ShopScreenTest, NewCardsAreRevealedLast) {
    using Type = RewardItemType;
    const auto card = [](CardBaseId base, CardRarity rarity = CardRarity::COMMON) {
        return RewardItem{Type::CARD, 1, FuseEvolveCardIdent{base, rarity}};
    };
    const RewardItem gold{Type::GOLD, 5, {}}, wood{Type::MATERIAL, 1, MaterialId::WOOD_1},
        clover{Type::MATERIAL, 1, MaterialId::FOURLEAFCLOVER_1},
        known = card(CardBaseId::TOWER_ARCHER), first = card(CardBaseId::SPELL_BIG_BOMB),
        second = card(CardBaseId::SPELL_DEATHRAY), precious = card(CardBaseId::HELMET_MINOKING, CardRarity::RARE);
    struct Case {
        RewardItemList drawn, shown;
        int newCards;
    };
    // In the last case six rewards are drawn in a mixed order. Gold and wood move to the front,
    // the clover follows, then the known card, and the two new cards end the row with the RARE one
    // last. The cases share one save, so a card that is new in one of them doesn't return in a
    // later one.
    for (const auto& [drawn, shown, newCards] : {
             Case{{known, gold}, {gold, known}, 0},
             Case{{first, first, first}, {first, first, first}, 1},  // its copies come before it
             Case{{clover, precious, known, wood, second, gold}, {gold, wood, clover, known, second, precious}, 2},
         }) {
        // The overlay is switched on by hand because no Buy button was tapped, and off again at
        // the end so that the next case starts with it closed.
        auto& opening = Part<NewestChestLock>("Opening");
        opening.Object().SetActive(true);
        opening.DisplayReward(STAR, {.rewards = RewardsGiver::GiveRewards(drawn)});
        Wait(6);
        RewardItemList seen;
        int marked = 0;
        for (const auto& object : Part("Many").Children()) {
            seen.push_back(object->Part<ResourceItemView>("Item").Item());
            // IsActive adds 1 for a marked item and 0 for the others.
            marked += object->Part("New").IsActive();
        }
        EXPECT_EQ(seen, shown);
        EXPECT_EQ(marked, newCards);
        // Without new cards the left side already decides, and the last child isn't looked at.
        EXPECT_TRUE(newCards == 0 || Part("Many").Children().back()->Part("New").IsActive());
        opening.Object().SetActive(false);
    }
}

// The signs of a row are written into one string, with a bar after each item, so that a single
// comparison covers both the signs and their places.
TEST_F(ShopScreenTest, EachOfManyRewardsSaysWhatItIsGoodFor) {
    using Type = RewardItemType;
    const FuseEvolveCardIdent archer{CardBaseId::TOWER_ARCHER, CardRarity::COMMON},
        firestorm{CardBaseId::SPELL_FIRESTORM, CardRarity::UNCOMMON};
    Save().AddMaterial(MaterialId::WOOD_1, 1000);
    auto& opening = Part<NewestChestLock>("Opening");
    opening.Object().SetActive(true);
    opening.DisplayReward(STAR, {.rewards = RewardsGiver::GiveRewards({{Type::CARD, 3, firestorm},
                                                                       {Type::CARD, 1, archer},
                                                                       {Type::CARD, 1, firestorm},
                                                                       {Type::MATERIAL, 1, MaterialId::AMBER_4},
                                                                       {Type::MATERIAL, 1, MaterialId::AMBER_1}})});
    Wait(6);
    std::string signs;
    // An item without signs adds nothing but its bar. The expected text thus means: the first and
    // the fifth item glow, the second has no sign, the third offers an upgrade and the fourth
    // bears the number 3.
    for (const auto& shown : Part("Many").Children()) {
        if (shown->Part("Glow").IsActive()) signs += "glow ";
        if (shown->Part("Duplicates").IsActive()) signs += shown->Part<Engine::Label>("Duplicates/Number").Text() + ' ';
        if (shown->Part("Upgrade").IsActive()) signs += "upgrade ";
        signs += "| ";
    }
    EXPECT_EQ(signs, "glow | | upgrade | 3 | glow | ");
}

TEST_F(ShopScreenTest, WhoHasChestsCanBuyMore) {
    Save().SetAvatarLevel(4);
    // A click unfolds a folded chest and folds an unfolded one; the wait gives it time to do so.
    const auto tap = [this](std::string_view chest) {
        auto& item = Part<ChestMenuItem>(chest);
        item.ItemClicked(item);
        Wait(0.5f);
    };
    // The data names the chest to unfold and is read when the menu is shown, so ShowMenu has to
    // follow although the fixture has called it before.
    shop_->ObtainData(std::make_shared<NewShopGameStateData>(STAR));
    shop_->ShowMenu();
    EXPECT_TRUE(Part<ChestMenuItem>("STAR").IsExpanded());
    EXPECT_EQ(Part("STAR").FindPart("Price"), nullptr) << "can't be bought";
    tap("GOLD");
    EXPECT_FALSE(Part<ChestMenuItem>("STAR").IsExpanded());
    // Adds the difference to what the player has, so that exactly 1000 gems are there whatever a
    // new save begins with.
    Save().AddCurrency(CurrencyType::Gems, 1000 - Gems(), "Test");
    const int price = GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(GOLD)->gemCost;
    Engine::SceneObject& five = *Part("GOLD/Stock/Goods").Children().at(1);
    // Two taps make one purchase. The stock grows from 2 to 7 for five times the price of one
    // chest; if either tap bought on its own, there would be 12.
    for (int i = 0; i < 2; ++i) five.Part<Engine::Button>("Price").Tap();
    EXPECT_EQ(Chests().GetChestCount(GOLD), 7);
    EXPECT_EQ(Gems(), 1000 - 5 * price);
    tap("GOLD");
    EXPECT_FALSE(Part("GOLD/Stock").IsActive());
}

TEST_F(ShopScreenTest, TheDailyChestIsFollowedByAQuestion) {
    // Two are needed here: a last chest would open at once and leave no choice to go back from.
    Chests().AddChest(DAILY, 2);
    shop_->ShowMenu();
    Tap("DAILY", "Buy");
    Tap("Opening", "Back");
    EXPECT_EQ(PopupCount(), 0) << "nothing was opened";
    Tap("DAILY", "Buy");
    Tap("Opening", "OpenFirst");
    // Claim closes the overlay once the reward has been shown, and the question comes after that.
    Wait(3);
    Tap("Opening", "Claim");
    EXPECT_EQ(PopupCount(), 1) << "whether the device may tell them about the next one";
}

// Start and end lie 2 days and 15 hours apart, so the expected text can't be the length of the
// invasion; it is counted from the current time of the test.
TEST_F(ShopScreenTest, TheChestOfAnInvasionSaysHowLongItStays) {
    GameManager::Instance()->InvasionManager()->SetSchedules(Json::Object(
        "CurrentInvasion", Json::Object("InvasionId", "Slime", "Generation", 1, "StartDate", "2024-05-01T00:00:00Z",
                                        "EndDate", "2024-05-03T15:00:00Z", "ClearanceDate", "2024-05-04T00:00:00Z")));
    // A copy, so that the change below doesn't reach the library's own entry.
    GameConfigs::LibChest chest = *GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(GOLD);
    chest.availabilityType = ChestAvailabilityType::INVASION_SLIME;
    auto& item = Instantiate(Engine::Template::Require("screens/Shop/Chest")).Require<ChestMenuItem>();
    item.Init(chest);
    EXPECT_EQ(item.Part<Engine::Label>("TimeLeft/Text").Text(), "2d 3h left");
}

TEST_F(ShopScreenTest, BothGroupsOfAFewChestsCanBeReached) {
    const auto& row = Part<Engine::ScrollView>("Chests/Row");
    Wait(0.1f);
    // TREASURE lies at the far end of the row and REWARD at its beginning, so the second round has
    // to scroll back from 1 to 0. The position is compared exactly, which means the scrolling must
    // have come to rest.
    for (const auto& [group, position] : {std::pair{"TREASURE", 1}, {"REWARD", 0}}) {
        Part("Chests").Part<UI::TabButton>(group).Open();
        Wait(1);
        EXPECT_EQ(row.Position().x, position);
        EXPECT_TRUE(Part("Chests").Part<Engine::Toggle>(group).IsOn());
    }
}

TEST_F(ShopScreenTest, WhatTheStoreLacksIsShownAndDoesNotReact) {
    Save().SetAvatarLevel(4);
    SpecialOffersSaveData& offers = Save().GetSpecialOffersSaveData();
    offers.AddSlot(SpecialOfferSlot::Progress,
                   *SpecialOffersSaveData::CreateSlot(SpecialOfferContent::Item("first_campaign")));
    shop_->ObtainData(std::make_shared<NewShopGameStateData>(ShopCategory::Gems));
    shop_->ShowMenu();
    // Checks that two things agree: a button reacts when the product is sold, and reads "Not
    // available" when it isn't.
    const auto expectButton = [&](const char* parent, bool isSold) {
        EXPECT_EQ(Part(parent).Part<Engine::Button>("Buy").Reacts(), isSold) << parent;
        EXPECT_EQ(Part(parent).Part<Engine::Label>("Buy/Content/Text").Text() == "Not available", !isSold) << parent;
    };
    expectButton("gems_100", false);
    Part<UI::TabButton>("OffersTab").Open();
    expectButton("Offers", false);

    // The offer disappears while its page is open, and the hint that there are none has to take
    // its place without the tab being opened again.
    offers.RemoveSlot(SpecialOfferSlot::Progress);
    ASSERT_TRUE(Part("NoOffers").IsActive());
    Tap("NoOffers", "Do");
    EXPECT_TRUE(Part("Chests").IsActive());
    EXPECT_FALSE(OpenNotEnoughGemsPopup().Object().FindPart("Yes")) << "there is nowhere to go";

    // It answers while the player looks at the page.
    Part<UI::TabButton>("GemsTab").Open();
    GameManager& game = *GameManager::Instance();
    // The server runs inside the test and is called directly, so the connection needs no
    // addresses. It has to be in place before the purchases are started.
    auto server = std::make_unique<LocalRequestExecutor>(std::make_shared<Server>(TestSetup()));
    game.ApiServer.Build(ServerConnection{.urls = {}, .keys = TestKeys, .executor = std::move(server)});
    Engine::Await(app_, game.IAPManager()->Start());
    Wait(1.1f);
    expectButton("gems_100", true);
}

using ShopInLobbyTest = LobbyTest;

// Follows the button from the popup into the shop. All gold is taken first, whatever the save
// holds, so that the card can't be paid for.
TEST_F(ShopInLobbyTest, MissingGoldLeadsToTheGoldenChest) {
    Save().SetAvatarLevel(4);
    const Card& card = *Save().GetFuseEvolveCardSaveData().GetAllCards().front();
    Save().SubtractCurrency(CurrencyType::Gold, Save().GetCurrency(CurrencyType::Gold), "Test");
    OpenCardUpgradeGetGoldPopup(card).Part<Engine::Button>("Shop").Tap();
    Step(1);
    EXPECT_FALSE(UI::PopupManager::Instance()->IsPopupVisible());
    const Engine::SceneObject& shop = Shown<NewShopGameStateController>()->Object();
    EXPECT_TRUE(shop.Part<ChestMenuItem>("GOLD").IsExpanded());
    // A card that was in a chest can be upgraded in the shop, where nothing leads away.
    EXPECT_FALSE(OpenCardUpgradeGetGoldPopup(card).Part("Shop").IsActive());
}

TEST_F(ShopInLobbyTest, WhoIsLedToAChestFindsItUnfolded) {
    Save().SetAvatarLevel(4);
    CampaignModeProgress& campaigns = Save().GetCampaignModeProgress();
    campaigns.GetOrCreateCampaignProgress("meadow_normal")
        .worldProgress.GetOrCreateMapNodeProgress(1)
        .SetStarsEarned(1);
    // The first round thus enters the shop from another screen, while the second asks for it when
    // it is already shown.
    Manager().GoTo(GameStateId::Campaigns);
    for (int i = 0; i < 2; ++i) {  // the second time in the shop
        GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                 std::make_shared<NewShopGameStateData>(ChestId::GOLD));
        Step(1);
        auto& chest = Shown<NewShopGameStateController>()->Part<ChestMenuItem>("GOLD");
        EXPECT_TRUE(chest.IsExpanded());
        // Folds the chest again, or the second round would succeed with what the first has left
        // behind.
        chest.SetExpanded(false);
    }
}

}  // namespace
}  // namespace Qarn
