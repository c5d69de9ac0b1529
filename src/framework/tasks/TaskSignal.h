#pragma once

#include <algorithm>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/Event.h"

namespace Brimwick {

class BWTask;

// An event of a task. Any thread may add and remove handlers. They are called on the task's thread.
class TaskSignal {
public:
    using Handler = Engine::Delegate<void(BWTask&)>;

    void Add(Handler handler) {
        Change([&](List& list) { list.push_back(std::move(handler)); });
    }
    void Remove(const Handler& handler) {
        Change([&](List& list) {
            if (auto found = std::find(list.begin(), list.end(), handler); found != list.end()) list.erase(found);
        });
    }

    void operator()(BWTask& task) const {
        const auto handlers = Handlers();
        for (const Handler& handler : *handlers) handler(task);
    }

private:
    using List = std::vector<Handler>;

    std::shared_ptr<const List> Handlers() const {
        std::lock_guard guard(lock_);
        return handlers_;
    }
    // Replaces the list by a changed copy, because another thread may be iterating over the old one.
    template <class Edit>
    void Change(Edit edit) {
        std::lock_guard guard(lock_);
        auto list = std::make_shared<List>(*handlers_);
        edit(*list);
        handlers_ = std::move(list);
    }

    mutable std::mutex lock_;
    std::shared_ptr<const List> handlers_ = std::make_shared<const List>();
};

}  // namespace Brimwick
