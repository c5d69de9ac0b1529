#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Component of screens/Shop/Chest: a kind of chest in the shop. Its button opens a chest that the player has, sells
// one, or says what is still missing.
class ChestMenuItem final : public Engine::Component {
public:
    void Init(const GameConfigs::LibChest& chest);
    // Shows what the player has at present.
    void Draw();

    const GameConfigs::LibChest& ChestData() const { return *chest_; }

    Engine::Event<ChestMenuItem&> ItemClicked, ItemUnlockButtonClicked, ItemBuyFromCoverButtonClicked;

private:
    void HandleButton();

    const GameConfigs::LibChest* chest_ = nullptr;
};

}  // namespace Qarn
