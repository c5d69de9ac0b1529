#pragma once

#include <sys/resource.h>

#include <csignal>

namespace Engine {

// Simulates a full disk as long as it exists: files can't grow beyond a few bytes.
class FullDisk {
public:
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &previousLimit_);
        const rlimit few{10, previousLimit_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &few);
    }
    FullDisk(const FullDisk&) = delete;
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &previousLimit_);
        std::signal(SIGXFSZ, previousHandler_);
    }

private:
    // Without this, the signal would end the program.
    void (*previousHandler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
    rlimit previousLimit_{};
};

}  // namespace Engine
