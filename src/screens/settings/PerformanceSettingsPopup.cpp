/*
 * Shows the stored texture quality and frame rate as two pairs of toggles, and applies a new
 * choice to the engine before storing it. Each setting goes the same way: read the stored value,
 * log it if it is unknown, switch on the matching toggle, then listen for changes. The info
 * buttons open text messages.
 */
#include "screens/settings/PerformanceSettingsPopup.h"

#include <string_view>

#include "engine/App.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Settings.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/Logging.h"
#include "screens/startup/StartupController.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::Settings, Engine::Toggle;

ENGINE_COMPONENT(PerformanceSettingsPopup);

namespace {

// The picture quality is the number of times that textures are halved. Older versions also stored 2, for which there is
// no choice any more.
constexpr int HIGH_QUALITY = 0, MEDIUM_QUALITY = 1, LOW_QUALITY = 2;
constexpr int FPS_60 = 60, FPS_30 = 30;

}  // namespace

void PerformanceSettingsPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    ShowTextureQuality();
    ShowFrameRate();
    const auto explain = [this](std::string_view button, const char* title, const char* text) {
        // The handler keeps bare pointers to the texts, which is enough for string literals but
        // not for strings built at run time.
        Part<Engine::Button>(button).Clicked.Add(
            this, [title, text] { UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, {text}}); });
    };
    explain("Textures/Heading/Info", "APP_UI_TEXTURE_QUALITY", "APP_UI_TEXTURE_QUALITY_MORE_INFO");
    explain("Fps/Heading/Info", "APP_UI_MAX_FPS", "APP_UI_FPS_MORE_INFO");
}

void PerformanceSettingsPopup::ShowTextureQuality() {
    const int quality = Settings::GetInt(StartupController::TEXTURE_QUALITY_KEY, HIGH_QUALITY);
    if (quality < HIGH_QUALITY || quality > LOW_QUALITY) {
        Brimwick::Logging::LogErrorFormat("Unrecongnized Texture Quality Setting: {0}", quality);
    }
    // A stored 2 switches on neither toggle here. Any other unknown number, such as 5, is logged
    // and then shown as high.
    if (quality != LOW_QUALITY) Part<Toggle>(quality == MEDIUM_QUALITY ? "TexturesLow" : "TexturesHigh").SetOn(true);
    const auto bind = [this](std::string_view toggle, int limit) {
        Part<Toggle>(toggle).Changed.Add(this, [limit](bool isOn) {
            // The toggle that goes off reports a change too; just the one that goes on may set the
            // limit.
            if (!isOn) return;
            Engine::Texture::SetMipLimit(limit);
            Settings::SetInt(StartupController::TEXTURE_QUALITY_KEY, limit);
        });
    };
    // Bound after SetOn above, so that showing the stored value doesn't store it again.
    bind("TexturesHigh", HIGH_QUALITY);
    bind("TexturesLow", MEDIUM_QUALITY);
}

void PerformanceSettingsPopup::ShowFrameRate() {
    // With nothing stored, the rate that the engine runs at is shown.
    const int rate = Settings::GetInt(StartupController::MAXIMUM_FPS_KEY, Engine::App::FrameRate());
    if (rate != FPS_30 && rate != FPS_60) {
        Brimwick::Logging::LogErrorFormat("Unexpected Max FPS Setting: {0}", rate);
    }
    // An unexpected rate such as 45 appears as 60, but what is stored stays until the player
    // switches a toggle.
    Part<Toggle>(rate == FPS_30 ? "Fps30" : "Fps60").SetOn(true);
    const auto bind = [this](std::string_view toggle, int frames) {
        Part<Toggle>(toggle).Changed.Add(this, [frames](bool isOn) {
            if (!isOn) return;
            Engine::App::SetFrameRate(frames);
            Settings::SetInt(StartupController::MAXIMUM_FPS_KEY, frames);
        });
    };
    bind("Fps60", FPS_60);
    bind("Fps30", FPS_30);
}

PerformanceSettingsPopup& OpenPerformanceSettingsPopup() { return UI::OpenPopup<PerformanceSettingsPopup>(); }

}  // namespace Qarn
