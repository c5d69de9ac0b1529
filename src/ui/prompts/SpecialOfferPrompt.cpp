#include "ui/prompts/SpecialOfferPrompt.h"

#include <cstddef>
#include <iterator>
#include <utility>

#include "engine/async/Promise.h"
#include "shop/offers/ShopOffer.h"
#include "ui/prompts/PromptManager.h"
#include "ui/purchases/SpecialOfferPopup.h"

namespace Qarn {

static Engine::Promise<> Show(std::vector<SpecialOfferSlot> slots) {
    std::erase_if(slots, [](SpecialOfferSlot slot) { return !ShopOffer::Of(slot); });  // it was bought or has ended
    if (slots.empty()) return Engine::Promise<>::Resolved();
    constexpr std::ptrdiff_t MostTogether = 2;  // The popup has room for these. The shop shows the others, too.
    if (std::ssize(slots) > MostTogether) slots.erase(slots.begin(), slots.end() - MostTogether);
    Engine::Promise<> closed;
    OpenSpecialOfferPopup(slots).SetCloseFinished([closed] { closed.Resolve(); });
    return closed;
}

void SpecialOfferPrompt::Add(SpecialOfferSlot slot) {
    if (const auto waiting = waiting_.lock()) return waiting->push_back(slot);
    auto slots = std::make_shared<Slots>(Slots{slot});
    waiting_ = slots;
    prompts_.EnqueuePrompt([slots = std::move(slots)]() mutable { return Show(*std::exchange(slots, nullptr)); });
}

}  // namespace Qarn
