/*
 * Checks how a reference becomes a loaded asset. A template with an AssetVariant lists candidates
 * with conditions, and the provider follows the first that fits its settings and the device; the
 * same name can lead to a template, a text or JSON, depending on the method called. The fixture
 * writes the content first and then starts an app on it.
 */
#include "shell/assets/AssetServer.h"

#include <gmock/gmock.h>

#include "engine/text/Label.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ThrowsMessage;

class AssetServerTest : public testing::Test {
protected:
    AssetServerTest() {
        // The order matters: "plain" has no condition, so "later" is never reached and needs no
        // file.
        content.Write("templates/News.xml", R"(
            <template><AssetVariant>
              <assets reference="german" language="de"/><assets reference="sharp" ppu="50"/>
              <assets reference="plain"/><assets reference="later"/>
            </AssetVariant></template>)");
        content.Write("templates/Foreign.xml",
                      "<template><AssetVariant><assets reference='plain' country='FR'/></AssetVariant></template>");
        content.Write("templates/plain.xml", "<template><Label/></template>");
        content.Write("plain.txt", R"({"news": 1})");
        content.Write("german.txt", "Neues");
    }

    template <class T>
    T Await(Engine::Promise<T> promise) {
        return Engine::Await(app, std::move(promise));
    }

    // Declared before the app, which needs the path when it is constructed.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    const EngineAssetServerAssetProvider provider;
};

TEST_F(AssetServerTest, TakesTheFirstVariantThatFitsTheDevice) {
    EXPECT_EQ(Await(provider.Load<Engine::Label>("News")).Path(), "plain");
    EXPECT_EQ(Await(provider.LoadJson("News"))["news"].AsInt(), 1);
    EXPECT_EQ(Await(EngineAssetServerAssetProvider({.language = "de"}).LoadString("News")), "Neues");
    // The base directory is put in front of the name as it is, without a slash: "pla" and "in"
    // give "plain".
    EXPECT_EQ(Await(EngineAssetServerAssetProvider({.baseDirectory = "pla"}).Load("in")).Path(), "plain");
}

TEST_F(AssetServerTest, RejectsWhatItCannotLoad) {
    // The only variant is meant for another country, so no candidate is left.
    EXPECT_THAT([&] { Await(provider.Load("Foreign")); },
                ThrowsMessage<std::runtime_error>("AssetServer: No valid choice for Foreign!"));
    EXPECT_THROW(Await(provider.Load("missing")), std::exception);
    EXPECT_THROW(Await(provider.Load<AssetVariant>("plain")), std::exception) << "it has no such component";
    EXPECT_THROW(Await(provider.LoadString("missing")), std::exception);
    // The name is tried as given, then with each image ending, and the message lists all attempts
    // in that order.
    EXPECT_THAT([&] { Await(provider.LoadSprite("ui/none")); },
                ThrowsMessage<std::runtime_error>("AssetServer: Could not load any of following resources!"
                                                  "ui/none\nui/none.png\nui/none.jpg\n"));
}

TEST_F(AssetServerTest, TellsWhenThereIsAProvider) {
    // Asked for before a provider exists, the promise stays open until SetAssetProvider; asked for
    // afterwards, it yields the same object.
    const auto early = AssetServer::WhenProvider();
    EXPECT_FALSE(early.IsSettled());
    const auto published = std::make_shared<const EngineAssetServerAssetProvider>();
    AssetServer::SetAssetProvider(published);
    EXPECT_EQ(Await(early), published);
    EXPECT_EQ(Await(AssetServer::WhenProvider()), published);
}

}  // namespace
}  // namespace Qarn
