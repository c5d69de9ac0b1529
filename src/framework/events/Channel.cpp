#include "framework/events/Channel.h"

#include <algorithm>
#include <utility>

namespace Brimwick::Events {

// A trigger on its way through the subscriptions. It knows how many are left, and is told when one of them goes.
class Channel::Walk {
public:
    explicit Walk(Channel& channel)
        : channel_(channel),
          outer_(std::exchange(channel.innermostWalk_, this)),
          left_(channel.subscriptions_.size()) {}
    ~Walk() { channel_.innermostWalk_ = outer_; }

    std::shared_ptr<Subscription> Next() { return left_ > 0 ? channel_.subscriptions_[--left_] : nullptr; }

    void Removed(std::size_t index) {
        if (index < left_) --left_;
        if (outer_) outer_->Removed(index);
    }

private:
    Channel& channel_;
    Walk* outer_;
    std::size_t left_;
};

std::shared_ptr<Subscription> Channel::Subscribe(Listener listener) {
    return subscriptions_.emplace_back(std::make_shared<Subscription>(*this, id_, std::move(listener)));
}

void Channel::UnSubscribe(const Listener& listener) {
    const auto latest = std::find_if(subscriptions_.rbegin(), subscriptions_.rend(),
                                     [&](auto& subscription) { return subscription->Action() == listener; });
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
    if (innermostWalk_) innermostWalk_->Removed(index);
    subscriptions_.erase(subscriptions_.begin() + index);
}

void Channel::Trigger(const Event& event) {
    Walk walk(*this);
    while (const auto subscription = walk.Next()) {
        if (!subscription->Invoke(event)) Remove(*subscription);
    }
}

}  // namespace Brimwick::Events
