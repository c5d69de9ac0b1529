#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <exception>
#include <thread>
#include <vector>

namespace Art {

// Calls a function for each index below `count`, on all cores. Throws the exception of the lowest index that failed, so
// that the message is the same each time.
template <class Function>
void ForEachInParallel(std::size_t count, const Function& function) {
    std::vector<std::exception_ptr> errors(count);
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < count;) {
            try {
                function(i);
            } catch (...) {
                errors[i] = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> threads(std::min<std::size_t>(count, std::thread::hardware_concurrency()));
        for (std::jthread& thread : threads) thread = std::jthread(work);
    }
    for (const std::exception_ptr& error : errors) {
        if (error) std::rethrow_exception(error);
    }
}

}  // namespace Art
