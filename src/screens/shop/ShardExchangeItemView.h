#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// Component of screens/Shop/ShardPack: shards for real money. An assault has only some packs of each kind.
class ShardExchangeItemView final : public Engine::Component {
public:
    void Init(const GameConfigs::LibShopItem& item);
    // Shows how many packs are left, and their price. What the store doesn't have can't be bought.
    void Draw();

private:
    void Buy() const;

    const GameConfigs::LibShopItem* item_ = nullptr;
};

}  // namespace Qarn
