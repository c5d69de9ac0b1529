#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Component of screens/Shop/Chest: a kind of chest in the shop. Its button opens a chest that the player has, sells
// one, or says what is still missing. Beside it unfolds a panel that sells several, also while the player has some.
class ChestMenuItem final : public Engine::Component {
public:
    void Init(const GameConfigs::LibChest& chest);
    // Shows what the player has at present.
    void Draw();

    void SetExpanded(bool isExpanded);
    bool IsExpanded() const { return isExpanded_; }
    // False while the panel folds or unfolds.
    bool AnimationDone() const { return !animationTween_.IsAlive(); }

    const GameConfigs::LibChest& ChestData() const { return *chest_; }

    Engine::Event<ChestMenuItem&> ItemClicked, ItemUnlockButtonClicked, ItemBuyFromCoverButtonClicked;

    void Fields(Engine::FieldReader& f) override;

private:
    void HandleButton();
    void FillStock();
    void DrawTimeLeft();

    const GameConfigs::LibChest* chest_ = nullptr;
    std::vector<std::int32_t> quantities_;
    bool isExpanded_ = false;
    Engine::Tween animationTween_;
};

}  // namespace Qarn
