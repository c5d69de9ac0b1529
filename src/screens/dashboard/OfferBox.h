#pragma once

#include <cstddef>
#include <optional>

#include "engine/scene/Component.h"
#include "shop/offers/ShopOffer.h"

namespace Qarn {

class DashboardWidget;

// Component of the home screen's box for an offer: the gift, or else the offer, that is most worth a look now. A tap
// leads to it in the shop.
class OfferBox final : public Engine::Component {
public:
    // Shows another offer if the current one is over, or bought. The next one comes when the box has gone.
    void Update(bool animate);
    // Chooses another offer.
    void ForceUpdate(bool animate);
    bool IsPresent() const;
    // Whether the time of the offer has run out, so that another one is due.
    bool IsOver() const;
    void DrawTimeLeft() const;

    // How many of an offer's rewards have a place in a row of this width, beside a sign for those that don't.
    static std::size_t CountShown(std::size_t rewards, float width);

    void OnCreate() override;

private:
    static constexpr float ItemSize = 130, Spacing = 12, MoreWidth = 70;
    static constexpr std::size_t MaxItems = 6;

    static std::optional<ShopOffer> Choose();
    bool IsCurrent() const;
    void Draw();
    void DrawPrice();
    void DrawRewards();
    DashboardWidget& Widget() const;

    std::optional<ShopOffer> offer_;
};

}  // namespace Qarn
