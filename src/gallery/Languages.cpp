/*
 * Fills a page with one button per language and shows sample texts in the chosen one. A tap on a
 * button passes its language to the shared LocalizationManager, whose update event leads back to
 * DrawTexts. The configuration is read first, as the texts are translated through that manager.
 */
#include "gallery/Languages.h"

#include "config/LibraryManager.h"
#include "data/json/Json.h"
#include "engine/templates/FieldReader.h"
#include "localization/LocalizationManager.h"

namespace Gallery {

using namespace Engine;
using namespace Qarn;

ENGINE_COMPONENT(Languages);

namespace {

constexpr Color HighlightColor{0.93f, 0.31f, 0.28f, 1};

void ReadConfiguration() {
    using GameConfigs::LibraryManager;
    const LibraryManager library;
    GameConfigs::LibLocalizationData data;
    library.LoadConfigFromJson(data, library.GetConfigFilePath(LibraryManager::LOCALIZATION_DATA_FILE));
    LocalizationManager::Instance().SetConfiguration(data);
}

}  // namespace

void Languages::OnCreate() {
    ReadConfiguration();
    for (GameLanguage language : Enum::Values<GameLanguage>()) {
        LanguageButton& button = Instantiate(button_, buttons_.Get());
        button.Object().SetName(std::string(Enum::Name(language)));
        button.SetLanguage(language);
        button.LanguageSelected.Add(this,
                                    [](GameLanguage chosen) { LocalizationManager::Instance().SetLanguage(chosen); });
    }
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, &Languages::DrawTexts);
    // The event reports later changes, so the first texts are drawn by a direct call.
    DrawTexts();
}

// Sets the texts with arguments. Labels with keys update automatically.
void Languages::DrawTexts() {
    const auto& manager = LocalizationManager::Instance();
    refills_->FormatText({manager.WrapColorOnRichText(12, HighlightColor)});
    // The arguments mix plain markup, a coloured number and a translated word, so this text has to
    // be built anew after each change of language.
    gift_->FormatText({"<b>Robin</b>", manager.WrapColorOnRichText(1250, HighlightColor),
                       manager.Translate("UI_MENUTOPBAR_GEMS_TITLE")});
    time_->SetComponentText(manager.Translate("UI_CONFIG_TIME_HOURS_MINUTES", {2, 30}));
}

void Languages::Fields(FieldReader& f) {
    f("button", button_)("buttons", buttons_)("refills", refills_)("gift", gift_)("time", time_);
}

}  // namespace Gallery
