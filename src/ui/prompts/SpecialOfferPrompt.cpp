/*
 * Gathers offer slots into popups that take their turn in the prompt queue. Each queued prompt
 * owns its list of slots, and waiting_ only watches that list, so Add can still extend it until
 * the prompt runs. The slots are checked again at that moment, just before the popup opens.
 */
#include "ui/prompts/SpecialOfferPrompt.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/async/Promise.h"
#include "shop/offers/ShopOffer.h"
#include "ui/prompts/PromptManager.h"
#include "ui/purchases/SpecialOfferPopup.h"

namespace Qarn {

static Engine::Promise<> Show(std::vector<SpecialOfferSlot> slots) {
    std::erase_if(slots, [](SpecialOfferSlot slot) { return !ShopOffer::Of(slot); });  // it was bought or has ended
    if (slots.empty()) return Engine::Promise<>::Resolved();
    Engine::Promise<> closed;
    OpenSpecialOfferPopup(slots).SetCloseFinished([closed] { closed.Resolve(); });
    return closed;
}

void SpecialOfferPrompt::Add(SpecialOfferSlot slot) {
    constexpr std::size_t MostTogether = 2;  // for which the popup has room
    const bool isAlone = slot == SpecialOfferSlot::Churning;
    std::erase_if(waiting_, [](const auto& slots) { return slots.expired(); });
    const auto contains = [slot](const auto& slots) { return std::ranges::count(*slots.lock(), slot) > 0; };
    if (std::ranges::any_of(waiting_, contains)) return;  // it shows what the slot has by then
    const auto first = waiting_.empty() || isAlone ? nullptr : waiting_.front().lock();
    if (first && first->size() < MostTogether) return first->push_back(slot);
    auto slots = std::make_shared<Slots>(Slots{slot});
    if (!isAlone) waiting_.push_back(slots);
    // The exchange takes the list out of the prompt, so it expires in waiting_ after Show, and a
    // later offer gets a new prompt.
    prompts_.EnqueuePrompt([slots = std::move(slots)]() mutable { return Show(*std::exchange(slots, nullptr)); });
}

}  // namespace Qarn
