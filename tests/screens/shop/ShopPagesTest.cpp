/*
 * Checks the pages of the shop as a player meets them: which one opens, what a tile shows, when
 * badges go out, and that a purchase is paid and given once. The fixture provides a player with
 * gems, a store that already sells and empty schedules, so that a test adds the timed offers it
 * needs itself. Shop(), Tiles() and Popup() look for what is shown at each call. Between a tap and
 * its check the tests step the engine, because screens, popups and the answers of the store take
 * time.
 */
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "engine/async/Workers.h"
#include "engine/draw/Sprite.h"
#include "engine/services/OfferwallStandIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "notifications/BadgeUtils.h"
#include "screens/shop/NewShopGameStateController.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/ShopOffer.h"
#include "shop/purchases/IAPManager.h"
#include "support/LobbyTest.h"
#include "support/Schedules.h"
#include "ui/PopupManager.h"
#include "ui/kit/MenuSection.h"
#include "ui/kit/TabButton.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/purchases/Purchase.h"
#include "ui/purchases/ShopOfferItemView.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {
namespace {

using enum ShopCategory;
using Data = NewShopGameStateData;

// The shop with its store, for a player who has money.
class ShopPagesTest : public LobbyTest {
protected:
    ShopPagesTest() {
        WinFirstBattle();
        Save().SetAvatarLevel(8);
        Save().AddCurrency(CurrencyType::Gems, 1000, "Test");
        // Tests that buy or read packs need the store's goods, which arrive some time after the
        // start.
        Engine::StepWhile(app, [] { return !IAPManager::IsSold("gems_100"); });
        Engine::Workers::Finish();  // else the server's schedules could replace those of the test
        Step(0.05f);
        // Comes after the workers are done and a step has passed, so that no late answer of the
        // server fills the lists again.
        SetSchedules({}, {});
        SetEvents({}, {});
    }

    static void MakeOffer(SpecialOfferSlot slot, const char* id) {
        SpecialOffers().AddSlot(slot, *SpecialOffersSaveData::CreateSlot(SpecialOfferContent::Item(id)));
    }
    static SpecialOffersSaveData& SpecialOffers() { return Save().GetSpecialOffersSaveData(); }
    static int Gems() { return Save().GetCurrency(CurrencyType::Gems); }

    Engine::SceneObject& OpenShop(const Data& data = {}) {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<Data>(data));
        // Shop() needs the screen to be up, so the change of state gets time to end first.
        Step(0.6f);
        return Shop();
    }
    static Engine::SceneObject& Shop() { return Shown<NewShopGameStateController>()->Object(); }
    // The object of a page is named like its ShopCategory, so the result can be compared with
    // Engine::Enum::Name().
    static std::string Page() { return Shown<MenuSection>()->Object().Name(); }
    // Null if no popup is open, so a test can ask whether there is one as well as look into it.
    static const Engine::SceneObject* Popup() {
        const auto* popup = Shown<CustomClosablePopup>();
        return popup ? &popup->Object() : nullptr;
    }
    static std::vector<ShopOfferItemView*> Tiles() { return Shop().GetAllInChildren<ShopOfferItemView>(); }
};

TEST_F(ShopPagesTest, OpensWhereThePlayerWantsOrHasSomethingToDo) {
    struct Case {
        const char* what;
        Data wanted;
        bool hasChest, hasOffer;
        ShopCategory page;
    };
    // What the caller wants wins over what is new, as long as that page exists. Without a wish, a
    // chest comes before an offer, and the page of chests is also the one for a player with
    // nothing to do. The wish for Shards falls back to the offers, as that page isn't there.
    for (const auto& [what, wanted, hasChest, hasOffer, page] : {
             Case{"nothing to do", {}, false, false, Chests},
             Case{"a new offer", {}, false, true, Offers},
             Case{"chests come first", {}, true, true, Chests},
             Case{"a page", Data(ShopCategory::Gems), true, true, ShopCategory::Gems},
             Case{"a chest", Data(ChestId::GOLD), false, true, Chests},
             Case{"a kind of offer", Data(OfferType::StarterKit), true, false, Offers},
             Case{"a page that isn't there", Data(Shards), false, true, Offers},
         }) {
        ChestsSaveData& chests = Save().GetChestsSaveData();
        OpenShop();  // it claims the chests that are due
        for (const ChestId id : Engine::Enum::Values<ChestId>()) {
            if (!chests.AnyChest(id)) continue;
            chests.OpenChests(id, chests.GetChestCount(id));
            // The next chest is put off by a day. Otherwise it would be due when the shop opens
            // again, and the cases without a chest would have one.
            chests.SetChestResetTime(id, NetworkTimeManager::Instance().CurrentTime() + Engine::TimeSpan::FromDays(1));
        }
        // Starter kits that the player hasn't seen serve as the new offer, hence the negation.
        SpecialOffers().SetHasSeenStarterKits(!hasOffer);
        if (hasChest) chests.AddChest(ChestId::GOLD, 1);
        // The shop chooses its page when it opens, so the player has to leave it before the case
        // can be tried.
        GameManager::Instance()->ChangeGameState(GameStateId::Campaigns);
        Step(0.6f);
        OpenShop(wanted);
        EXPECT_EQ(Page(), Engine::Enum::Name(page)) << what;
    }
}

TEST_F(ShopPagesTest, ATileShowsItsThemeAndSixRewardsAtMost) {
    // An empty theme and an unknown one both fall back to the blue box.
    for (const auto& [theme, box] : {std::pair{"gold", "menu_box_gold"},
                                     {"green", "menu_box_green"},
                                     {"", "menu_box_blue"},
                                     {"chartreuse", "menu_box_blue"}}) {
        EXPECT_EQ(ShopOfferItemView::BoxOf(theme)->name, box) << theme;
    }
    const auto tile = Engine::Template::Require("ui/ShopOffer");
    for (const int count : {1, 2, 4, 6, 7, 9}) {
        // A real kit is the base, and just its rewards are replaced, so that the rounds differ
        // only in their number.
        ShopOffer offer =
            ShopOffer::Of(GameManager::Instance()->LibraryManager()->StarterKitsData().GetAllStarterKits()[0]);
        offer.rewards.assign(count, {RewardItemType::GOLD, 5, {}});
        auto& view = Instantiate(tile).Require<ShopOfferItemView>();
        view.Init(offer);
        // The limit lies between 6 and 7: six rewards fill both rows without a button for more.
        // With seven, the rows still hold six children, the button appears, and its popup lists
        // all seven.
        EXPECT_EQ(view.Part("Upper").Children().size() + view.Part("Lower").Children().size(), std::min(count, 6));
        const auto* more = view.Object().GetInChildren<SeeAllRewardsItem>();
        ASSERT_EQ(more != nullptr, count > 6) << count;
        if (!more) continue;
        more->Object().Require<Engine::Button>().Tap();
        EXPECT_EQ(Popup()->GetAllInChildren<ResourceItemView>().size(), count);
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    }
}

TEST_F(ShopPagesTest, BadgesGoOutWhenTilesWereSeen) {
    SetSchedules({"weekend", "weekend_luck", "weekend_chests"}, {"firewood", "thanks"});
    MakeOffer(SpecialOfferSlot::Daily, "daily_gold");
    // Gold, three kits and three timed offers are new. The gift counts until it is taken, but not one for VIPs.
    EXPECT_EQ(BadgeUtils::GetOffersBadgeCount(), 8);
    Engine::SceneObject& shop = OpenShop(Data(Offers));
    EXPECT_GT(BadgeUtils::GetOffersBadgeCount(), 1) << "the last ones aren't in view";
    auto& row = shop.Part("Offers").Part<Engine::ScrollView>("Row");
    // A tile counts as seen only when it was in view. Small steps with some time at each bring
    // every part of the row past the player, where a jump to the end would leave out the middle.
    for (float position = 0; position <= 1; position += 0.2f) {
        row.SetPosition({position, 0});
        Step(0.1f);
    }
    // Seven of the eight were new and have been seen by now. The gift remains, as looking at it
    // isn't enough.
    EXPECT_EQ(BadgeUtils::GetOffersBadgeCount(), 1);
    EXPECT_EQ(shop.Part<Engine::Label>("OffersTab/Badge/Number").Text(), "1");
    // The gift is the first tile. Taking it removes the last one that the badge counted.
    Tap(Tiles().front()->Object(), "Buy", 2);
    EXPECT_EQ(Save().GetMaterial(MaterialId::WOOD_1), 90 + 30) << "once";
    EXPECT_FALSE(shop.Part("OffersTab/Badge").IsActive());
}

TEST_F(ShopPagesTest, AnOfferThatIsOverIsNeitherShownNorSold) {
    const int gems = Gems();
    MakeOffer(SpecialOfferSlot::Daily, "daily_gold");
    OpenShop(Data(OfferType::SpecialOffer));
    const auto hasTile = [] {
        return std::ranges::any_of(Tiles(), [](auto* tile) { return tile->Offer().type == OfferType::SpecialOffer; });
    };
    ASSERT_TRUE(hasTile());
    // A copy, because it is used again below after the slot was emptied.
    const ShopOffer offer = *ShopOffer::Of(SpecialOfferSlot::Daily);

    // Two fingers open the question twice, and say yes to both.
    BuyOffer(offer);
    BuyOffer(offer);
    Step(0.5f);
    for (int i = 0; i < 2; ++i) {
        // Popup() is asked anew in each round, so the second Yes goes to whatever is in front
        // after the first.
        Tap(*Popup(), "Yes", 2);
        Step(1);
    }
    // The offer costs 40 gems. If the second yes were paid as well, 80 would be missing.
    EXPECT_EQ(Gems(), gems - 40);
    EXPECT_FALSE(hasTile());

    // It ends while the player thinks about it.
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    // The purchase has emptied the slot, so it is filled again for the second half.
    MakeOffer(SpecialOfferSlot::Daily, "daily_gold");
    BuyOffer(offer);
    Step(0.5f);
    // The question is already open when the slot is emptied, so the answer has to look for the
    // offer again instead of relying on the copy.
    SpecialOffers().RemoveSlot(SpecialOfferSlot::Daily);
    Tap(*Popup(), "Yes");
    Step(1);
    EXPECT_EQ(Gems(), gems - 40);
    EXPECT_TRUE(Popup()) << "which says that it is over";
}

TEST_F(ShopPagesTest, MissingGemsLeadToThePageOfGems) {
    // The rounds build on each other: the first one ends in the shop, where the second begins, and
    // the third leaves it for a battle.
    for (const char* from : {"the map", "the shop", "the result of a battle"}) {
        if (from == std::string_view("the result of a battle")) {
            GameManager::Instance()->ChangeGameState(GameStateId::WorldMap);
            WaitFor(GameStateId::WorldMap);
            Win();
        }
        OpenNotEnoughGemsPopup();
        Step(0.5f);
        Tap(*Popup(), "Yes");
        Step(1.5f);
        EXPECT_EQ(Page(), "Gems") << from;
        // Leaves the page of gems. Otherwise the next round would find it already open and pass
        // even if the popup led nowhere.
        Shop().Part<UI::TabButton>("ChestsTab").Open();
    }
}

TEST_F(ShopPagesTest, TheFirstPackOfGemsBringsMost) {
    Engine::SceneObject& shop = OpenShop(Data(ShopCategory::Gems));
    const auto gems = [&](const char* pack) { return shop.Part(pack).Part<Engine::Label>("Gems/Number").Text(); };
    // Before the first purchase both packs bring double: 2 x 100 and 2 x 550.
    EXPECT_EQ(gems("gems_100") + " " + gems("gems_550"), "200 1,100");
    const int before = Gems();
    // The server answers when it has the time for it.
    Tap(shop.Part("gems_100"), "Buy", 2);
    Engine::StepWhile(app, [] {
        const auto* question = Shown<UI::YesNoPopup>();
        return !question || !Tap(question->Object(), "Yes", 2);
    });
    Engine::StepWhile(app, [&] { return Gems() == before; });
    // Gives a second payment from the double taps time to arrive. The exact sum in the next line
    // would then show it.
    Step(4);
    EXPECT_EQ(Gems(), before + 200);
    // One purchase ends the double amount for all packs. gems_100 is back at 100, while gems_550
    // still brings half as much again: 550 + 275 = 825.
    EXPECT_EQ(gems("gems_100") + " " + gems("gems_550"), "100 825");
}

// Only a test has partners.
TEST_F(ShopPagesTest, OffersOfPartnersAreAtTheEndOfThePage) {
    Engine::SceneObject& shop = OpenShop(Data(ShopCategory::Gems));
    EXPECT_FALSE(shop.Part("Gems").FindPart("Open"));
    dynamic_cast<Engine::OfferwallStandIn&>(Engine::Offerwall::Instance()).Connect();
    // The manager was started before there were partners, so it has to be stopped and started
    // again to find them.
    OfferwallManager::Instance().Stop();
    OfferwallManager::Instance().Startup(*Shown<NewShopGameStateController>());
    Step(2);
    ASSERT_TRUE(shop.Part("Gems/Groups").IsActive());
    shop.Part("Gems/Groups").Part<UI::TabButton>("Offerwall").Open();
    Step(2);
    // Positions go from 0 to 1, so 1 means that the tab has scrolled the row to its very end.
    EXPECT_EQ(shop.Part("Gems").Part<Engine::ScrollView>("Row").Position().x, 1);
    EXPECT_TRUE(Tap(shop.Part("Gems"), "Open"));
}

}  // namespace
}  // namespace Qarn
