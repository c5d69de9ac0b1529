/*
 * A child process locks a database through a symbolic link, and the parent is refused the lock
 * until it has killed the child. The shared flag tells the parent when to try.
 */
#include "server/DatabaseLock.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <stdexcept>

#include "support/GameProcess.h"

namespace Qarn {
namespace {

TEST(DatabaseLock, KeepsOtherServersOutUntilItsOwnIsKilled) {
    const Engine::TemporaryFolder folder;
    const std::string database = folder.Path() + "/hosted.db", link = folder.Path() + "/link.db";
    std::filesystem::create_symlink("hosted.db", link);  // before the server has created the file
    const SharedMemory<std::atomic<int>> locked;
    const pid_t server = StartGameProcess([&] {
        LockForServer(link);
        *locked = 1;
        pause();
    });
    while (*locked == 0 && waitpid(server, nullptr, WNOHANG) == 0) usleep(1000);
    EXPECT_THROW(LockForServer(database), std::runtime_error);
    kill(server, SIGKILL);
    // Reaping waits for the child's end, so whatever it held is released before the next attempt.
    waitpid(server, nullptr, 0);
    LockForServer(database);
    EXPECT_THROW(LockForServer(link), std::runtime_error);
}

}  // namespace
}  // namespace Qarn
