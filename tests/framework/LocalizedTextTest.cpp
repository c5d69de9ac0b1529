#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/TemporaryFolder.h"
#include "engine/templates/Template.h"
#include "framework/localization/BaseLocText.h"

namespace Brimwick {
namespace {

std::string language, told;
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
        std::string text = language + ":" + std::string(key);
        if (!arguments.empty()) text += "(" + arguments[0].ToText() + ")";
        told += text + " ";
        return text;
    }
};

struct Headline : BaseLocText {
    std::unique_ptr<ILocalizer> CreateLocalizer() override { return std::make_unique<Words>(); }
};
ENGINE_COMPONENT(Headline);

class LocalizedTextTest : public testing::Test {
protected:
    LocalizedTextTest() {
        language = "en";
        told.clear();
        content_.Write("templates/Headline.xml", R"(<template><Headline textKey="HELLO"/><Label/></template>)");
        title = &Instantiate(Engine::Template::Load("Headline")).Require<Headline>();
    }
    static std::string Told() { return std::exchange(told, {}); }

    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    Headline* title;
};

TEST_F(LocalizedTextTest, RedrawsOnceForEachChange) {
    EXPECT_EQ(Told(), "en:HELLO ");
    title->SetTextKey("BYE");
    title->SetTextKeyWithFormat("WAVE", {3});
    title->SetTextKeyWithFormat({.textKey = "LEVEL", .textArgs = {"x"}});
    title->FormatText({"y"});
    Speak("de");
    EXPECT_EQ(Told(), "en:BYE en:WAVE(3) en:LEVEL(x) en:LEVEL(y) de:LEVEL(y) ");
    EXPECT_EQ(title->TextComponent().Text(), "de:LEVEL(y)");
}

TEST_F(LocalizedTextTest, KeepsItsTextOnceUnsubscribed) {
    title->UnsubscribeLocalizer();
    Told();
    Speak("de");
    EXPECT_EQ(Told(), "");
    DestroyNow(title->Object());
    EXPECT_TRUE(localizers.empty());
}

}  // namespace
}  // namespace Brimwick
