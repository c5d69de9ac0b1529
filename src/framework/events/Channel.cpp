/*
 * Calls the listeners of one event id from the newest to the oldest. Trigger walks the vector
 * through an Iteration on its stack, and nested Trigger calls chain their iterations through
 * innermostIteration_. Subscriptions leave through RemoveAt, which corrects the positions of the
 * running iterations, so listeners can subscribe and cancel during a call.
 */
#include "framework/events/Channel.h"

#include <algorithm>
#include <utility>

namespace Brimwick::Events {

// The iteration of one Trigger call over the subscriptions. It stays valid when subscriptions are removed meanwhile.
class Channel::Iteration {
public:
    explicit Iteration(Channel& channel)
        : channel_(channel),
          outer_(std::exchange(channel.innermostIteration_, this)),
          remaining_(channel.subscriptions_.size()) {}
    ~Iteration() { channel_.innermostIteration_ = outer_; }

    // Counts down from the size at the start, so subscriptions appended meanwhile lie beyond
    // remaining_ and aren't visited. The returned copy keeps a subscription alive while its own
    // listener cancels it.
    std::shared_ptr<Subscription> Next() { return remaining_ > 0 ? channel_.subscriptions_[--remaining_] : nullptr; }

    // Only the removal of an entry still to come shifts the position. With remaining_ 2, removing
    // index 0 lowers it to 1, and the former index 1 comes next; removing index 2 or 3 changes
    // nothing.
    void OnRemoved(std::size_t index) {
        if (index < remaining_) --remaining_;
        if (outer_) outer_->OnRemoved(index);
    }

private:
    Channel& channel_;
    Iteration* outer_;
    std::size_t remaining_;
};

std::shared_ptr<Subscription> Channel::Subscribe(Listener listener) {
    return subscriptions_.emplace_back(std::make_shared<Subscription>(*this, id_, std::move(listener)));
}

void Channel::UnSubscribe(const Listener& listener) {
    const auto latest = std::find_if(subscriptions_.rbegin(), subscriptions_.rend(),
                                     [&](auto& subscription) { return subscription->Action() == listener; });
    // Turns the reverse iterator into an index: for the newest of three subscriptions, 3 - 0 - 1 =
    // 2.
    if (latest != subscriptions_.rend()) RemoveAt(subscriptions_.rend() - latest - 1);
}

void Channel::UnSubscribeAll() {
    while (!subscriptions_.empty()) RemoveAt(subscriptions_.size() - 1);
}

void Channel::Remove(const Subscription& subscription) {
    const auto index = std::find_if(subscriptions_.begin(), subscriptions_.end(),
                                    [&](auto& other) { return other.get() == &subscription; });
    if (index != subscriptions_.end()) RemoveAt(index - subscriptions_.begin());
}

void Channel::RemoveAt(std::size_t index) {
    if (innermostIteration_) innermostIteration_->OnRemoved(index);
    subscriptions_.erase(subscriptions_.begin() + index);
}

void Channel::Trigger(const Event& event) {
    Iteration iteration(*this);
    while (const auto subscription = iteration.Next()) {
        // Drops a subscription whose listener can no longer be called. It is searched by address,
        // because its index may have changed during the call, and nothing happens if it is already
        // gone.
        if (!subscription->Invoke(event)) Remove(*subscription);
    }
}

}  // namespace Brimwick::Events
