/*
 * Checks that a bare file name without a folder part can be written, with the process-wide current
 * folder switched to a temporary one and restored before that is destroyed.
 */
#include "engine/files/AtomicFile.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

TEST(AtomicFile, CanBeInTheCurrentFolder) {
    const TemporaryFolder folder;
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder.Path());
    EXPECT_NO_THROW(WriteFileAtomically("map.png", "a map"));
    std::filesystem::current_path(before);
    EXPECT_EQ(folder.Read("map.png"), "a map");
}

}  // namespace
}  // namespace Engine
