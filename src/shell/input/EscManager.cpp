/*
 * Keeps a stack of handlers and calls the newest one that is still callable, unless a block bit is
 * set.
 */
#include "shell/input/EscManager.h"

#include <algorithm>

namespace Qarn {

void EscManager::ProcessEsc() {
    if (blockIdsMask_ != 0) return;
    std::erase_if(processors_, [](const Processor& processor) { return !processor.CanCall(); });
    if (processors_.empty()) return;
    const Processor top = processors_.back();  // a copy, because it may be removed while it runs
    top();
}

void EscManager::PushProcessor(IEscProcessor& processor) {
    processors_.emplace_back(&processor, &IEscProcessor::HandleEscKey);
}

// Searches from the end, so of a processor pushed twice the newer entry goes. base() points one
// past the element, hence the next().
void EscManager::PopProcessor(IEscProcessor& processor) {
    const auto top =
        std::find(processors_.rbegin(), processors_.rend(), Processor(&processor, &IEscProcessor::HandleEscKey));
    if (top != processors_.rend()) processors_.erase(std::next(top).base());
}

void EscManager::Reset() {
    processors_.clear();
    blockIdsMask_ = 0;
}

}  // namespace Qarn
