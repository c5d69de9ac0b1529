/*
 * Checks how shards are bought, forged into cards and exchanged for other rewards while an assault
 * runs, after it has ended and when the next one begins. The fixture opens an assault with Open,
 * whose negative daysLeft puts its end into the past, and SetShards brings the player to an exact
 * number of shards. Offers and limits depend on the assault's generation, the day and what was
 * bought before, so the order of steps inside a test matters.
 */
#include "shop/ShardShop.h"

#include <gmock/gmock.h>

#include "cards/ShardUtils.h"
#include "config/LibAssaultsData.h"
#include "config/LibShopItemsData.h"
#include "shop/purchases/Rewardable.h"
#include "support/OpenAssault.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

using enum CardRarity;

constexpr FuseEvolveCardIdent StormRod{CardBaseId::TOWER_LIGHTNING, UNCOMMON};

// A player of level 40 in the assault number 3, which runs for another day.
class ShardShopTest : public PlayerTest {
protected:
    ShardShopTest() {
        Save().SetAvatarLevel(40);
        Open(3, 1);
        // A new generation needs this call again, so tests that open number 4 repeat it.
        ShardUtils::MarkShardShopSeen();
    }
    static void Open(int generation, int daysLeft) {
        OpenAssault({.daysBefore = 7, .left = Engine::TimeSpan::FromDays(daysLeft), .generation = generation});
    }
    static int Shards(CardRarity rarity) { return ShardUtils::GetShardCount(rarity); }
    static void SetShards(CardRarity rarity, int count) {
        // Adds the difference, which is negative when the player has more: going from 200 to 50
        // adds -150.
        Save().AddMaterial(ShardUtils::GetShardMaterialId(rarity), count - Shards(rarity));
    }
    static const GameConfigs::LibAssault& Assault() {
        // The pointer is dereferenced unchecked, so an assault must have been opened before.
        return *GameManager::Instance()->AssaultManager()->GetActiveShardShop();
    }
    static std::string Describe(const ShardShop::GemOffer& offer) {
        return fmt::format("{} for {}, {}/{}", offer.shards, offer.gems, offer.left, offer.total);
    }
};

TEST_F(ShardShopTest, EachRarityForgesItsOwnCard) {
    const auto& cards = *GameManager::Instance()->FuseEvolveCardLibrary();
    for (const CardRarity rarity : ShardUtils::Rarities) {
        const auto card = Assault().GetRewardCardForRarity(cards, rarity);
        ASSERT_TRUE(card) << Engine::Enum::Name(rarity);
        const FuseEvolveCardIdent ident = card->CardDescriptor().Ident();
        // This is enough for two cards with one shard to spare, so the third attempt must fail and
        // leave that shard alone.
        SetShards(rarity, 2 * ShardShop::ForgeCost() + 1);
        EXPECT_TRUE(ShardShop::Forge(ident));
        EXPECT_TRUE(ShardShop::Forge(ident));
        EXPECT_FALSE(ShardShop::Forge(ident));
        EXPECT_EQ(Shards(rarity), 1);
        // The first card is the original and only the second counts as a duplicate.
        EXPECT_EQ(Save().GetFuseEvolveCardSaveData().GetLumpByCardId(ident)->GetCard().Dups(), 1);
        EXPECT_EQ(ShardShop::GetForgedCount(rarity), 2);
    }
}

TEST_F(ShardShopTest, SellsSomePacksADayAndThenWhatIsMissing) {
    const auto buy = [] { ShardShop::GiveGemOffer(ShardShop::GetGemOffer(UNCOMMON)); };
    EXPECT_EQ(Describe(ShardShop::GetGemOffer(UNCOMMON)), "30 for 20, 3/3");
    buy();
    // A grade that is played once more has no new packs.
    Save().GetAssaultsProgress().BeginDay(Assault()).InsertGradeProgress(AssaultGradeId::Easy);
    buy();
    // The price climbs with each pack of the day, from 20 gems for the first to 80 for the third.
    EXPECT_EQ(Describe(ShardShop::GetGemOffer(UNCOMMON)), "30 for 80, 1/3");
    buy();
    EXPECT_EQ(Describe(ShardShop::GetGemOffer(UNCOMMON)), "30 for 0, 0/3");
    // Each rarity has its own count, so the three uncommon packs leave the rare ones untouched.
    EXPECT_EQ(Describe(ShardShop::GetGemOffer(RARE)), "30 for 50, 3/3");
    deviceTime_ += Engine::TimeSpan::FromHours(23);
    EXPECT_EQ(ShardShop::GetGemOffer(UNCOMMON).left, 3) << "on the next day";
    EXPECT_EQ(Shards(UNCOMMON), 90);

    // The assault is over now, so a single offer replaces the daily packs. It holds just what is
    // missing for one card: 200 - 90 = 110 shards.
    Open(3, -1);
    EXPECT_EQ(Describe(ShardShop::GetGemOffer(UNCOMMON)), "110 for 110, 1/1");
    buy();
    EXPECT_EQ(Shards(UNCOMMON), ShardShop::ForgeCost());
    // Taking the shards away makes the player need them again, which shows that the purchase
    // itself is remembered.
    SetShards(UNCOMMON, 0);
    EXPECT_EQ(ShardShop::GetGemOffer(UNCOMMON).left, 0) << "only once";
    EXPECT_EQ(ShardShop::GetGemOffer(RARE).left, 1);
    EXPECT_FALSE(ShardShop::HasBadge(UNCOMMON));
    EXPECT_TRUE(ShardShop::HasBadge(RARE)) << "the player can still buy all shards of a card";

    Open(4, 1);
    ShardUtils::MarkShardShopSeen();
    EXPECT_EQ(ShardShop::GetGemOffer(UNCOMMON).left, 3);
    Save().SetAvatarLevel(10);
    EXPECT_EQ(ShardShop::GetGemOffer(EPIC).total, 0) << "the player can't play for it yet";
}

TEST_F(ShardShopTest, ExchangesWhatIsTooLittleForACard) {
    struct Case {
        int daysLeft, shards;
        bool canConvert;
    };
    for (const auto& [daysLeft, shards, canConvert] : {
             // While the assault runs nothing can be exchanged. Afterwards it takes at least one
             // shard, but fewer than the 200 that a card costs.
             Case{1, 50, false}, Case{-1, 50, true}, Case{-1, 200, false},  // the player forges first
             Case{-1, 0, false}, Case{-3, 50, true},                        // also when the shop has closed
         }) {
        Open(3, daysLeft);
        SetShards(UNCOMMON, shards);
        EXPECT_EQ(ShardShop::CanConvert(UNCOMMON), canConvert) << daysLeft << ' ' << shards;
        // Gold is read before both calls, so a second payout would show in the difference.
        const int gold = Save().GetCurrency(CurrencyType::Gold);
        ShardShop::Convert(StormRod);
        EXPECT_TRUE(ShardShop::Convert(StormRod).empty()) << "a second finger";
        // Two uncommon shards bring one gold, so 50 bring 25.
        EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold) - gold, canConvert ? shards / 2 : 0);
        EXPECT_EQ(Shards(UNCOMMON), canConvert ? 0 : shards);
    }
    const GameConfigs::LibAssault& assault = Assault();
    deviceTime_ += Engine::TimeSpan::FromDays(3);  // the shop has closed
    for (const CardRarity rarity : ShardUtils::Rarities) {
        // Half of a single shard would round down to nothing, yet the exchange must still give
        // something.
        SetShards(rarity, 1);
        const auto card = assault.GetRewardCardForRarity(*GameManager::Instance()->FuseEvolveCardLibrary(), rarity);
        EXPECT_FALSE(ShardShop::Convert(card->CardDescriptor().Ident()).empty()) << "even a single one";
    }
}

// Else the exchange of the last shards would bring new ones.
TEST_F(ShardShopTest, DuplicatesBringNoShards) {
    for (const CardRarity rarity : ShardUtils::Rarities) {
        // With the full price in hand the player could forge the card, which is when a duplicate
        // can arise.
        SetShards(rarity, ShardShop::ForgeCost());
        const auto card = Assault().GetRewardCardForRarity(*GameManager::Instance()->FuseEvolveCardLibrary(), rarity);
        for (const RewardItem& reward : ShardShop::GetConversionRewards(card->CardDescriptor().Ident())) {
            EXPECT_NE(reward.id, RewardItem::Id(ShardUtils::GetShardMaterialId(rarity)));
        }
    }
}

TEST_F(ShardShopTest, CountsPacksWhenTheyArrive) {
    const auto& items = GameManager::Instance()->LibraryManager()->ShopItemsData().ShopItems();
    // The result of find is dereferenced at once, so the item must exist in the shop data.
    const auto& pack = *std::ranges::find(items, "shards_rare", &GameConfigs::LibShopItem::productIdentifier);
    EXPECT_EQ(ShardShop::GetPacksLeft(pack), 2);
    // Three packs are delivered although only two are on sale, so the count has to stop at 0
    // instead of becoming negative.
    for (const int left : {1, 0, 0}) {
        GameManager::Instance()->AssaultManager()->SetSchedules(Json::Object());  // the store answers before the server
        Rewardable::Of("shards_rare")->GiveToPlayer();
        // The assault must be open again before the packs can be counted for it.
        Open(3, 1);
        EXPECT_EQ(ShardShop::GetPacksLeft(pack), left);
    }
    // Each of the three packs brought 100 shards.
    EXPECT_EQ(Shards(RARE), 300) << "what was paid for twice isn't lost";
    Open(4, 1);
    EXPECT_EQ(ShardShop::GetPacksLeft(pack), 0) << "not before the player has used the others";
    // The new assault offers its packs once the old shards are gone and the shop has been marked
    // as seen.
    SetShards(RARE, 0);
    ShardUtils::MarkShardShopSeen();
    EXPECT_EQ(ShardShop::GetPacksLeft(pack), 2);
}

}  // namespace
}  // namespace Qarn
