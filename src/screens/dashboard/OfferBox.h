#pragma once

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

    void OnCreate() override;

private:
    static std::optional<ShopOffer> Choose();
    void Draw();
    void DrawTimeLeft() const;
    DashboardWidget& Widget() const;

    std::optional<ShopOffer> offer_;
};

}  // namespace Qarn
