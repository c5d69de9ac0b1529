/*
 * Checks whether the saving that each offer prints agrees with what its goods are worth. GemPrices
 * loads the store's prices once and converts money to gems by means of the gem packs, so that
 * price and worth have the same unit. CheckOffers then sends starter kits, timed offers, special
 * offers and one sample card offer for each of three rarities through Check, which prints a line
 * for each.
 */
#include "balance/Offers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/rewards/RewardWorth.h"
#include "config/LibMaterialData.h"
#include "config/LibOffersData.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/services/StoreStandIn.h"
#include "shell/GameManager.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

// In percentage points: a real saving of 46% may be printed as 50%, but one of 44% may not.
constexpr double Tolerance = 5;  // in percent

const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }

// Turns prices of the store into gems: as many as packs for the same money have.
class GemPrices {
public:
    // Collects the ids of everything sold before loading, because MoneyOf finds only products that
    // were loaded here.
    explicit GemPrices(TestBattle& battle) {
        std::vector<std::string> ids;
        for (const auto& [id, offer] : Configuration().TimedOffersData().GetAvailableOffers()) ids.push_back(id);
        for (const auto& kit : Configuration().StarterKitsData().GetAllStarterKits()) ids.push_back(kit.iapId);
        for (const auto& item : Configuration().SpecialOffersData().GetItems()) ids.push_back(item.paymentMethod.iapId);
        for (const auto& item : Configuration().ShopItemsData().ShopItems()) ids.push_back(item.productIdentifier);
        products_ = Engine::Await(battle.app, Engine::StoreStandIn().LoadProducts(ids));
        for (const auto& item : Configuration().ShopItemsData().ShopItems()) {
            if (item.content.type != AwardedContentType::ShopGemsItem) continue;
            packs_.emplace_back(MoneyOf(item.productIdentifier), item.content.baseQuantity);
        }
        // Of looks for neighbours in price, so the packs have to be in the order of money.
        std::ranges::sort(packs_);
    }

    double Of(const PaymentMethod& payment) const {
        return payment.type == PaymentMethodType::Gems ? payment.gemsCost : Of(payment.iapId);
    }
    // Draws a line between the two packs around the price. With 500 gems for 5 and 1200 for 10, a
    // price of 7 is 500 + 2 * 700 / 5 = 780 gems. Prices beyond the cheapest or dearest pack
    // extend the line of the nearest two. It takes at least two packs, with different prices.
    double Of(std::string_view productId) const {
        const double money = MoneyOf(productId);
        std::size_t i = 1;
        while (i + 1 < packs_.size() && packs_[i].first < money) ++i;
        const auto& [cheaper, fewer] = packs_[i - 1];
        const auto& [dearer, more] = packs_[i];
        return fewer + (money - cheaper) * (more - fewer) / (dearer - cheaper);
    }

private:
    // The id has to be one that the constructor loaded. stod reads the number at the start of the
    // price and ignores what follows, but throws if there is none.
    double MoneyOf(std::string_view id) const {
        return std::stod(std::ranges::find(products_, id, &Engine::Store::Product::id)->price);
    }

    std::vector<Engine::Store::Product> products_;
    std::vector<std::pair<double, double>> packs_;  // money and gems
};

bool Check(const std::string& name, const RewardItemList& rewards, double price, std::int32_t printed) {
    // Goods worth 1000 gems for 600 save 40%. A price above the worth gives a negative saving.
    const double worth = WorthInGems(rewards), saving = 100 - 100 * price / worth;
    const bool isTrue = std::abs(saving - printed) <= Tolerance;
    fmt::print("{:24}{:7.0f}{:7.0f}{:7.0f}%{:7}%{}\n", name, worth, price, saving, printed, isTrue ? "" : "  wrong");
    return isTrue;
}

}  // namespace

bool CheckOffers() {
    TestBattle battle;
    const GemPrices prices(battle);
    fmt::print("{:24}{:>7}{:>7}{:>8}{:>8}\n", "in gems", "worth", "price", "saves", "says");
    bool areTrue = true;
    for (const auto& kit : Configuration().StarterKitsData().GetAllStarterKits()) {
        // With &= each offer is still checked and printed after a wrong one, where && would skip
        // the rest.
        areTrue &= Check(kit.iapId, kit.rewards, prices.Of(kit.iapId), kit.savingPercent);
    }
    for (const auto& [id, offer] : Configuration().TimedOffersData().GetAvailableOffers()) {
        areTrue &= Check(id, offer->rewards, prices.Of(id), offer->saveValue);
    }
    for (const auto& item : Configuration().SpecialOffersData().GetItems()) {
        RewardItemList goods = item.goods.ToRewards();
        if (item.goods.cardPool) {  // the player gets one of these
            // The first card of the pool stands for whichever one the player gets.
            const auto& [card, count] = *item.goods.cardPool->GetValues().begin();
            goods.push_back({RewardItemType::CARD, count, card});
        }
        areTrue &= Check(item.id, goods, prices.Of(item.paymentMethod), item.savingPercent);
    }
    const auto& materials = Configuration().MaterialData().MaterialDescriptorData();
    // These offers are made from a card and not listed in the configuration, so the first tower
    // that yields one serves as the sample for its rarity.
    for (const CardRarity rarity : {CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC}) {
        for (const CardBaseId id : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseIds(CardGroup::TOWER)) {
            const auto* card = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({id, rarity});
            // Without a card of this rarity there is no offer either, and the loop tries the next
            // tower.
            const auto offer =
                card ? GameConfigs::LibSpecialOfferItem::CreateCardSpecialOfferItem(*card, materials) : std::nullopt;
            if (!offer) continue;
            areTrue &= Check(fmt::format("rank 2, {}", Engine::Enum::Name(rarity)), offer->goods.ToRewards(),
                             prices.Of(offer->paymentMethod), offer->savingPercent);
            break;
        }
    }
    return areTrue;
}

}  // namespace Qarn
