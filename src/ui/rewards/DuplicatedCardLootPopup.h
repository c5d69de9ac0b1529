#pragma once

#include <cstdint>
#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "engine/base/OrderedMap.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {

// Lets the player exchange duplicates of cards for materials. They keep the bonus that duplicates bring.
class DuplicatedCardLootPopup final : public RewardsPopup {
public:
    // Each duplicate is there once; equal ones are shown as one card with a number.
    void Init(const std::vector<FuseEvolveCardIdent>& duplicates);

protected:
    void HandleRewardsShown() override;
    void HandleClaimButton() override;

private:
    void Convert();

    Engine::OrderedMap<FuseEvolveCardIdent, std::int32_t> duplicates_;
    bool isConverted_ = false;
};

// Opens the popup for all duplicates that the player hasn't exchanged yet, or returns null if there are none.
// `onFinished` is called when it has closed.
DuplicatedCardLootPopup* OpenDuplicatedCardLootPopup(CustomClosablePopup::Callback onFinished = {});

}  // namespace Qarn
