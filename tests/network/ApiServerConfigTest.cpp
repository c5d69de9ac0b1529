/*
 * Checks that the list of endpoints and the list of requests match in both directions, by editing
 * a copy of the real configuration and starting an app on it.
 */
#include "network/ApiServerConfig.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "data/json/Json.h"
#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(ApiServerConfig, NamesAKeyThatIsMissingOrUnused) {
    const Engine::TemporaryFolder content;
    std::filesystem::create_directory(content.Path() + "/server");
    std::filesystem::copy("content/server/ApiServerConfig.json", content.Path() + "/server");
    std::string file = content.Read("server/ApiServerConfig.json");
    // The replacement also changes the variable, so the text inserted later goes into the renamed
    // version.
    content.Write("server/ApiServerConfig.json", file.replace(file.find("ClansFind"), 9, "ClansFound"));
    // A new app for each call makes it read the file as it is now. An empty result means that
    // nothing was thrown.
    const auto error = [&] {
        const Engine::App app({.contentFolder = content.Path()});
        try {
            ApiServerConfig::Require();
            return std::string();
        } catch (const JsonError& thrown) {
            return std::string(thrown.what());
        }
    };
    EXPECT_EQ(error(), "server/ApiServerConfig: ClansFindEndpoint is missing");
    // Position 1 is just behind the opening brace. The missing key is there again, which leaves
    // the renamed one as the only error.
    content.Write("server/ApiServerConfig.json", file.insert(1, R"("ClansFindEndpoint": "/clans/find",)"));
    EXPECT_EQ(error(), "server/ApiServerConfig: ClansFoundEndpoint belongs to no request");
}

}  // namespace
}  // namespace Qarn
