/*
 * Checks which special offers, timed offers, gifts and starter kits a player is shown, when they
 * come and when they are gone. The fixture sets up a local server, a store with seven products and
 * the managers, then records each announced slot in offered_. Tests configure offers in JSON,
 * trigger them through WinBattle or a manager's own call, and read the outcome with TakeOffered,
 * which also empties the list. Conditions depend on the player's level, purchases, cards and the
 * clock, so most tests change one of these between two checks.
 */
#include <gmock/gmock.h>

#include <optional>
#include <vector>

#include "analytics/AnalyticsManager.h"
#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/services/AnalyticsStandIn.h"
#include "server/Server.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "shop/offers/ScheduleManager.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/offers/StarterKits.h"
#include "shop/offers/TimedOfferManager.h"
#include "support/ShopTest.h"

namespace Qarn {
namespace {

using enum SpecialOfferSlot;
using Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty;

constexpr FuseEvolveCardIdent Archer(CardRarity rarity) { return {CardBaseId::TOWER_ARCHER, rarity}; }

class OffersTest : public ShopTest {
protected:
    OffersTest() {
        Connect(std::make_unique<LocalRequestExecutor>(std::make_shared<Server>(TestSetup())));
        std::string items;
        for (const char* id : {"gems_100", "offer_weekend", "offer_weekend_2", "offer_weekend_luck", "starter_kit_1",
                               "starter_kit_2", "offer_welcome_back"}) {
            // The comma goes before each item except the first, which keeps the list valid JSON.
            items += std::string(items.empty() ? "" : ", ") + R"({"Content": {}, "ProductIdentifier": ")" + id + "\"}";
        }
        Configure(Configuration::SHOP_ITEMS_DATA_FILE, "{\"ShopItems\": [" + items + "]}");  // what the store sells
        // The archer exists as COMMON and RARE only; tests that need more rarities configure the
        // cards again.
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "RARE"}]}}})");
        game_.ScheduleManager.Build();
        game_.SpecialOffersManager.Build(game_);
        game_.TimedOfferManager.Build(game_);
        Await(Purchases().Start());
        // The manager must have been built before its event can be subscribed to.
        game_.SpecialOffersManager()->Offered.Add([this](SpecialOfferSlot slot) { offered_.push_back(slot); });
    }

    SpecialOffersManager& Manager() { return *game_.SpecialOffersManager(); }
    // Leaves an empty list behind, so the next check sees only what was offered since this one.
    std::vector<SpecialOfferSlot> TakeOffered() { return std::exchange(offered_, {}); }
    std::vector<SpecialOfferSlot> WinBattle() {
        // ProcessOffers offers something only while this flag is set, so it is set anew for each
        // battle.
        Document().GetLocalPlayerSaveData().shouldPromptSpecialOffer = true;
        Manager().ProcessOffers();
        return TakeOffered();
    }
    static void SetLevel(int level) { Document().GetAvatarSaveData().SetAvatarLevel(level); }
    static void Buy(const std::string& id) {
        // Only the purchase record is written. No goods are given and nothing is paid, which is
        // enough for conditions that look at past purchases.
        Document().GetPlayerTracker().PurchaseAdd(id, NetworkTimeManager::Instance().CurrentTime());
    }

    GameManager& game_ = *GameManager::Instance();
    std::vector<SpecialOfferSlot> offered_;
};

TEST_F(OffersTest, AWonBattleBringsTheFirstSlotThatHasAnOffer) {
    Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [
        {"Id": "daily", "Slot": "Daily", "Weight": 1, "Repeatable": true, "ExpirationDuration": 3600000,
         "PaymentMethod": {"Type": "Gems"}, "Goods": {"Currencies": {"Gold": 1}}},
        {"Id": "progress", "Slot": "Progress", "Weight": 1, "ExpirationDuration": 3600000,
         "PaymentMethod": {"Type": "Gems"}, "Goods": {"Currencies": {"Gold": 1}}},
        {"Id": "avatar", "Slot": "Avatar", "ExpirationDuration": 3600000,
         "PaymentMethod": {"Type": "Gems"}, "Goods": {"Currencies": {"Gold": 1}}},
        {"Id": "avatar2", "Slot": "Avatar_2", "ExpirationDuration": 3600000,
         "PaymentMethod": {"Type": "Gems"}, "Goods": {"Currencies": {"Gold": 1}}}]})");
    Manager().ProcessOffers();
    EXPECT_THAT(TakeOffered(), IsEmpty()) << "no battle was won";
    // One battle fills one slot: Daily first, then Progress while Daily is taken. The two avatar
    // slots are the exception and come together.
    EXPECT_THAT(WinBattle(), ElementsAre(Daily));
    EXPECT_THAT(WinBattle(), ElementsAre(Progress));
    EXPECT_THAT(WinBattle(), ElementsAre(Avatar, Avatar_2));
    EXPECT_THAT(WinBattle(), IsEmpty());
    Wait(TimeSpan::FromHours(15));  // it is 3 o'clock
    EXPECT_THAT(WinBattle(), IsEmpty()) << "the others come only once";
    // Each offer lasts 3,600,000 milliseconds, one hour, so all of them ended long ago.
    EXPECT_THAT(Document().GetSpecialOffersSaveData().GetActiveOffers(), IsEmpty());
    // Now 17 hours have passed since the first battle. The daily slot was still waiting after 15,
    // and its offer is repeatable, so it returns alone.
    Wait(TimeSpan::FromHours(2));
    EXPECT_THAT(WinBattle(), ElementsAre(Daily));

    Document().GetSpecialOffersSaveData().RemoveSlot(Daily);
    // Two days are longer than this slot ever has to wait, so the stored date is ignored rather
    // than obeyed.
    Document().GetSpecialOffersSaveData().SetSlotCooldown(Daily, clock_.CurrentTime() + TimeSpan::FromDays(2));
    EXPECT_THAT(WinBattle(), ElementsAre(Daily)) << "the clock was wrong when the slot began to wait";

    std::optional<NetworkTimeManager> clock;
    const Engine::DateTime today = clock_.CurrentTime();
    // An offer that comes while the clock is a year ahead gets an end date a year away. Once the
    // clock is right again, it must still be gone after its hour.
    for (const int daysAhead : {365, 0}) {  // the clock is wrong while the offer comes
        // emplace returns the new clock, so its time can be set in the same statement.
        clock.emplace([this] { return deviceTime_; }).SetNetworkTimestamp(today + TimeSpan::FromDays(daysAhead));
        WinBattle();
    }
    Wait(TimeSpan::FromHours(2));
    EXPECT_THAT(Document().GetSpecialOffersSaveData().GetActiveOffers(), IsEmpty());
}

TEST_F(OffersTest, ThoseThatWereUsedUpUnseenComeBackOnce) {
    for (const bool hasPaid : {false, true}) {
        PlayerSaveData old(defaults_);
        old.GetSpecialOffersSaveData().AddConsumedItem("once");
        // The purchase decides the outcome: players who have paid keep the item as used up, the
        // others get another chance.
        if (hasPaid) old.GetPlayerTracker().PurchaseAdd("gems_100", clock_.CurrentTime());
        const Json current = old.Save();
        // Clone keeps current unchanged, so both forms can be loaded and compared.
        Json outdated = current.Clone(), offers = Json::Object("ConsumedItems", Json::Array("once"));
        // The old form has nothing but a plain list of used items. That is how loading tells it
        // from a current save, in which the item stays used up for everyone.
        outdated.Set("SpecialOffers", std::move(offers));
        EXPECT_EQ(PlayerSaveData(outdated).GetSpecialOffersSaveData().IsItemConsumed("once"), hasPaid);
        EXPECT_TRUE(PlayerSaveData(current).GetSpecialOffersSaveData().IsItemConsumed("once"));
    }
}

TEST_F(OffersTest, OffersAreForCertainPlayers) {
    struct Case {
        const char* condition;
        int level;
        bool hasPaid, isOffered;
    };
    for (const Case& test : {
             // Both level limits are inclusive: with minimum and maximum at 5, level 5 is offered
             // the item, while 4 and 6 are each outside of one limit. The campaign case fails
             // because this player has no progress there, and the last case because the store
             // doesn't sell the product.
             Case{R"("AvatarLevelMin": 5)", 4, false, false},
             {R"("AvatarLevelMin": 5, "AvatarLevelMax": 5)", 5, false, true},
             {R"("AvatarLevelMax": 5)", 6, false, false},
             {R"("Customer": "NonMonetizer")", 1, false, true},
             {R"("Customer": "NonMonetizer")", 1, true, false},
             {R"("Customer": "Monetizer")", 1, false, false},
             {R"("Customer": "Monetizer")", 1, true, true},
             {R"("CampaignInfo": {"CampaignId": "meadow", "MapNodeTag": 1})", 1, false, false},
             {R"("PaymentMethod": {"Type": "IAP", "IAPId": "gems_100"})", 1, false, true},
             {R"("PaymentMethod": {"Type": "IAP", "IAPId": "not_in_the_store"})", 1, false, false},
         }) {
        SCOPED_TRACE(test.condition);
        // A new save for each case keeps purchases and used slots of the case before from
        // counting.
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(defaults_));
        SetLevel(test.level);
        if (test.hasPaid) Buy("gems_100");
        // A condition that sets the payment itself must not be joined by a second PaymentMethod
        // key in the same object.
        const std::string isFree =
            std::string(test.condition).starts_with("\"Pay") ? "" : R"("PaymentMethod": {"Type": "Gems"}, )";
        Configure(Configuration::SPECIAL_OFFERS_DATA_FILE,
                  R"({"Items": [{"Id": "a", "Weight": 1, "ExpirationDuration": 1000, )" + isFree +
                      R"("Goods": {"Currencies": {"Gold": 1}}, )" + test.condition + "}]}");
        // The flag is compared with the number of offers, so true means exactly one.
        EXPECT_EQ(WinBattle().size(), test.isOffered);
    }
}

TEST_F(OffersTest, TheHomeScreenKeepsAnOfferForMoney) {
    Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [
        {"Id": "gems", "PaymentMethod": {"Type": "Gems"}},
        {"Id": "money", "PaymentMethod": {"Type": "IAP", "IAPId": "gems_100"}},
        {"Id": "not sold", "PaymentMethod": {"Type": "IAP", "IAPId": "not_in_the_store"}}]})");
    struct Offer {
        const char* id;
        int hours;
    };
    // The first offer always goes into Progress and the second into Daily. An offer for money wins
    // over one for gems, whichever ends sooner; between two of a kind the one that ends sooner
    // wins. What the store doesn't sell is passed over, even if it would end first.
    struct {
        Offer first, second;
        SpecialOfferSlot shown;
    } const cases[] = {
        {{"money", 2}, {"gems", 1}, Progress}, {{"gems", 2}, {"money", 1}, Daily},
        {{"gems", 1}, {"money", 2}, Progress}, {{"gems", 2}, {"gems", 1}, Daily},
        {{"money", 2}, {"money", 1}, Daily},   {{"not sold", 1}, {"gems", 2}, Daily},
    };
    for (const auto& [first, second, shown] : cases) {
        // This save data stands alone, so its change callback has nothing to do.
        SpecialOffersSaveData offers([] {});
        for (const auto& [slot, added] : {std::pair(Progress, first), std::pair(Daily, second)}) {
            SpecialOfferSlotSaveData offer;
            // Only the id is stored; price and payment come from the configured items.
            offer.content = SpecialOfferContent::Item(added.id);
            offer.expirationDate = clock_.CurrentTime() + TimeSpan::FromHours(added.hours);
            offers.AddSlot(slot, std::move(offer));
        }
        EXPECT_EQ(offers.GetSpecialOfferForDashboardBox(), shown) << first.id << " and " << second.id;
    }
}

TEST_F(OffersTest, ACardIsOfferedWhatItsSecondRankTakes) {
    struct Case {
        CardRarity rarity;
        int level;
        bool isOffered;
    };
    Configure(Configuration::MATERIAL_DATA_FILE, "{}");
    for (const auto& [rarity, level, isOffered] :
         {Case{CardRarity::COMMON, 20, false}, {CardRarity::RARE, 4, false}, {CardRarity::UNCOMMON, 16, false}}) {
        SetLevel(level);
        Manager().ProcessCardOffer(Archer(rarity));
        // The number of offers is compared with a flag, so false stands for none and true for
        // exactly one.
        EXPECT_EQ(TakeOffered().size(), isOffered);
    }
}

TEST_F(OffersTest, MaterialsAreOfferedForAFullDeck) {
    // A fifth card is configured as well, because four archers alone don't fill the deck.
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
        "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"}, "DescriptorInfos": [
            {"Rarity": "COMMON"}, {"Rarity": "UNCOMMON"}, {"Rarity": "RARE"}, {"Rarity": "EPIC"}]},
        "SPELL_FREEZE": {"BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL"},
                         "DescriptorInfos": [{"Rarity": "RARE"}]}}})");
    Configure(Configuration::MATERIAL_DATA_FILE, R"({"MaterialDescriptorsData": [
        {"MaterialId": "WOOD_1", "MaterialBaseId": "WOOD", "MaterialKey": "wood_1", "Tier": 1, "Category": "LEVEL_UP"}]})");
    Document().GetPlayerTracker().SetLatestMaterialKey("wood_1");
    // One less than the 500 at which the player counts as having enough.
    Document().AddMaterial(MaterialId::WOOD_1, 499);
    const auto offer = [&] {
        // The request is made again before each attempt, so a missing offer is never due to a
        // missing request.
        Manager().SetShouldGenerateMaterialSpecialOffer();
        Manager().TryGenerateMaterialOffer();
        return TakeOffered().size() == 1;
    };
    auto& cards = Document().GetFuseEvolveCardSaveData();
    const auto addCard = [&](const FuseEvolveCardIdent& ident) {
        cards.AddFuseEvolveCard(game_.FuseEvolveCardLibrary()->GetCardDescriptor(ident));
        // Owning a card isn't enough, it must also be in the deck.
        cards.AddIdentToBattleDeck(BattleDeckIndex::Neutral, ident);
    };
    for (const CardRarity rarity : {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC}) {
        addCard(Archer(rarity));
    }
    // The material is scarce enough here, but only four cards are in the deck.
    EXPECT_FALSE(offer());
    addCard({CardBaseId::SPELL_FREEZE, CardRarity::RARE});
    Document().AddMaterial(MaterialId::WOOD_1, 1);
    EXPECT_FALSE(offer()) << "the player has enough";
    // Back at 499, the same deck now gets its offer. This shows that the amount alone held it
    // back.
    Document().SubtractMaterial(MaterialId::WOOD_1, 1);
    ASSERT_TRUE(offer());
    // Material is the slot here. The content is copied, so it stays usable whatever happens to the
    // slot.
    const SpecialOfferContent content = Document().GetSpecialOffersSaveData().Slots().At(Material).content;
    EXPECT_EQ(content.goods.materials->GetResource(MaterialId::WOOD_1), 500);
    EXPECT_EQ(content.paymentMethod.gemsCost, 50);
    EXPECT_EQ(SpecialOffersManager::GiveGoods(content).size(), 1u);
    // 499 + 500 = 999, which would again be enough; the next check fails for this reason as well
    // as for the slot.
    EXPECT_EQ(Document().GetMaterial(MaterialId::WOOD_1), 999);
    EXPECT_FALSE(offer()) << "the slot waits";
}

TEST_F(OffersTest, PlayersWhoMayLeaveGetACardThatTheyLack) {
    auto config = std::make_unique<PredictionRemoteConfig>();
    // The reference is taken first because config is null after the move, while the test still has
    // to change the prediction later.
    PredictionRemoteConfig& prediction = *config;
    RemoteConfigManager::Instance().AddConfig(std::move(config), RemoteConfigType::Predictions);
    Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [
        {"Id": "back", "Slot": "Churning", "Repeatable": true, "ExpirationDuration": 1000, "AvatarLevelMin": 10,
         "PaymentMethod": {"Type": "IAP", "IAPId": "offer_welcome_back"}, "Goods": {"CardPool": [
            {"FuseEvolveIdent": {"BaseId": "TOWER_ARCHER", "Rarity": "COMMON"}, "Count": 1},
            {"FuseEvolveIdent": {"BaseId": "TOWER_ARCHER", "Rarity": "RARE"}, "Count": 1}]}}]})");
    const auto offeredCard = [&]() -> std::optional<CardRarity> {
        Manager().TryGenerateChurningOffer();
        // Without an offer there is no slot to read, and no time passes either.
        if (TakeOffered().empty()) return std::nullopt;
        const CardRarity rarity = Document().GetSpecialOffersSaveData().Slots().At(Churning).content.card.rarity;
        // The offer lasts only a second, but the slot needs longer before it can be used again.
        // Waiting here lets the next call start with a free slot.
        Wait(TimeSpan::FromHours(13));
        return rarity;
    };
    const auto add = [&](CardRarity rarity) {
        Document().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
            game_.FuseEvolveCardLibrary()->GetCardDescriptor(Archer(rarity)));
    };
    // Nothing predicts yet that this player will leave.
    EXPECT_EQ(offeredCard(), std::nullopt);
    prediction.ReadDefaults(Json::Object("IsMostLikelyToChurn", true));
    prediction.UseDefaults();
    add(CardRarity::COMMON);
    SetLevel(10);
    // The player has the common archer, so only the rare one is left in the pool. Level 10 is just
    // the required minimum.
    EXPECT_EQ(offeredCard(), CardRarity::RARE);
    add(CardRarity::RARE);
    // No time passes between this call and the one at level 11, so it is the level and not a
    // waiting slot that prevents the offer.
    EXPECT_EQ(offeredCard(), std::nullopt) << "the player has all, and the offer is for higher levels";
    SetLevel(11);
    // Above the minimum level the offer comes even if it repeats a card. Which of the two it is
    // isn't fixed, so only its presence is checked.
    EXPECT_NE(offeredCard(), std::nullopt);

    auto& statistics = Engine::Analytics::Install<Engine::AnalyticsStandIn>();
    game_.AnalyticsManager()->Start();
    SpecialOffersManager::GiveGoods(SpecialOfferContent::Churning("back", Archer(CardRarity::RARE)));
    // The log is read only after the app has run for a second.
    PassSeconds(1);
    EXPECT_THAT(statistics.Log().Lines(), testing::Contains("ChurnOfferBought ChurnOfferType=back"));
}

TEST_F(OffersTest, TimedOffersAndGiftsComeAsScheduled) {
    // Three products lead to the weekend offer, one of them not sold by the store, and one leads
    // to an offer that isn't configured. None of this may bring an offer twice or break the list.
    Configure(Configuration::TIMED_OFFERS_DATA_FILE, R"({"RequiredAvatarLevel": 5, "Offers": [
            {"PackageId": "weekend", "BuyCount": 2}, {"PackageId": "over", "BuyCount": 2}],
        "IAPMap": {"offer_weekend": "weekend", "offer_weekend_2": "weekend", "offer_weekend_luck": "over",
                   "not_in_the_store": "weekend", "gems_100": "unknown"}})");
    Configure(Configuration::SPECIAL_GIFTS_DATA_FILE, R"({"Gifts": [
        {"Id": "late", "Rewards": {"RewardItems": [{"Type": "GEMS", "Count": 5}]}},
        {"Id": "soon"}, {"Id": "vip", "RequiredVipLevel": 1}, {"Id": "over"}]})");
    Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [{}, {"Points": 1}]})");
    // The damaged entry has no end and must not keep the others from being read. The gift named
    // over has no schedule of the gift type, so it never becomes available.
    game_.ScheduleManager()->SetSchedules(ParseJson(R"({"schedules": [
        {"Id": "weekend", "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-04T00:00:00Z"},
        {"Id": "damaged", "StartDate": "2024-05-01T00:00:00Z"},
        {"Id": "over", "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-01T12:00:00Z"},
        {"Id": "late", "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-04T00:00:00Z", "Type": "SpecialGiftSchedule"},
        {"Id": "soon", "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-03T00:00:00Z", "Type": "SpecialGiftSchedule"},
        {"Id": "vip", "StartDate": "2024-05-01T00:00:00Z", "EndDate": "2024-05-02T00:00:00Z", "Type": "SpecialGiftSchedule"}]})"));

    TimedOfferManager& offers = *game_.TimedOfferManager();
    EXPECT_THAT(offers.GetAvailableOffers(), IsEmpty()) << "the player's level is too low";
    SetLevel(5);
    EXPECT_EQ(offers.GetAvailableOffers().size(), 1u) << "although the store has two products for it";
    const auto shown = offers.GetTimedOfferForDashboardBox();
    // Two products fit the offer, so a choice made anew on each call would soon differ from the
    // first. It has to stay the same for the home screen.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(offers.GetTimedOfferForDashboardBox(), shown);
    SetLevel(4);
    // The choice that was kept must be checked again when the level no longer allows it.
    EXPECT_EQ(offers.GetTimedOfferForDashboardBox().second, nullptr) << "another player has logged in";
    SetLevel(5);
    Buy("weekend");
    // The weekend may be bought twice, so one purchase leaves it on sale and the second one ends
    // it.
    EXPECT_TRUE(offers.IsOfferPurchasable("weekend"));
    Buy("weekend");
    EXPECT_EQ(offers.GetTimedOfferForDashboardBox().second, nullptr);

    // The list includes the gift that needs a VIP level, although the home screen leaves it out
    // until the level is reached.
    EXPECT_EQ(SpecialGifts::GetAvailableGifts().size(), 3u);
    // The gift that ends first is shown: vip ends on May 2, soon on May 3 and late on May 4.
    EXPECT_EQ(SpecialGifts::GetSpecialGiftForDashboardBox()->id, "soon") << "the one before needs a VIP level";
    EXPECT_EQ(SpecialGifts::Claim("late").size(), 1u);
    // A second claim brings nothing, so the gems stay at 5.
    EXPECT_THAT(SpecialGifts::Claim("late"), IsEmpty());
    EXPECT_EQ(Gems(), 5);
    // One point is enough for level 1, which opens the gift that ends first of all.
    VipManager::AddCompensationPoints(1);
    EXPECT_EQ(SpecialGifts::GetSpecialGiftForDashboardBox()->id, "vip");
}

TEST_F(OffersTest, EachStarterKitIsSoldOnce) {
    Configure(Configuration::STARTER_KITS_DATA_FILE,
              R"({"Kits": [{"IAPId": "starter_kit_1"}, {"IAPId": "starter_kit_2"}, {"IAPId": "not_in_the_store"}]})");
    // Three kits are configured, but the store sells only two of them.
    EXPECT_EQ(GetAvailableStarterKits().size(), 2u);
    Buy("starter_kit_1");
    // The bought kit has left the list, so the second one moves to the front.
    EXPECT_EQ(GetAvailableStarterKits().front()->iapId, "starter_kit_2");
}

}  // namespace
}  // namespace Qarn
