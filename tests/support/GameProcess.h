#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <exception>

#include "engine/base/Random.h"

namespace Qarn {

// Plays in a process of its own. The function must not return: it is killed, or calls _exit.
pid_t StartGameProcess(const auto& play) {
    const pid_t game = fork();
    if (game != 0) return game;
    try {
        play();
    } catch (const std::exception& error) {
        (void)!write(STDERR_FILENO, error.what(), std::strlen(error.what()));
    }
    _exit(1);
}

// Kills the game at any moment after its progress has reached a number. Returns false if it had ended by itself.
inline bool KillGameProcess(pid_t game, const std::atomic<int>& progress, int wanted, Engine::Random& random) {
    for (int waited = 0; waited < 10'000 && progress < wanted; ++waited) usleep(1000);
    usleep(static_cast<unsigned>(random.Next(20'000)));
    kill(game, SIGKILL);
    int status = 0;
    waitpid(game, &status, 0);
    return WIFSIGNALED(status);
}

}  // namespace Qarn
