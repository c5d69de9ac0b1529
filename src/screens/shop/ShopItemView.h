#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// Component of screens/Shop/GemPack: gems at once, or some each day. The first pack of all brings most gems, and the
// first of each kind more than the next.
class ShopItemView final : public Engine::Component {
public:
    void Init(const GameConfigs::LibShopItem& item);

private:
    void DrawGems();
    void DrawGemsAnnuity();
    void DrawButton();
    void HandleButton();

    const GameConfigs::LibShopItem* shopItem_ = nullptr;
};

}  // namespace Qarn
