#pragma once

#include <cstdint>
#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "cards/rewards/RewardItem.h"
#include "engine/base/OrderedMap.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {

// Lets the player exchange duplicates of cards. They burst into materials. First the popup shows which cards have
// become better through them, then the materials.
class DuplicatedCardLootPopup final : public RewardsPopup {
public:
    // Each duplicate is there once; equal ones are shown as one card with a number.
    void Init(const std::vector<FuseEvolveCardIdent>& duplicates);

protected:
    void HandleClaimButton() override;

private:
    enum class Step { Duplicates, BetterCards, Materials };

    void Convert();
    void ShowMaterials();

    Engine::OrderedMap<FuseEvolveCardIdent, std::int32_t> duplicates_;
    RewardItemList materials_;
    Step step_ = Step::Duplicates;
};

// Opens the popup for all duplicates that the player hasn't exchanged yet, or returns null if there are none.
// `onFinished` is called when it has closed.
DuplicatedCardLootPopup* OpenDuplicatedCardLootPopup(CustomClosablePopup::Callback onFinished = {});

}  // namespace Qarn
