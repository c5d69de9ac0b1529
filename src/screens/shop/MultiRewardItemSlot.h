#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

struct RewardItem;

// Component of screens/Shop/WheelSlot: a reward on the wheel, which the player can take once it has landed.
class MultiRewardItemSlot final : public Engine::Component {
public:
    Engine::Event<MultiRewardItemSlot&> Clicked;

    void Init(const RewardItem& reward);
    // Marks a card that the player doesn't have.
    void ShowNew();
    bool Selected() const { return selected_; }
    void ToggleSelect();
    // Fades the slot while the player can't take it.
    void ChangeColor(bool canPick);
    // Whether the player can touch it: not while it moves.
    void SetInteractive(bool interactive);

    void OnCreate() override;

private:
    bool selected_ = false;
    Engine::Tween toggleTween_, colorTween_;
};

}  // namespace Qarn
