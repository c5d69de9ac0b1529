#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// What players can set up, and the ways to their account and to help. What doesn't exist for them has no button.
class SettingsPopup final : public CustomClosablePopup {
public:
    void Open() override;

private:
    void ShowSounds();
    void ShowLanguage();
    void ShowAccount();
    void ShowButtons();
};

}  // namespace Qarn
