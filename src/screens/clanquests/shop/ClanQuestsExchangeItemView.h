#pragma once

#include <functional>

#include "clans/ClanQuestsSetupData.h"
#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// Component of screens/ClanQuests/ExchangeItem: one of the clan shop's goods, or credits for real money.
class ClanQuestsExchangeItemView final : public Engine::Component {
public:
    // `isThere` says whether the shop still has the item: the season can end while the player looks at it.
    void Init(const ClanQuestsSetupSeasonExchangeItem& item, std::function<bool()> isThere);
    void InitAsIap(const GameConfigs::LibShopItem& pack);
    // Shows what the next one costs, and how many there are.
    void Redraw() const;

private:
    void RedrawIap() const;

    ClanQuestsSetupSeasonExchangeItem item_;
    const GameConfigs::LibShopItem* pack_ = nullptr;
};

}  // namespace Qarn
