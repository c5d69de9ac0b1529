#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Qarn {

class GameManager;
namespace GameConfigs {
struct LibTimedOffer;
}

// The packages that are only on sale around the game's birthday.
inline constexpr const char* AnniversaryOffers[] = {"qarn_anniv_2021_1", "qarn_anniv_2021_2", "qarn_anniv_2021_3",
                                                    "qarn_anniv_2021_4", "qarn_anniv_2021_5"};

// Offers that are on sale while the server says so, and that each player can buy only a few times.
class TimedOfferManager {
public:
    // The store's id of an offer, by which it is bought. The offer is null if there is none.
    using SoldOffer = std::pair<std::string, const GameConfigs::LibTimedOffer*>;

    explicit TimedOfferManager(GameManager& game) : game_(game) {}

    // Returns the offers that the player can buy now, each with the first of its products that the store has. There are
    // none below a certain avatar level.
    std::vector<SoldOffer> GetAvailableOffers() const;
    bool IsOfferPurchasable(std::string_view packageId) const;

    // Returns the offer that the home screen shows. It stays until it is over or bought out, even if the store no
    // longer has it.
    SoldOffer GetTimedOfferForDashboardBox();
    // Chooses another one by chance. Those that bring more VIP points are a little more likely.
    SoldOffer RerollRandomTimedOffer();

private:
    bool IsOnSale(const GameConfigs::LibTimedOffer& offer) const;

    GameManager& game_;
    SoldOffer shown_;
};

}  // namespace Qarn
