/*
 * Fills the settings popup each time Open runs: the sound switches, the language, the account and
 * the buttons. Switches act on the audio manager directly, while most buttons are bound from two
 * tables, one of functions to call and one of game states to change to. Once bound, buttons
 * without a use for this player are hidden, and the layout then depends on how many remain. The
 * account part needs a player save; the others don't.
 */
#include "screens/settings/SettingsPopup.h"

#include <algorithm>
#include <cstddef>
#include <string>

#include "audio/AudioManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/services/HelpDesk.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/LocalizationManager.h"
#include "network/DefaultApiServer.h"
#include "network/LoginManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/settings/ExternalLinks.h"
#include "screens/settings/LanguageButton.h"
#include "screens/settings/LanguageSelectPopup.h"
#include "screens/settings/PerformanceSettingsPopup.h"
#include "screens/settings/SocialMediaLinksPopup.h"
#include "shell/AppVersion.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/RedBadge.h"
#include "ui/notifications/LocalNotificationSettingsPopup.h"

namespace Qarn {

using Engine::Button, Engine::Label, Engine::Toggle;

ENGINE_COMPONENT(SettingsPopup);

namespace {

LocalizationManager& Texts() { return LocalizationManager::Instance(); }

// The chooser only reports a choice. Setting the game's language is done here, which lets the same
// popup serve other purposes.
void ChangeLanguage() {
    LanguageSelectPopup& popup = OpenLanguageSelectPopup(Texts().GetCurrentLanguage());
    popup.LanguageSelected.Add(&popup, [](GameLanguage language) { Texts().SetLanguage(language); });
}

// The names are those of parts in the popup's template, and must match them. Opening one of these
// doesn't close the settings.
constexpr struct {
    const char* button;
    void (*open)();
} Popups[] = {
    {"Language", &ChangeLanguage},
    {"Notifications", [] { OpenLocalNotificationSettingsPopup(); }},
    {"Performance", [] { OpenPerformanceSettingsPopup(); }},
    {"Faq", [] { Engine::HelpDesk::Instance().ShowFaq(); }},
    {"Community", [] { OpenSocialMediaLinksPopup(); }},
    {"Privacy", [] { ExternalLinks::PrivacyPolicy().Open(); }},
    {"AdConsent", [] { VideoAdManager::Instance().UpdateGdprConsent(); }},
};

// Unlike the entries above, these leave the settings: ShowButtons closes the popup and then
// changes the game state.
constexpr struct {
    const char* button;
    GameStateId screen;
} Screens[] = {
    {"Login", GameStateId::Login},
    {"Bestiary", GameStateId::Bestiary},
    {"ChestsProbability", GameStateId::ChestsProbability},
};

}  // namespace

void SettingsPopup::Open() {
    CustomClosablePopup::Open();
    ShowSounds();
    ShowLanguage();
    ShowAccount();
    ShowButtons();
    Part<Label>("Version").SetKey({"UI_SETTINGS_VERSION"}, {APP_VERSION});
}

void SettingsPopup::ShowSounds() {
    AudioManager& audio = Audio();
    auto& music = Part<Toggle>("Music/Switch");
    // Set before the handler is added, so that opening the settings doesn't start the music anew.
    music.SetOn(audio.GetIsMusicEnabled());
    music.Changed.Add(this, [&audio](bool isOn) {
        audio.ToggleMusic(isOn);
        // Follows ToggleMusic, so that the request to play meets the new state of the switch.
        audio.FadePlayMusic("map");
    });
    auto& sounds = Part<Toggle>("Sounds/Switch");
    sounds.SetOn(audio.GetIsSfxEnabled());
    sounds.Changed.Add(this, [&audio](bool isOn) { audio.ToggleSfx(isOn); });
}

void SettingsPopup::ShowLanguage() {
    const auto show = [this] { Part<LanguageButton>("Language").SetLanguage(Texts().GetCurrentLanguage()); };
    // The language can change while this popup stays open beneath the chooser, so the button is
    // drawn again on each update of the texts.
    Texts().OnLocalizationUpdated.Add(this, show);
    show();
}

void SettingsPopup::ShowAccount() {
    PlayerSaveData* save = GameManager::PlayerSave();
    // Without a save, the level, the login text and the badge stay as the template has them, and
    // the check each second isn't started.
    if (!save) return;  // where all popups are shown
    Part<Label>("Level").SetKey({"UI_AVATARVIEW_LEVEL"}, {save->GetAvatarSaveData().GetAvatarLevel()});
    const bool isSignedIn = GameManager::Instance()->LoginManager()->IsUserLoggedIn();
    Part("Login").Part<Label>("Text").SetKey({isSignedIn ? "UI_MENU_LOGIN" : "UI_SETTINGS_SAVE_GAME"});
    const auto showLogin = [this] { Part("Login").SetActive(!GameManager::Instance()->ApiServer()->IsInChina()); };
    showLogin();
    UI::EachSecond(*this, showLogin);  // on a slow network, the server's answer comes late
    Part("Login").Part<UI::RedBadge>("Badge").Draw(BadgeUtils::GetAccountBadgeCount());
}

void SettingsPopup::ShowButtons() {
    for (const auto& [button, open] : Popups) {
        // The function pointer is copied into the handler, which lives longer than the loop.
        Part<Button>(button).Clicked.Add(this, [open = open] { open(); });
    }
    for (const auto& [button, screen] : Screens) {
        Part<Button>(button).Clicked.Add(this, [this, screen = screen] {
            if (!IsOpen()) return;  // two fingers can tap two buttons
            Close();
            GameManager::Instance()->ChangeGameState(screen);
        });
    }
    // These four must be settled before the active buttons are counted below.
    Part("Community").SetActive(ExternalLinks::Require().HasCommunities());
    Part("Privacy").SetActive(ExternalLinks::PrivacyPolicy().Exists());
    Part("AdConsent").SetActive(VideoAdManager::Instance().ShowGdprButton());
    Part("ChestsProbability").SetActive(RemoteConfigManager::Instance().IdfaFlowRemoteConfig().ShouldShowOdds());
    constexpr std::ptrdiff_t Rows = 3;
    const auto& buttons = Part("More").Children();
    // With four or more active buttons the grid stays as the template sets it. With three or fewer
    // it gets a single column.
    if (std::ranges::count_if(buttons, [](const auto& button) { return button->IsActiveSelf(); }) > Rows) return;
    auto& grid = Part<Engine::Grid>("More");  // a few buttons are wider, one below the other
    grid.SetColumns(1);
    // The cell takes the full width of the panel and keeps its height.
    grid.SetCell({Part("More").GetRectTransform().Size().x, grid.Cell().y});
}

}  // namespace Qarn
