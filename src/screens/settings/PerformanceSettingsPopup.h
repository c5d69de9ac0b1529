#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Lets players with weak devices choose smaller pictures and fewer frames. What they choose holds at once, and is
// stored for the next start.
class PerformanceSettingsPopup final : public CustomClosablePopup {
public:
    void OnCreate() override;

private:
    void ShowTextureQuality();
    void ShowFrameRate();
};

PerformanceSettingsPopup& OpenPerformanceSettingsPopup();

}  // namespace Qarn
