#include "engine/base/Event.h"

#include <algorithm>
#include <iterator>

namespace Engine {

namespace {

bool CanCall(const DelegateBase& handler) { return handler.CanCall(); }

}  // namespace

DelegateBase::DelegateBase() = default;
DelegateBase::DelegateBase(const DelegateBase& other) = default;
DelegateBase::~DelegateBase() = default;

DelegateBase::DelegateBase(DelegateBase&& other) noexcept { Swap(other); }

DelegateBase& DelegateBase::operator=(DelegateBase other) noexcept {
    Swap(other);
    return *this;
}

void DelegateBase::Swap(DelegateBase& other) noexcept {
    std::swap(object_, other.object_);
    std::swap(method_, other.method_);
    std::swap(call_, other.call_);
    std::swap(handle_, other.handle_);
    std::swap(function_, other.function_);
}

void DelegateBase::SetFunction(FunctionHolder* holder, void* function) {
    function_.reset(holder);
    object_ = function;
}

EventBase::~EventBase() { Clear(); }  // first, because destructors of what the handlers hold may use this event

void EventBase::Clear() { handlers_.reset(); }

bool EventBase::HasHandlers() const { return handlers_ && std::any_of(handlers_->begin(), handlers_->end(), CanCall); }

void EventBase::AddHandler(DelegateBase handler) {
    const List expired = RemoveExpired();
    WritableList().push_back(std::move(handler));
}

void EventBase::RemoveHandler(const DelegateBase& handler) {
    if (!handlers_) return;
    List& list = WritableList();
    const auto last = std::find(list.rbegin(), list.rend(), handler);
    if (last == list.rend()) return;
    const DelegateBase removed = std::move(*last);  // freed last, because its destructor may change the list
    list.erase(std::next(last).base());
}

std::shared_ptr<const EventBase::List> EventBase::HandlersToCall() {
    const List expired = RemoveExpired();
    return handlers_;
}

// The list for changes: a copy while a call still iterates over the old one.
EventBase::List& EventBase::WritableList() {
    if (!handlers_) {
        handlers_ = std::make_shared<List>();
    } else if (handlers_.use_count() > 1) {
        handlers_ = std::make_shared<List>(*handlers_);
    }
    return *handlers_;
}

// Removes the handlers whose objects were destroyed. The caller frees them last, because their destructors may use the
// event.
EventBase::List EventBase::RemoveExpired() {
    if (!handlers_ || std::all_of(handlers_->begin(), handlers_->end(), CanCall)) return {};
    List& list = WritableList();
    const auto firstExpired = std::stable_partition(list.begin(), list.end(), CanCall);
    List expired(std::move_iterator(firstExpired), std::move_iterator(list.end()));
    list.erase(firstExpired, list.end());
    return expired;
}

}  // namespace Engine
