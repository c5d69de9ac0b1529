/*
 * Drives the shop's page for shards and its popups with taps, and checks what they take from the
 * save and add to it. The fixture ends its constructor on that page, with an assault of generation
 * 3 that has a day left. Tests let an assault end or the next one begin by calling Open() again.
 * Counts of shards and gems come straight from the save, while labels and badges need a Step()
 * before they show a change.
 */
#include "cards/ShardUtils.h"
#include "engine/async/Workers.h"
#include "engine/script/PlayerInput.h"
#include "engine/services/StoreStandIn.h"
#include "engine/text/Label.h"
#include "notifications/BadgeUtils.h"
#include "screens/shop/NewShopGameStateController.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ShardShop.h"
#include "shop/purchases/IAPManager.h"
#include "support/LobbyTest.h"
#include "support/OpenAssault.h"
#include "ui/kit/TabButton.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"
#include "ui/rewards/GainedLootPopup.h"
#include "ui/shards/ShardConversionPopup.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {
namespace {

using enum CardRarity;

// A player who looks at the page for shards, while the assault runs.
class ShardPageTest : public LobbyTest {
protected:
    ShardPageTest() {
        WinFirstBattle();
        Save().SetAvatarLevel(40);
        Save().AddCurrency(CurrencyType::Gems, 1000, "Test");
        // The purchase test buys this pack, so the store has to sell it before a test begins.
        // StepWhile goes on as long as the lambda returns true.
        Engine::StepWhile(app, [] { return !IAPManager::IsSold("shards_rare"); });
        Engine::Workers::Finish();  // else the server's schedules could replace those of the test
        Step(0.05f);
        // The assault is opened before the shop, so that the page finds it running when it comes
        // up.
        Open(3, 1);
        GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                 std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
        Step(1);
    }

    // A negative daysLeft puts the end into the past: Open(3, -1) is the fixture's assault after
    // its end, and Open(4, 1) is the next one, already running.
    static void Open(int generation, int daysLeft) {
        OpenAssault({.daysBefore = 7, .left = Engine::TimeSpan::FromDays(daysLeft), .generation = generation});
    }
    static const Engine::SceneObject& Page() { return Shown<NewShopGameStateController>()->Part("Shards"); }
    // The cards lie in the order of the enum, with UNCOMMON at index 0. A lower rarity would give
    // a negative index and has no card here.
    static const Engine::SceneObject& CardOf(CardRarity rarity) {
        return *Page().Part("Items").Children().at(static_cast<int>(rarity) - static_cast<int>(UNCOMMON));
    }
    static int Shards(CardRarity rarity) { return ShardUtils::GetShardCount(rarity); }
    static void AddShards(CardRarity rarity, int count) {
        Save().AddMaterial(ShardUtils::GetShardMaterialId(rarity), count);
    }
    // Call it only after something was gained, because the popup has to be up when the three
    // seconds are over.
    void Claim() {
        Step(3);
        Tap(Shown<GainedLootPopup>()->Object(), "Claim");
        Step(1);
    }
    static int Gems() { return Save().GetCurrency(CurrencyType::Gems); }
};

TEST_F(ShardPageTest, ADoubleTapForgesOneCardAndOnlyADuplicateOpensAPopup) {
    const auto canForge = [] { return Engine::PlayerInput::CanTouch("ShardCard/Forge"); };
    // A card costs 200 shards, so 450 are enough for two: 250 are left after the first and 50
    // after the second, too few for the button to stay.
    AddShards(UNCOMMON, 450);
    Step(0.1f);
    ASSERT_TRUE(canForge());
    Tap(CardOf(UNCOMMON), "Forge");
    EXPECT_EQ(Shards(UNCOMMON), 250);
    // The button is locked for a moment after a card was forged. This keeps the second tap of a
    // double tap from taking another 200 shards.
    Step(0.1f);
    EXPECT_FALSE(canForge());
    Step(0.5f);
    EXPECT_TRUE(canForge());
    EXPECT_FALSE(Shown<CustomClosablePopup>());

    Tap(CardOf(UNCOMMON), "Forge");
    EXPECT_EQ(Shards(UNCOMMON), 50);
    EXPECT_FALSE(CardOf(UNCOMMON).Part("Forge").IsActive());
    EXPECT_TRUE(Shown<DuplicatedCardLootPopup>());
}

TEST_F(ShardPageTest, ACancelledPurchaseUsesNoPackUp) {
    const auto left = [] { return CardOf(RARE).Part("shards_rare").Part<Engine::Label>("Left").Text(); };
    EXPECT_EQ(left(), "2 / 2");
    for (const char* answer : {"No", "Yes", "Yes"}) {
        ASSERT_TRUE(Tap(CardOf(RARE).Part("shards_rare"), "Buy", 2));
        // The question comes when the store is ready for it. The loop ends with the step in which
        // it is there and takes the tap.
        Engine::StepWhile(app, [&] {
            const auto* sheet = Shown<UI::YesNoPopup>();
            return !sheet || !Tap(sheet->Object(), answer, 2);
        });
        // The blocking message stays while the purchase is on its way. The label would be read too
        // early without this wait.
        Engine::StepWhile(app, [] { return Shown<UI::BlockingTextMessagePopup>() != nullptr; });
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        Step(0.1f);
        // The string_view makes this compare the text and not the pointers. No keeps both packs,
        // the first Yes brings 100 shards and leaves one pack, the second makes it 200 and leaves
        // none.
        EXPECT_EQ(left(), answer == std::string_view("No") ? "2 / 2" : Shards(RARE) == 100 ? "1 / 2" : "0 / 2");
    }
    EXPECT_EQ(Shards(RARE), 200);
    // Both packs are used up, so another tap must not even bring up the question.
    Tap(CardOf(RARE).Part("shards_rare"), "Buy");
    Step(1);
    EXPECT_FALSE(Shown<UI::YesNoPopup>());
}

TEST_F(ShardPageTest, IsThereForAllAndNewUntilThePlayerLooksAtIt) {
    Save().SetAvatarLevel(2);
    // The fixture has already opened the page. The player leaves it, so that the assault of
    // generation 4 begins unseen.
    GameManager::Instance()->ChangeGameState(GameStateId::Dashboard);
    Step(1);
    Open(4, 1);
    GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                             std::make_shared<NewShopGameStateData>(ShopCategory::Gems));
    Step(1.2f);
    EXPECT_TRUE(ShardUtils::HasSeenShardShop()) << "from now on, shards belong to the new assault";
    auto& tab = Shown<NewShopGameStateController>()->Part<UI::TabButton>("ShardsTab");
    EXPECT_EQ(tab.BadgeCount(), 1);
    tab.Open();
    Step(1.2f);
    EXPECT_EQ(tab.BadgeCount(), 0);
}

// The assault ends while the player looks at a card, and later the next one begins.
TEST_F(ShardPageTest, WhatIsLeftIsUsedBeforeTheNextAssault) {
    // 210 are enough for one card at 200 and leave ten. The 150 epic ones are too few for a card,
    // so they can only be exchanged or added to.
    AddShards(UNCOMMON, 210);
    AddShards(EPIC, 150);
    OpenShardPopup({CardBaseId::UNIT_DRAKE, EPIC});
    Step(1);
    const Engine::SceneObject& popup = Shown<ShardPopup>()->Object();
    const int gems = Gems();
    // Neither tap may take gems. The assault ends between them and changes the price, so the
    // second can't count as a yes to the price that the first one saw.
    Tap(popup, "Buy");
    Open(3, -1);
    Tap(popup, "Buy");
    EXPECT_EQ(Gems(), gems) << "the price is another one";
    Step(1.2f);
    EXPECT_EQ(popup.Part<Engine::Label>("Buy/Content/Text").Text(), "350");
    EXPECT_TRUE(Tap(popup, "Convert"));
    Step(1);
    EXPECT_TRUE(Shown<ShardConversionPopup>());
    EXPECT_TRUE(Shown<ShardPopup>()) << "the player can still buy what is missing";
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();

    Open(4, 1);
    Step(1.2f);
    EXPECT_EQ(BadgeUtils::GetShardShopBadgeCount(), 1);
    ASSERT_TRUE(Tap(Page().Part("Expired"), "Do"));
    Step(1);
    // Only the epic shards are exchanged here. The 210 uncommon ones stay, since they still make a
    // card in the popup that follows the loot.
    Tap(Shown<ShardConversionPopup>()->Object(), "Convert", 2);
    EXPECT_EQ(Shards(EPIC), 0);
    EXPECT_EQ(Gems(), gems);
    Claim();
    Tap(Shown<ShardPopup>()->Object(), "Forge", 2);
    EXPECT_EQ(Shards(UNCOMMON), 10);
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    Step(1.2f);
    EXPECT_TRUE(Page().Part("Expired").IsActive()) << "ten are left";
    Tap(Page().Part("Expired"), "Do");
    Step(1);
    Tap(Shown<ShardConversionPopup>()->Object(), "Convert");
    // Nothing of the old assault is left now, so the notice and the badge go, and the page has its
    // cards for the new one.
    EXPECT_FALSE(Page().Part("Expired").IsActive());
    EXPECT_TRUE(CardOf(UNCOMMON).IsActive());
    EXPECT_EQ(BadgeUtils::GetShardShopBadgeCount(), 0);
}

}  // namespace
}  // namespace Qarn
