/*
 * Spreads numbered jobs over forked processes that write their results into one shared mapping.
 * The mapping starts with an atomic counter, from which each process draws its next job, and the
 * results follow it. The parent only waits, and can read the results once all children have ended.
 * The counter is never set back, so Fill does its work once for each object.
 */
#pragma once

#include <fmt/format.h>
#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <exception>
#include <new>
#include <span>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/files/Log.h"
#include "support/PlayersBattle.h"

namespace Qarn {

inline void LogOnlyErrors() {
    Engine::Log::SetWriter([](Engine::LogLevel level, std::string_view line) {
        if (level != Engine::LogLevel::Info) fmt::print(stderr, "{}\n", line);
    });
}

// Results that several processes write, so they have no pointers. There can be only one app in a process, so each plays
// its own battles.
template <class Outcome>
class SharedOutcomes {
public:
    // MAP_SHARED lets the parent see what the children write after the fork. The size is needed
    // for the mapping, so size_ has to be declared before memory_.
    explicit SharedOutcomes(std::size_t count)
        : size_(sizeof(std::atomic<std::size_t>) + count * sizeof(Outcome)),
          memory_(mmap(nullptr, size_, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) {
        if (memory_ == MAP_FAILED) throw std::runtime_error("there is too little memory");
        next_ = new (memory_) std::atomic<std::size_t>(0);
        outcomes_ = {new (next_ + 1) Outcome[count], count};
    }
    // Runs no destructors of the results, so they must not own anything.
    ~SharedOutcomes() { munmap(memory_, size_); }
    SharedOutcomes(const SharedOutcomes&) = delete;

    // Calls `play` for each result, in as many processes as there are cores that it may use.
    void Fill(auto&& play) {
        cpu_set_t cores;
        CPU_ZERO(&cores);
        // If this fails, the set stays empty and a single process does all the work.
        sched_getaffinity(0, sizeof(cores), &cores);
        std::vector<pid_t> processes(static_cast<std::size_t>(std::max(CPU_COUNT(&cores), 1)));
        for (pid_t& process : processes) {
            process = fork();
            // _exit leaves out the exit handlers and buffered output that the child has inherited,
            // which belong to the parent.
            if (process == 0) _exit(Work(play));
        }
        bool failed = false;
        // Waits for the others even after one has failed, so that none is left behind.
        for (const pid_t process : processes) {
            int status = 0;
            failed |= waitpid(process, &status, 0) < 0 || status != 0;
        }
        if (failed) throw std::runtime_error("not all battles could be played");
    }
    std::span<const Outcome> Get() const { return outcomes_; }

private:
    int Work(auto&& play) {
        try {
            LogOnlyErrors();
            PlayersBattle battle;
            // Each process stops at its first number past the end: with 10 results and 4
            // processes, the counter ends at 14.
            for (std::size_t i; (i = (*next_)++) < outcomes_.size();) outcomes_[i] = play(battle, i);
            return 0;
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}\n", error.what());
            return 1;
        }
    }

    std::size_t size_;
    void* memory_;
    std::atomic<std::size_t>* next_;
    std::span<Outcome> outcomes_;
};

}  // namespace Qarn
