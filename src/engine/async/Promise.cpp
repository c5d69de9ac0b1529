/*
 * Settles the state that promises share. Error and flag are set before the waiters wake, since
 * these read both.
 */
#include "engine/async/Promise.h"

#include <stdexcept>

#include "engine/async/MainThread.h"
#include "engine/base/Errors.h"

namespace Engine {

PromiseState::~PromiseState() {
    // Runs when the last reference is gone, so nobody can take the error any more.
    if (error_ && !errorTaken_) ReportError(error_);
}

void PromiseState::RequirePending() const {
    if (settled_) throw std::logic_error("a promise was settled twice");
    if (isCoroutineResult_) throw std::logic_error("only its coroutine can settle this promise");
    // WaiterList is used here without a lock.
    if (!MainThread::IsCurrent()) throw std::logic_error("a promise settles on the main thread, where others await it");
}

void PromiseState::Settle(std::exception_ptr error) {
    error_ = std::move(error);
    settled_ = true;
    waiters_.WakeReady();
}

void PromiseState::SettleAfterCoroutine(std::exception_ptr error) {
    error_ = std::move(error);
    settled_ = true;
    waiters_.WakeAfterCoroutine();
}

}  // namespace Engine
