#pragma once

#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Lets the player choose what the game may tell them while it is closed. Each choice is stored at once.
class LocalNotificationSettingsPopup final : public CustomClosablePopup {
public:
    void Open() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template settingItemPrefab_;
};

LocalNotificationSettingsPopup& OpenLocalNotificationSettingsPopup();

}  // namespace Qarn
