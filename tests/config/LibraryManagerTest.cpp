/*
 * Loads the game's configuration through LibraryManager, once as it ships and then from changed
 * copies of the folder. The tests cover three outcomes: all files are read, a file holds a value
 * of the wrong type, or a file is missing. A wrong value puts the file's name on the list of
 * failed files and lets the load go on, while a missing file makes the awaited load throw.
 */
#include "config/LibBackgroundTextureData.h"
#include "config/LibConstantsData.h"
#include "config/LibraryManager.h"
#include "data/json/Json.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn::GameConfigs {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A copy of the game's configuration files, which tests can change.
class CopiedConfigs : public Engine::TemporaryFolder {
public:
    // The source path is relative, so the tests must run in the folder that holds content. Without
    // the recursive option, copy takes the files of the folder but not its subfolders.
    CopiedConfigs() { std::filesystem::copy("content/GameConfigs", Path() + "/GameConfigs"); }
};

TEST(LibraryManager, LoadsTheShippedFiles) {
    Engine::App app;
    LibraryManager library;
    // Taken before the load, so the load has to fill this object in place. If it put a new one
    // there, the reference would dangle or show old values.
    const LibVideoAdData& ads = library.ConstantsData().LibVideoAdData();
    Await(app, library.Load());
    EXPECT_THAT(library.FailedFiles(), IsEmpty());
    EXPECT_GT(ads.EnergyVideoAdQuota(), 0);

    const Engine::CapturedLog log;  // reading past the end logs an error
    int count = 0;
    // The first index past the end returns a null pointer, which ends the loop.
    while (const auto* texture = library.BackgroundTextureData().GetBackgroundTextureData(count)) {
        EXPECT_TRUE(Engine::Assets::Find<Engine::Texture>(texture->Path())) << texture->Path();
        ++count;
    }
    EXPECT_GT(count, 0);
}

TEST(LibraryManager, NamesFilesWithErrorsAndLoadsTheOthers) {
    const CopiedConfigs content;
    content.Write("GameConfigs/GameConfigConstants.json",
                  R"({"VideoAdsData": {"EnergyVideoAdQuota": 3, "EnergyVideoAdRewardAmount": "many"}})");
    content.Write("GameConfigs/GameConfigBackgroundTextures.json",
                  R"({"BackgroundTextureData": [{"Path": "grass"}, {"Path": "sand", "Repeat": true}]})");
    Engine::App app({.contentFolder = content.Path()});
    Engine::CapturedLog log;
    LibraryManager library;
    Await(app, library.Load());

    EXPECT_THAT(library.FailedFiles(), ElementsAre("GameConfigConstants"));
    EXPECT_THAT(log.Take(), HasSubstr("Failed to read GameConfigs/GameConfigConstants: VideoAdsData: "
                                      "EnergyVideoAdRewardAmount: a text in place of a number"));
    // The quota stands before the faulty amount and keeps the value that was read, although its
    // file counts as failed.
    EXPECT_EQ(library.ConstantsData().LibVideoAdData().EnergyVideoAdQuota(), 3);

    const auto texture = [&](int index) { return library.BackgroundTextureData().GetBackgroundTextureData(index); };
    EXPECT_EQ(texture(1)->Path(), "sand");
    EXPECT_EQ(texture(-1), nullptr);
    EXPECT_EQ(texture(2), nullptr);
}

TEST(LibraryManager, RejectsIfAFileIsMissing) {
    const CopiedConfigs content;
    std::filesystem::remove(content.Path() + "/GameConfigs/GameConfigConstants.json");
    LibraryManager library;  // outlives the other loads
    Engine::App app({.contentFolder = content.Path()});
    EXPECT_THAT([&] { Await(app, library.Load()); },
                testing::ThrowsMessage<std::runtime_error>(
                    "Failed to load resources for path GameConfigs/GameConfigConstants"));

    // Loading a single file directly reports the same problem in the log instead of throwing.
    Engine::CapturedLog log;
    LibConstantsData constants;
    library.LoadConfigFromJson(constants, library.GetConfigFilePath(LibraryManager::CONSTANTS_DATA_FILE));
    EXPECT_EQ(log.Take(), "Failed to load resources for path GameConfigs/GameConfigConstants\n");
}

}  // namespace
}  // namespace Qarn::GameConfigs
