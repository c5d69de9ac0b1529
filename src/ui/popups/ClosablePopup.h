#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "ui/popups/BasePopup.h"

namespace Engine {
class Button;
}

namespace Brimwick::UI::QuorlPopups {

struct ClosablePopupConfig;

// A popup that closes when the player taps its close button or the background around it: the buttons `Close` and
// `Shade` of its template. Either may be missing.
class ClosablePopup : public BasePopup {
public:
    // Bit flags of the buttons that close the popup.
    ENGINE_NESTED_ENUM(CloseButton, std::int32_t, None = 0, Background = 1, Window = 2, All = -1)

    static bool HasFlag(CloseButton a, CloseButton b) {
        return (static_cast<std::int32_t>(a) & static_cast<std::int32_t>(b)) != 0;
    }

    void SetCloseButtons(const ClosablePopupConfig& config);
    void SetCloseButtonsActive(CloseButton buttons);
    void SetCloseButtonsInteractable(CloseButton buttons);
    // For popups that the player has to answer. The background still covers what is behind the popup.
    void DisableCloseButton();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    virtual void HandleBackgroundCloseButton() { Close(); }
    virtual void HandleWindowCloseButton() { Close(); }

private:
    Engine::Ref<Engine::Button> backgroundCloseButton_;
    Engine::Ref<Engine::Button> windowCloseButton_;
};

// Which close buttons of a popup are visible, and which react.
struct ClosablePopupConfig {
    ClosablePopup::CloseButton closeButtonsActive = ClosablePopup::CloseButton::All;
    ClosablePopup::CloseButton closeButtonsInteractable = ClosablePopup::CloseButton::All;
};

}  // namespace Brimwick::UI::QuorlPopups
