#include "engine/async/Promise.h"

#include "engine/base/Errors.h"

namespace Engine {

PromiseState::~PromiseState() {
    if (error_ && !noticed_) ReportError(error_);
}

void PromiseState::Settle(std::exception_ptr error) {
    error_ = std::move(error);
    settled_ = true;
    waiters_.WakeDue();
}

}  // namespace Engine
