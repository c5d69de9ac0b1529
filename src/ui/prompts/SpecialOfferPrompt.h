#pragma once

#include <memory>
#include <vector>

#include "shop/SpecialOfferIds.h"

namespace Qarn {

class PromptManager;

// Shows new special offers in the lobby, in its turn. The first popup that waits takes a second offer, and each further
// one has its own popup. The one for players who may leave the game is always shown alone.
class SpecialOfferPrompt {
public:
    explicit SpecialOfferPrompt(PromptManager& prompts) : prompts_(prompts) {}

    void Add(SpecialOfferSlot slot);

private:
    using Slots = std::vector<SpecialOfferSlot>;

    PromptManager& prompts_;
    std::vector<std::weak_ptr<Slots>> waiting_;  // belong to the prompts, which end with a login
};

}  // namespace Qarn
