#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/TemporaryFolder.h"
#include "engine/templates/Template.h"
#include "framework/localization/BaseLocText.h"

namespace Brimwick {
namespace {

std::string language;
std::vector<ILocalizer*> localizers;

void Speak(const std::string& newLanguage) {
    language = newLanguage;
    for (ILocalizer* localizer : localizers) localizer->OnLanguageChanged();
}

// "en:KEY(first argument)"
struct Words : ILocalizer {
    Words() { localizers.push_back(this); }
    ~Words() override { std::erase(localizers, this); }
    std::string GetLocalizedText(std::string_view key,
                                 std::span<const Engine::FormatArgument> arguments) const override {
        const std::string text = language + ":" + std::string(key);
        return arguments.empty() ? text : text + "(" + arguments[0].ToText() + ")";
    }
};

struct Blackboard : Engine::Component {
    std::string shown;
};
ENGINE_COMPONENT(Blackboard);

struct Headline : BaseLocText<Blackboard> {
    void SetComponentText(std::string text) override { TextComponent().shown += text + " "; }
    std::unique_ptr<ILocalizer> CreateLocalizer() override { return std::make_unique<Words>(); }
};
ENGINE_COMPONENT(Headline);

class LocalizedTextTest : public testing::Test {
protected:
    LocalizedTextTest() {
        language = "en";
        content_.Write("templates/Headline.xml", R"(<template><Headline textKey="HELLO"/><Blackboard/></template>)");
        title = &Instantiate(Engine::Template::Load("Headline")).Require<Headline>();
    }
    std::string Shown() { return std::exchange(title->TextComponent().shown, {}); }

    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    Headline* title;
};

TEST_F(LocalizedTextTest, RedrawsOnceForEachChange) {
    EXPECT_EQ(Shown(), "en:HELLO ");
    title->SetTextKey("BYE");
    title->SetTextKeyWithFormat("WAVE", {3});
    title->SetTextKeyWithFormat({.textKey = "LEVEL", .textArgs = {"x"}});
    title->FormatText({"y"});
    Speak("de");
    EXPECT_EQ(Shown(), "en:BYE en:WAVE(3) en:LEVEL(x) en:LEVEL(y) de:LEVEL(y) ");
}

TEST_F(LocalizedTextTest, KeepsItsTextOnceUnsubscribed) {
    title->UnsubscribeLocalizer();
    Shown();
    Speak("de");
    EXPECT_EQ(Shown(), "");
    DestroyNow(title->Object());
    EXPECT_TRUE(localizers.empty());
}

}  // namespace
}  // namespace Brimwick
