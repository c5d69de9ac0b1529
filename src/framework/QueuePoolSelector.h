#pragma once

#include <deque>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Chance.h"
#include "engine/files/Log.h"

namespace Brimwick {

// A random selection without repetition: it gives each of its elements once, in random order, before it starts again.
template <class T>
class QueuePoolSelector {
public:
    void ClearPoolList() {
        pool_.clear();
        queue_.clear();
    }
    void SetPoolList(std::vector<T> elements) {
        pool_ = std::move(elements);
        queue_.clear();
    }
    // Adds an element, which can be drawn once a new queue is generated: now, or when the queue is empty.
    void AddElementToPoolList(T element, bool regenerateQueue) {
        pool_.push_back(std::move(element));
        if (regenerateQueue) GenerateQueue();
    }

    T GetRandomElementFromPool() {
        if (queue_.empty()) GenerateQueue();
        if (queue_.empty()) throw std::logic_error("an empty pool has no element to give");
        T element = std::move(queue_.front());
        queue_.pop_front();
        return element;
    }

    void GenerateQueue() {
        if (pool_.empty()) {
            Engine::Log::Error("The List Pool is empty. Fill it before generating a queue.");
            return;
        }
        queue_.clear();
        std::vector<T> remaining = pool_;
        while (!remaining.empty()) {
            const auto drawn = remaining.begin() + Engine::Chance::Range(0, static_cast<int>(remaining.size()));
            queue_.push_back(std::move(*drawn));
            remaining.erase(drawn);
        }
    }

    int GetNumberElementsInPool() const { return static_cast<int>(pool_.size()); }
    int GetNumberElementsLeftInQueue() const { return static_cast<int>(queue_.size()); }

private:
    std::vector<T> pool_;
    std::deque<T> queue_;
};

}  // namespace Brimwick
