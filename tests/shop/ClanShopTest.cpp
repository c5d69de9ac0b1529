/*
 * Gives clan shop items to a test player and checks the rising price, the stock and the log
 * entries about refusals. The price is read from ClanShopOffer before each ClanShop::Give, because
 * giving the item is what moves the offer on to its next price.
 */
#include "shop/ClanShop.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "clans/ClanQuestsSetupData.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

class ClanShopTest : public PlayerTest {
protected:
    // Returns what the player pays for one after the other, up to the fifth.
    static std::vector<int> PricesOf(const ClanQuestsSetupSeasonExchangeItem& item) {
        std::vector<int> prices;
        // The limit of five ends the loop for items without a stock limit, which stay for sale.
        while (prices.size() < 5 && ClanShopOffer::Of(item).IsForSale()) {
            prices.push_back(ClanShopOffer::Of(item).cost);
            ClanShop::Give(item);
        }
        return prices;
    }
};

TEST_F(ClanShopTest, EachPurchaseRaisesThePriceUntilNothingIsLeft) {
    ClanQuestsSetupSeasonExchangeItem item{{{1, 4, 2}, 0}, {{RewardItemType::GEMS, 3, {}}}, 100, 20, 3};
    const int gems = Gems();
    EXPECT_THAT(PricesOf(item), testing::ElementsAre(100, 120, 140));
    EXPECT_EQ(Gems(), gems + 3 * 3);
    EXPECT_EQ(ClanShopOffer::Of(item).left, 0);

    // Another index is counted as another item, so its price starts at 100 again.
    item.ident.index = 1;
    item.stockCount = 0;  // as many as the player wants
    EXPECT_THAT(PricesOf(item), testing::ElementsAre(100, 120, 140, 160, 180));
    EXPECT_EQ(ClanShopOffer::Of(item).left, std::nullopt);
}

TEST_F(ClanShopTest, TheLogTellsWhatPlayersCouldNotBuy) {
    const ClanQuestsSetupSeasonExchangeItem item{{{1, 4, 2}, 0}, {{RewardItemType::GEMS, 3, {}}}, 100, 20, 1};
    // The player can't pay 100 credits yet, which makes the first entry.
    ClanShop::LogIfRefused(item);
    Save().AddCurrency(CurrencyType::ClanQuestsCredits, 100, "Test");
    ClanShop::LogIfRefused(item);  // there is nothing to tell
    ClanShop::Give(item);
    // The single piece is gone, so now the stock is the reason that is logged.
    ClanShop::LogIfRefused(item);
    std::vector<std::string> commands;
    for (const PlayerLogEntry& entry : Save().GetPlayerLogEntries()) {
        if (entry.command.starts_with("ClanQuestShop")) commands.push_back(entry.command);
    }
    EXPECT_THAT(commands,
                testing::ElementsAre("ClanQuestShopNotEnoughCurrency", "ClanQuestShopBuy", "ClanQuestShopOutOfStock"));
}

}  // namespace
}  // namespace Qarn
