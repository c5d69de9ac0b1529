/*
 * Opens the settings and the popups behind them as a player does, and checks that a choice holds
 * at once, is stored and reaches the labels. Open starts at the top panel and OpenFrom goes on
 * from the settings, each with half a second after the tap. Stored values and a remote address are
 * also set directly, to see what the popups make of them. The last test goes through the screens
 * of the lobby twice and looks for words that a change of language has left behind.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <regex>
#include <set>

#include "config/remote/RemoteConfigManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/files/Settings.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/RemoteConfigStandIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Toggle.h"
#include "localization/LocalizationManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "screens/settings/ExternalLinks.h"
#include "screens/settings/LanguageButton.h"
#include "screens/settings/LanguageSelectPopup.h"
#include "screens/settings/PerformanceSettingsPopup.h"
#include "screens/settings/SettingsPopup.h"
#include "screens/settings/SocialMediaLinksPopup.h"
#include "screens/startup/StartupController.h"
#include "support/CapturedLog.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {
namespace {

using Engine::Label, Engine::SceneObject, Engine::Settings, Engine::Toggle;
using testing::IsEmpty;

class SettingsTest : public LobbyTest {
protected:
    explicit SettingsTest(Engine::AppOptions options = {}) : LobbyTest(std::move(options)) {}
    // The language belongs to a shared instance and not to this test, so it's set back for the
    // tests that follow.
    ~SettingsTest() override { LocalizationManager::Instance().SetLanguage(GameLanguage::English); }

    SettingsPopup& Open() {
        Tap(PanelsManager::Instance()->TopPanel().Object(), "Settings");
        Step(0.5f);
        return *Shown<SettingsPopup>();
    }
    template <class Popup>
    Popup& OpenFrom(const SettingsPopup& settings, std::string_view button) {
        Tap(settings.Object(), button);
        Step(0.5f);
        return *Shown<Popup>();
    }
};

TEST_F(SettingsTest, OffersToSignInAsSoonAsTheServerHasSaidThatThisWorksHere) {
    const DefaultApiServer& server = *GameManager::Instance()->ApiServer();
    GameManager::Instance()->ApiServer()->CheckChina();
    ASSERT_TRUE(server.IsInChina());
    // Open() would let half a second pass, in which the server could answer. The popup has to be
    // there before the answer, to show that it follows it.
    Tap(PanelsManager::Instance()->TopPanel().Object(), "Settings");
    const SceneObject& login = Shown<SettingsPopup>()->Part("Login");
    Engine::StepWhile(app, [&] { return server.IsInChina(); });
    Step(1.1f);
    EXPECT_TRUE(login.IsActiveSelf());
}

TEST_F(SettingsTest, EachChoiceHoldsAtOnceAndIsStored) {
    const SettingsPopup& settings = Open();
    const AudioManager& audio = *GameManager::Instance()->AudioManager();
    EXPECT_FALSE(settings.Part<Toggle>("Music/Switch").IsOn());
    for (const char* toggle : {"Music/Switch", "Sounds/Switch"}) settings.Part<Toggle>(toggle).Tap();
    EXPECT_TRUE(audio.GetIsMusicEnabled() && audio.GetIsSfxEnabled());

    const auto& performance = OpenFrom<PerformanceSettingsPopup>(settings, "Performance");
    EXPECT_TRUE(performance.Part<Toggle>("TexturesHigh").IsOn() && performance.Part<Toggle>("Fps60").IsOn());
    performance.Part<Toggle>("TexturesLow").Tap();
    performance.Part<Toggle>("Fps30").Tap();
    EXPECT_EQ(Engine::App::FrameRate(), 30);
    EXPECT_EQ(Settings::GetInt(StartupController::MAXIMUM_FPS_KEY), 30);
    EXPECT_EQ(Settings::GetInt(StartupController::TEXTURE_QUALITY_KEY), 1);

    auto& languages = OpenFrom<LanguageSelectPopup>(settings, "Language");
    // The second tap chooses the same language again, and must neither close the popup nor change
    // anything.
    Tap(languages.Object(), "German", 2);
    EXPECT_TRUE(languages.IsOpen());
    // The settings were open before the choice and weren't opened anew, so their labels must have
    // changed in place.
    EXPECT_EQ(settings.Part<Label>("Title").Text(), "Einstellungen");
    EXPECT_EQ(settings.Part("Language").Part<Label>("Text").Text(), "Deutsch");
    EXPECT_TRUE(languages.Part("German").Part("Chosen").IsActive());
    EXPECT_FALSE(languages.Part("English").Part("Chosen").IsActive());
}

// Other versions of the game may have stored other values.
TEST_F(SettingsTest, OldValuesOfPerformanceAreUnderstood) {
    // Stores raw values, opens the popup anew and says which switches are on, such as "neither
    // 30". Of the two rates only Fps30 is read, so " 60" just means that it's off.
    const auto shown = [&](int mipLimit, int rate) {
        Settings::SetInt(StartupController::TEXTURE_QUALITY_KEY, mipLimit);
        Settings::SetInt(StartupController::MAXIMUM_FPS_KEY, rate);
        auto& popup = OpenPerformanceSettingsPopup();
        const std::string quality = popup.Part<Toggle>("TexturesLow").IsOn()    ? "low"
                                    : popup.Part<Toggle>("TexturesHigh").IsOn() ? "high"
                                                                                : "neither";
        const std::string on = quality + (popup.Part<Toggle>("Fps30").IsOn() ? " 30" : " 60");
        popup.CloseInstantly();
        return on;
    };
    Engine::CapturedLog log(Engine::LogLevel::Error);
    // A limit of 2 fits neither switch and is no error, while 7 counts as high, and a rate of 45
    // is shown as 60 with an error in the log.
    EXPECT_EQ(shown(2, 30), "neither 30");
    EXPECT_THAT(log.Take(), IsEmpty());
    EXPECT_EQ(shown(7, 45), "high 60");
    EXPECT_EQ(Settings::GetInt(StartupController::MAXIMUM_FPS_KEY), 45) << "nobody has chosen";
    EXPECT_THAT(log.Take(), testing::HasSubstr("Unexpected Max FPS Setting: 45"));
}

TEST_F(SettingsTest, ButtonsThatLeadAwayDoSoOnce) {
    const SettingsPopup& settings = Open();
    EXPECT_FALSE(settings.Part("Community").IsActive()) << "there are no addresses";
    EXPECT_FALSE(settings.Part("Privacy").IsActive());
    EXPECT_FALSE(settings.Part("AdConsent").IsActive()) << "nobody has to be asked";
    settings.Part<Engine::Button>("Login").Tap();
    // Tapped without a step in between, when the first button is already leading away. If this one
    // worked too, its popup would be found open below.
    settings.Part<Engine::Button>("ChestsProbability").Tap();
    Step(1);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Login);
    EXPECT_FALSE(UI::PopupManager::Instance()->IsPopupVisible());
}

TEST_F(SettingsTest, ThePrivacyPolicyCanMoveWithoutAnUpdate) {
    struct Host final : IRemoteConfigHost {
        Engine::DateTime CurrentTime() const override { return {}; }
        Engine::DateTime LastConfigFetchTimeStamp() const override { return {}; }
        void OnRemoteConfigFetched() override {}
        void SendEvent(std::string_view) override {}
    } host;
    // A cast to a reference throws if another service is in place. The value has to be published
    // before the fetch, and fetched before the settings open.
    dynamic_cast<Engine::RemoteConfigStandIn&>(Engine::RemoteConfig::Instance())
        .Publish("GdprPrivacyPolicyUrl", "https://example.org/privacy");
    Await(app, RemoteConfigManager::Instance().GetRemoteConfigValues(host));
    EXPECT_TRUE(Open().Part("Privacy").IsActive());
    EXPECT_EQ(ExternalLinks::PrivacyPolicy().web, "https://example.org/privacy");
}

// Returns the words in Latin letters, without markup.
std::set<std::string> LatinWords(const std::string& text) {
    // Tags become spaces, so that the words around them don't grow together. A word has at least
    // two letters, which leaves out the x of "x3".
    static const std::regex tags("<[^>]*>"), word("[A-Za-z]{2,}");
    // Has to be a variable, because the iterators below point into it until the set is built.
    const std::string plain = std::regex_replace(text, tags, " ");
    return {std::sregex_token_iterator(plain.begin(), plain.end(), word), std::sregex_token_iterator()};
}

// A player has seen all screens, and then chooses a language without Latin letters.
TEST_F(SettingsTest, NoScreenKeepsAWordOfTheOldLanguage) {
    Save().GetAvatarSaveData().SetAvatarLevel(40);
    Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    for (const std::int32_t node : {1, 2, 3}) {
        Shown<WorldMapGameStateController>()
            ->GetBattleLocation()
            .WorldProgress()
            ->GetOrCreateMapNodeProgress(node)
            .SetStarsEarned(3);
    }
    std::set<std::string> allowed;  // names such as "VIP", which all languages write so
    const auto russian = JSONObjectUtils::LoadStringKeyDictionary<std::string>(
        ParseJson(Engine::Assets::RequireText("Localization/ru")));
    // A Latin word from any Russian text is allowed on each screen, not just where that text
    // belongs.
    for (const auto& [key, text] : russian) allowed.merge(LatinWords(text));
    allowed.merge(LatinWords(GameManager::Instance()->PlayerSaveManager()->GetUserId()));

    std::vector<GameStateId> screens;
    for (const GameStateId id : Engine::Enum::Values<GameStateId>()) {
        const bool isOfLobby = id != GameStateId::Bootstrap && id != GameStateId::Battle && id != GameStateId::Reload;
        if (isOfLobby && Manager().CanEnterState(id)) screens.push_back(id);
    }
    // Without this, a save that opens hardly any screens would pass with little seen.
    EXPECT_GT(screens.size(), 8u);
    const auto visitAll = [&](GameLanguage language, auto&& look) {
        for (const GameStateId id : screens) {
            // Set for each screen, because look may have changed it for the one before.
            LocalizationManager::Instance().SetLanguage(language);
            Manager().GoTo(id);
            Step(1);
            UI::PopupManager::Instance()->CloseAllPopupsInstantly();
            look(id);
        }
    };
    const auto expectRussian = [&](std::string_view place) {
        for (auto& scene : Engine::Scenes::All()) {
            for (auto& root : scene->Roots()) {
                for (const Label* label : root->GetAllInChildren<Label>()) {
                    for (const std::string& word : LatinWords(label->Text())) {
                        EXPECT_TRUE(allowed.contains(word))
                            << place << ": " << label->Object().Name() << " shows \"" << label->Text() << '"';
                    }
                }
            }
        }
    };
    // In the first round, a screen is entered in English and switched to Russian while it's shown,
    // so its labels have to change in place. Apart from the map, screens without the settings
    // button are left out, as the language can't be changed there.
    visitAll(GameLanguage::English, [&](GameStateId id) {
        const bool hasSettings = PanelsManager::Instance()->TopPanel().Part("Settings").IsActive();
        EXPECT_TRUE(hasSettings || id != GameStateId::Dashboard);
        if (!hasSettings && id != GameStateId::WorldMap) return;  // beginners have them on the map
        LocalizationManager::Instance().SetLanguage(GameLanguage::Russian);
        Step(0.1f);
        expectRussian(fmt::format("{} behind the settings", Engine::Enum::Name(id)));
    });
    // The second round enters the same screens in Russian. It has to come after the first, so that
    // whatever they have kept from their English visit is found.
    visitAll(GameLanguage::Russian, [&](GameStateId id) { expectRussian(Engine::Enum::Name(id)); });
}

}  // namespace
}  // namespace Qarn
