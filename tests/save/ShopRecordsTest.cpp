/*
 * Checks two shop records over time: annuities that pay for the days passed, and a merchant's
 * purchase counts that last for one generation of goods. Both are taken from the document of
 * SaveTest, and the days are passed in as dates and not waited for.
 */
#include "save/ShopRecords.h"

#include <gmock/gmock.h>

#include "config/LibShopItemsData.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class ShopRecordsTest : public SaveTest {};

TEST_F(ShopRecordsTest, AnnuitiesPayEachDayOnce) {
    GameConfigs::LibGemsAnnuity week;
    week.durationDays = 7;
    AnnuitiesSaveData& annuities = Document().GetAnnuitiesSaveData();
    annuities.AddGemsAnnuity("week", {week, clock_.CurrentTime()});
    const Engine::DateTime firstDay = clock_.CurrentTime().Date();
    Engine::CapturedLog log;
    struct Case {
        int day, paid, left;
    };
    // Each call pays the days not yet paid, up to the duration: 3 on day 3, 1 on day 4 and the
    // last 3 on day 20, which makes 7. Repeating day 3 or going back to day 2 pays nothing and
    // leaves 4 days. A call that pays nothing writes to the log.
    for (const auto& [day, paid, left] :
         {Case{0, 0, 7}, {3, 3, 4}, {3, 0, 4}, {2, 0, 4}, {4, 1, 3}, {20, 3, 0}, {21, 0, 0}}) {
        EXPECT_EQ(annuities.ConsumeGemsAnnuity("week", firstDay + TimeSpan::FromDays(day)), paid) << "day " << day;
        EXPECT_EQ(annuities.GetDaysLeft("week"), left) << "day " << day;
        EXPECT_EQ(log.Take().empty(), paid > 0) << "day " << day;
    }
    EXPECT_FALSE(annuities.HasGemsAnnuity("week"));
}

TEST_F(ShopRecordsTest, TheMerchantForgetsPurchasesOfOldGoods) {
    MerchantSaveData& merchant = Document().GetMerchantSaveData();
    merchant.IncrementCountForSlot(5);
    EXPECT_EQ(merchant.GetCountForSlot(5), 1);
    for (const int other : {-1, 0, 6}) EXPECT_EQ(merchant.GetCountForSlot(other), 0);
    merchant.SetGeneration(4);
    EXPECT_EQ(merchant.GetCountForSlot(5), 0);
}

}  // namespace
}  // namespace Qarn
