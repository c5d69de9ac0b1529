#pragma once

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <exception>
#include <filesystem>
#include <new>
#include <string>

#include "engine/base/Random.h"
#include "support/TemporaryFolder.h"

namespace Qarn {

// Memory that a test shares with the games that it starts.
template <class T>
class SharedMemory {
public:
    SharedMemory() = default;
    SharedMemory(const SharedMemory&) = delete;
    ~SharedMemory() { munmap(&value_, sizeof(T)); }
    T& operator*() const { return value_; }
    T* operator->() const { return &value_; }

private:
    T& value_ = *new (mmap(nullptr, sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) T;
};

// Plays in a process of its own, until the function returns or the game is killed.
pid_t StartGameProcess(const auto& play) {
    const pid_t game = fork();
    if (game != 0) return game;
    try {
        play();
        _exit(0);
    } catch (const std::exception& error) {
        (void)!write(STDERR_FILENO, error.what(), std::strlen(error.what()));
    }
    _exit(1);
}

// The same, and waits for its end. Returns false if it has failed.
bool RunGameProcess(const auto& play) {
    int status = 0;
    waitpid(StartGameProcess(play), &status, 0);
    return status == 0;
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

// Plays several times, and kills each game after up to so many steps of its progress. Then it may play to its end.
// Returns how many games were killed, or -1 if the last one has failed.
int KillAndRunGameProcesses(const auto& play, const std::atomic<int>& progress, int count, int mostSteps) {
    Engine::Random random(static_cast<int>(getpid()));
    int killed = 0;
    while (killed < count &&
           KillGameProcess(StartGameProcess(play), progress, progress + 1 + random.Next(mostSteps), random)) {
        ++killed;
    }
    return RunGameProcess(play) ? killed : -1;
}

// A player whose game is killed again and again ends with the same result as another one whose game isn't. `earn` is
// given the folder of a new player, and `play` also the seconds of its game, which it counts, and whether it will be
// killed. It writes what the player has in the end to the file "result".
void ExpectSameAfterKills(const auto& earn, const auto& play, int count, int mostSeconds, int fewestKills) {
    const SharedMemory<std::atomic<int>> seconds;
    const Engine::TemporaryFolder folder;
    const std::string killed = folder.Path() + "/killed", other = folder.Path() + "/other";
    std::filesystem::create_directories(killed);
    ASSERT_TRUE(RunGameProcess([&] { earn(killed); }));
    std::filesystem::copy(killed, other, std::filesystem::copy_options::recursive);
    ASSERT_TRUE(RunGameProcess([&] { play(other, *seconds, false); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { play(killed, *seconds, true); }, *seconds, count, mostSeconds),
              fewestKills);
    EXPECT_NE(folder.Read("other/result"), "");
    EXPECT_EQ(folder.Read("killed/result"), folder.Read("other/result"));
}

}  // namespace Qarn
