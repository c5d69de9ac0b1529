#pragma once

#include <memory>
#include <vector>

#include "shop/SpecialOfferIds.h"

namespace Qarn {

class PromptManager;

// Shows new special offers in the lobby, in its turn. Two that are made together are shown together, but the one for
// players who may leave the game is shown alone.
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
