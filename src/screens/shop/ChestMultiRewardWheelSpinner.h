#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "cards/chests/ChestOpener.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

class MultiRewardItemSlot;

// Component of screens/Shop/ChestWheel. All that is in a chest rides past, among other things that could have been, and
// lands in a row, from which the player takes some. A tap lands all at once.
class ChestMultiRewardWheelSpinner final : public Engine::Component {
public:
    // Raised with the indices of the rewards that the player takes.
    Engine::Event<const ChestOpener::Choice&, const std::vector<std::size_t>&> OnClaimReward;
    // The player takes nothing yet. The chest keeps its rewards.
    Engine::Event<> Closed;

    void InitCardWheel(ChestId id);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void OnDisable() override { FinishAll(); }

private:
    // A reward that rides along the arc from its start time on.
    struct Rider {
        RewardItem reward;
        float start = 0;
        std::optional<std::size_t> index = {};  // among the chest's rewards; none for a decoy
        Engine::Ref<MultiRewardItemSlot> slot = {};
        bool isDone = false;
    };
    void Schedule();
    // Creates the object of a reward that wasn't seen yet.
    MultiRewardItemSlot& SlotOf(Rider& rider) const;
    void Move(Rider& rider);
    void Land(Rider& rider, bool animate);
    void LandAll();
    void HandleRewardSelect(MultiRewardItemSlot& slot);
    void PickCheck();
    void HandleClaimButton();
    void FinishAll();
    std::vector<std::size_t> Picked() const;

    ChestOpener::Choice choice_;
    std::vector<Rider> riders_;                            // by start time
    std::vector<Engine::Ref<MultiRewardItemSlot>> slots_;  // of the chest's rewards; null until they have landed
    float time_ = 0;
};

}  // namespace Qarn
