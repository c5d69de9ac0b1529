/*
 * Checks the named files that an App keeps for its player: their contents, their access rights and
 * the names they may have. The functions of PlayerFiles take no folder but work in the one given
 * to the App, so each test creates its App before calling them.
 */
#include "engine/files/PlayerFiles.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

// Tests files on disk, and in memory without a folder.
TEST(PlayerFiles, AreKeptByName) {
    const TemporaryFolder parent;
    for (const std::string& folder : {parent.Path() + "/player", std::string()}) {
        SCOPED_TRACE(folder);
        App app({.playerFolder = folder});
        // The length keeps the zero byte at the end.
        const std::string bytes("\x89PNG\r\n\0", 7);
        PlayerFiles::Write("minimap/forest/01.png", "first");
        PlayerFiles::Write("minimap/forest/01.png", bytes);
        PlayerFiles::Write("empty", "");
        EXPECT_EQ(PlayerFiles::Read("minimap/forest/01.png"), bytes);
        EXPECT_EQ(PlayerFiles::Read("empty"), "");
        // A missing file gives nullopt, which tells it apart from an empty one.
        EXPECT_EQ(PlayerFiles::Read("missing"), std::nullopt);

        // The target exists already and is replaced.
        PlayerFiles::Rename("minimap/forest/01.png", "empty");
        EXPECT_EQ(PlayerFiles::Read("empty"), bytes);
        EXPECT_FALSE(PlayerFiles::Exists("minimap/forest/01.png"));
        PlayerFiles::Delete("empty");
        // Deleting a missing file is no error.
        PlayerFiles::Delete("empty");
        EXPECT_FALSE(PlayerFiles::Exists("empty"));
    }
}

TEST(PlayerFiles, CanOnlyBeReadByTheirOwner) {
    const TemporaryFolder folder;
    // A file of an older version, and one left by a crash during a write.
    folder.Write("credentials", "old");
    folder.Write("credentials~", "half");
    folder.Write("settings.xml", "<settings/>");  // a copy that was put back
    App app({.playerFolder = folder.Path()});
    PlayerFiles::Write("credentials", "new");
    using std::filesystem::perms;
    // PlayerFiles never wrote settings.xml here, so its permissions must be narrowed even without
    // a write.
    for (const char* file : {"/credentials", "/settings.xml"}) {
        EXPECT_EQ(std::filesystem::status(folder.Path() + file).permissions(), perms::owner_read | perms::owner_write);
    }
}

TEST(PlayerFiles, StayInTheirFolder) {
    const TemporaryFolder parent;
    parent.Write("outside", "untouched");
    App app({.playerFolder = parent.Path() + "/player"});
    using namespace std::string_view_literals;
    // The second name climbs one level more than it descends, and the third is an absolute path.
    // The last contains a zero byte, so a C function would see only ".."; the sv literal is needed
    // to keep what follows.
    for (const std::string& name :
         {std::string("../outside"), std::string("a/../../outside"), parent.Path() + "/outside", std::string(".."),
          std::string(), std::string("..\0x"sv)}) {
        SCOPED_TRACE(name);
        EXPECT_THROW(PlayerFiles::Write(name, "changed"), std::invalid_argument);
        EXPECT_THROW(PlayerFiles::Read(name), std::invalid_argument);
        EXPECT_THROW(PlayerFiles::Delete(name), std::invalid_argument);
    }
    EXPECT_EQ(parent.Read("outside"), "untouched");
}

}  // namespace
}  // namespace Engine
