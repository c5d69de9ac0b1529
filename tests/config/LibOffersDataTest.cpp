/*
 * Checks how goods are put on sale: an offer made from what a card needs, special offers read from
 * JSON, and a merchant whose goods change by the day. The card offer combines the card's upgrade
 * file with the descriptions of its materials, while the other two only load and filter.
 */
#include "config/LibOffersData.h"

#include <gmock/gmock.h>

#include "cards/library/FuseEvolveCardDescriptor.h"
#include "config/LibMaterialData.h"
#include "config/LibShopItemsData.h"
#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibSpecialOfferItem, OffersWhatACardNeedsForItsSecondRank) {
    LibMaterialDescriptorsData materials;
    materials.Load(ParseJson(R"({"MaterialDescriptorsData": [
        {"MaterialId": "WOOD_1", "Tier": 1, "Category": "LEVEL_UP"}, {"MaterialId": "WOOD_4", "Tier": 4, "Category": "LEVEL_UP"},
        {"MaterialId": "HORSESHOE_4", "Tier": 4, "Category": "EVOLVE"}]})"));
    const FuseEvolveCardBaseDescriptor base;
    FuseEvolveUpgradeFile upgrades;
    // The first number of each pair is an index into the card's materials below, the second an
    // amount. So {2, 7} asks for seven of HORSESHOE_4.
    upgrades.ranks = {{.levels = {{{0, 5}}, {{1, 3}}}, .evolveItems = {{2, 7}}}};
    FuseEvolveCardDescriptor card{base,
                                  CardRarity::RARE,
                                  &upgrades,
                                  {{MaterialId::WOOD_1, 200}, {MaterialId::WOOD_4, 0}, {MaterialId::HORSESHOE_4, 1}}};

    const auto offer = LibSpecialOfferItem::CreateCardSpecialOfferItem(card, materials);
    ASSERT_TRUE(offer);
    // WOOD_4 is listed as 3 but offered as 30. It is the only one of the three that is both of
    // tier 4 and for levelling up.
    EXPECT_EQ(PrintJson(offer->goods.Save()),
              R"({"Currencies":{"Gold":2000},"Materials":{"WOOD_1":5,"WOOD_4":30,"HORSESHOE_4":7}})");
    EXPECT_EQ(offer->paymentMethod.gemsCost, 201) << "half of what it is worth";

    FuseEvolveUpgradeFile free;
    free.ranks.emplace_back();
    // A rank that needs nothing and a card without an upgrade file both yield no offer. The cast
    // gives both elements one type, which the list in the loop requires.
    for (const FuseEvolveUpgradeFile* file : {&free, static_cast<FuseEvolveUpgradeFile*>(nullptr)}) {
        card.upgradeFile = file;
        EXPECT_FALSE(LibSpecialOfferItem::CreateCardSpecialOfferItem(card, materials));
    }
}

TEST(LibSpecialOffersData, LeavesOutOffersWithoutGoods) {
    LibSpecialOffersData offers;
    // Amounts of 0 count as no goods. The offer that stays names neither slot nor price, which
    // makes it a daily one paid by IAP.
    offers.Load(ParseJson(R"({"Items": [
        {"Id": "empty", "PaymentMethod": {}, "Goods": {"Currencies": {"Gold": 0}, "Materials": {"WOOD_1": 0}}},
        {"Id": "gold", "PaymentMethod": {}, "Goods": {"Currencies": {"Gold": 1}}}]})"));
    EXPECT_THAT(offers.GetItemsForSlot(SpecialOfferSlot::Daily), testing::ElementsAre(offers.GetItem("gold")));
    EXPECT_THAT(offers.GetItemsByPaymentType(PaymentMethodType::IAP), testing::ElementsAre(offers.GetItem("gold")));
}

TEST(LibMerchantData, HasTheGoodsOfTheDay) {
    LibMerchantData merchant;
    merchant.Load(ParseJson(R"({"EpochDayOffset": 2, "ItemsPerGeneration": 1, "Items": [
        [{"Cost": 1, "Reward": {}}, {"Cost": 2, "Reward": {}}], [{"Cost": 3, "Reward": {}}], [{"Cost": 4, "Reward": {}}]]})"));
    const auto costs = [&](int day) {
        std::vector<int> all;
        for (const LibMerchantItem* item : merchant.GetItemsForGeneration(day)) all.push_back(item->cost);
        return all;
    };
    // The day plus the offset picks the list: 30002 modulo 3 is 2. A day later it is 0, where
    // ItemsPerGeneration lets just one of the two items through.
    EXPECT_THAT(costs(30000), testing::ElementsAre(4));
    EXPECT_THAT(costs(30001), testing::ElementsAre(1));
}

}  // namespace
}  // namespace Qarn::GameConfigs
