/*
 * Turns the id of a store product into the goods that it brings, and puts these into the player's
 * save. The way in is Of: it finds the product in the configuration, settles the amounts and then
 * draws what is left to chance. GiveToPlayer takes the finished result and doesn't look anything
 * up in the shop data again. Both halves use the player's save, since Of reads bonuses and saved
 * offers from it, and GiveToPlayer adds goods and records there. What a product brings is
 * therefore fixed at the moment of Of.
 */
#include "shop/purchases/Rewardable.h"

#include "cards/ShardUtils.h"
#include "cards/rewards/RewardKind.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/FindBy.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shop/AnnuitiesManager.h"
#include "shop/ShardShop.h"

namespace Qarn {

namespace {

// The first pack of all brings most gems, and the first of each kind more than the next.
std::int32_t GemsOf(const AwardedContent& content, const std::string& productId) {
    // The order of the tests matters, as the major bonus wins even if the minor one is open too.
    // With quantities of 300 (major), 200 (minor) and 100 (base), a player with both gets 300, one
    // with only the minor bonus 200, and one with neither 100.
    const PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    if (tracker.MajorBonusEligible()) return content.majorQuantity;
    return tracker.MinorBonusEligible(productId) ? content.minorQuantity : content.baseQuantity;
}

std::optional<Rewardable> OfShopItem(const GameConfigs::LibShopItem& item) {
    const AwardedContent& content = item.content;
    Rewardable product{.productId = item.productIdentifier, .rewards = {}, .offer = {}};
    switch (content.type) {
        case AwardedContentType::ShopGemsItem:
            product.type = RewardableIAPType::SHOP_GEMS;
            product.rewards = {{RewardItemType::GEMS, GemsOf(content, item.productIdentifier), {}}};
            break;
        case AwardedContentType::ShopGemsAnnuity:
            product.type = RewardableIAPType::SHOP_GEMS_ANNUITY;
            product.rewards = {{RewardItemType::GEMS, content.gemsAmountOnPurchase, {}}};
            // The annuity stays a plain pointer that the product doesn't own. An unknown id
            // rejects the whole product, so that nobody gets the initial gems without the annuity,
            // and GiveToPlayer can rely on the pointer.
            product.annuity = Configuration().AnnuitiesData().GetGemsAnnuity(content.gemsAnnuityId);
            if (!product.annuity) return std::nullopt;
            break;
        case AwardedContentType::ShopCreditsItem:
            product.type = RewardableIAPType::SHOP_CREDITS;
            product.rewards = {{RewardItemType::CLAN_QUESTS_CREDITS, content.baseQuantity, {}}};
            break;
        case AwardedContentType::ShopShardsItem:
            product.type = RewardableIAPType::SHOP_SHARDS;
            product.rewards = {
                {RewardItemType::MATERIAL, content.baseQuantity, ShardUtils::GetShardMaterialId(content.rarity)}};
            break;
    }
    return product;
}

// An offer for players who may leave has a card that was drawn for this player. The save keeps it from the tap on "buy"
// until the purchase arrives.
std::optional<Rewardable> OfSpecialOffer(const GameConfigs::LibSpecialOfferItem& item, const std::string& productId) {
    SpecialOfferContent content = SpecialOfferContent::Item(item.id);
    // The configuration alone can't tell which card the player saw in such an offer. Without the
    // saved content nothing is returned, rather than goods that differ from those shown.
    if (item.slot == SpecialOfferSlot::Churning) {
        const SpecialOfferContent* bought = PlayerSave().GetSpecialOffersSaveData().FindContentForPurchase(productId);
        if (!bought) return std::nullopt;
        content = *bought;
    }
    const auto offer = content.GetItem();
    if (!offer) return std::nullopt;
    // The initializers run in the order in which they are written, so the goods are read before
    // the content is moved away.
    return Rewardable{.type = RewardableIAPType::SPECIAL_OFFER,
                      .productId = productId,
                      .rewards = offer->goods.ToRewards(),
                      .offer = std::move(content)};
}

// Searches shop items, special offers, starter kits and timed offers in this order, and the first
// match decides. A special offer that is found but can't be built ends the search too.
std::optional<Rewardable> Find(const std::string& productId) {
    const GameConfigs::LibraryManager& configuration = Configuration();
    using GameConfigs::LibShopItem;
    if (const auto* item = GameConfigs::FindBy(configuration.ShopItemsData().ShopItems(), productId,
                                               &LibShopItem::productIdentifier)) {
        return OfShopItem(*item);
    }
    if (const auto* item = configuration.SpecialOffersData().GetItemForIapId(productId)) {
        return OfSpecialOffer(*item, productId);
    }
    if (const auto* kit = configuration.StarterKitsData().GetStarterKitWithIAPId(productId)) {
        return Rewardable{
            .type = RewardableIAPType::STARTER_KIT, .productId = productId, .rewards = kit->rewards, .offer = {}};
    }
    // Timed offers take two steps, from the product to its package and from there to the offer. If
    // either is missing, the product counts as unknown.
    const std::string* package = configuration.TimedOffersData().FindPackageId(productId);
    const auto* offer = package ? configuration.TimedOffersData().GetOfferWithPackageId(*package) : nullptr;
    if (!offer) return std::nullopt;
    return Rewardable{
        .type = RewardableIAPType::TIMED_OFFER, .productId = productId, .rewards = offer->rewards, .offer = {}};
}

}  // namespace

std::optional<Rewardable> Rewardable::Of(std::string_view productId) {
    std::optional<Rewardable> product = Find(std::string(productId));
    if (!product) return std::nullopt;
    // Each reward is replaced by its drawn result, so that whoever shows the product and whoever
    // gives it see the same goods. One failed draw rejects the whole product, never a part of it.
    // Keep the result, because another call draws anew.
    for (RewardItem& reward : product->rewards) {
        const auto drawn = RewardsGiver::Draw(reward);
        if (!drawn) return std::nullopt;
        reward = *drawn;
    }
    return product;
}

void Rewardable::GiveToPlayer() const {
    PlayerSaveData& save = PlayerSave();
    // Also decides how the rewards are added: with a text they go in as currency under that name,
    // and with null each reward adds itself.
    const char* logContext = type == RewardableIAPType::SHOP_GEMS           ? "GemsFromShopIAP"
                             : type == RewardableIAPType::SHOP_GEMS_ANNUITY ? "InitialGemsFromDailyGemsIAP"
                             : type == RewardableIAPType::SHOP_CREDITS      ? "PurchaseCQSCreditsFromShop"
                                                                            : nullptr;
    for (const RewardItem& reward : rewards) {
        if (logContext) {
            // Needs a kind that has a currency. OfShopItem ensures this, as it gives these three
            // types only gems or clan quest credits.
            save.AddCurrency(RewardKind::Of(reward.type).currency.value(), reward.count, logContext);
        } else {
            reward.AddToPlayerSave();
        }
    }
    switch (type) {
        case RewardableIAPType::SHOP_SHARDS:
            // A pack of shards is counted for its shop, and then recorded like the packs of gems
            // and credits.
            ShardShop::CountPack(productId);
            [[fallthrough]];
        case RewardableIAPType::SHOP_GEMS:
        case RewardableIAPType::SHOP_CREDITS:
            return save.GetPlayerTracker().AddOneTimeOffer(productId);
        case RewardableIAPType::SHOP_GEMS_ANNUITY:
            // OfShopItem returns no product of this type without its annuity, so the pointer is
            // set here.
            return AnnuitiesManager::ActivateGemsAnnuity(*annuity);
        case RewardableIAPType::SPECIAL_OFFER:
            return save.GetSpecialOffersSaveData().RemoveBought(productId, offer);
        // Starter kits and timed offers leave no further record here.
        default:
            break;
    }
}

}  // namespace Qarn
