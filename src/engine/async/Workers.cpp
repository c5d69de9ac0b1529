#include "engine/async/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

namespace {

// Threads start with the first job, and wait for more until the app ends.
class Pool {
public:
    ~Pool() { Stop(); }

    void Start(Job job) {
        std::lock_guard guard(lock_);
        if (stopping_) return;
        jobs_.push_back(std::move(job));
        if (idle_ < jobs_.size() && threads_.size() < std::max(2u, std::thread::hardware_concurrency())) {
            threads_.emplace_back([this] { Work(); });
        }
        wake_.notify_one();
    }

    void Finish() {
        std::unique_lock guard(lock_);
        rest_.wait(guard, [this] { return IsResting(); });
    }

    void Stop() {
        std::deque<Job> dropped;
        {
            std::lock_guard guard(lock_);
            stopping_ = true;
            dropped.swap(jobs_);
        }
        wake_.notify_all();
        for (std::thread& thread : threads_) thread.join();
        threads_.clear();
        stopping_ = false;
    }

private:
    bool IsResting() const { return jobs_.empty() && idle_ == threads_.size(); }

    void Work() {
        std::unique_lock guard(lock_);
        while (true) {
            ++idle_;
            if (IsResting()) rest_.notify_all();
            wake_.wait(guard, [this] { return stopping_ || !jobs_.empty(); });
            --idle_;
            if (stopping_) return;
            Job job = std::move(jobs_.front());
            jobs_.pop_front();
            guard.unlock();
            job();
            guard.lock();
        }
    }

    std::mutex lock_;
    std::condition_variable wake_, rest_;
    std::deque<Job> jobs_;
    std::vector<std::thread> threads_;
    std::size_t idle_ = 0;
    bool stopping_ = false;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

}  // namespace

void Workers::Start(Job job) { ThePool().Start(std::move(job)); }
void Workers::Finish() { ThePool().Finish(); }
void Workers::Stop() { ThePool().Stop(); }

}  // namespace Engine
