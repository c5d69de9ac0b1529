/*
 * Builds a list of switches when the popup opens, one for each category in a table of text keys.
 * The notification manager holds the choices: a row takes its first state from there and writes
 * each change back, so closing the popup has nothing left to save.
 */
#include "ui/notifications/LocalNotificationSettingsPopup.h"

#include <string>

#include "engine/base/EnumRows.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Toggle.h"
#include "notifications/LocalNotificationManager.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Category = LocalNotificationCategoryId;

ENGINE_COMPONENT(LocalNotificationSettingsPopup);

namespace {

struct Text {
    Category category;
    const char* key;
};
// The rows appear in this order.
constexpr Text Texts[] = {
    {Category::EnergyFull, "APP_UI_LOCAL_NOTIFICATION_ENERGY_FULL"},
    {Category::Chest, "APP_UI_LOCAL_NOTIFICATION_CHEST"},
    {Category::Quests, "APP_UI_LOCAL_NOTIFICATION_QUESTS"},
    {Category::Raids, "APP_UI_LOCAL_NOTIFICATION_RAIDS"},
    {Category::ComeBack, "APP_UI_LOCAL_NOTIFICATION_COME_BACK"},
    {Category::Mission, "APP_UI_LOCAL_NOTIFICATION_MISSION"},
    {Category::ClanResourceRequest, "APP_UI_LOCAL_NOTIFICATION_CLAN_RESOURCE_REQUEST"},
    {Category::AttendanceRewards, "APP_UI_LOCAL_NOTIFICATION_ATTENDANCE_REWARDS"},
};
// Stops the build when a category has no row, which would otherwise just be absent from the popup.
static_assert(Engine::Enum::HasRowForEach(Texts, &Text::category));

}  // namespace

void LocalNotificationSettingsPopup::Open() {
    CustomClosablePopup::Open();
    // The popup can only be opened while the GameManager and its notification manager exist.
    LocalNotificationManager& settings = *GameManager::Instance()->LocalNotificationManager();
    for (const auto& [category, key] : Texts) {
        Engine::SceneObject& item = Instantiate(settingItemPrefab_, &Part("Items"));
        item.SetName(std::string(Engine::Enum::Name(category)));
        item.GetInChildren<Engine::Label>()->SetKey({key});
        auto& toggle = *item.GetInChildren<Engine::Toggle>();
        // The manager is asked what is disabled and the switch shows what is enabled, hence the
        // negation. The state is set before the handler is added, so that filling in the list
        // doesn't save anything.
        toggle.SetOn(!settings.IsNotificationCategoryDisabled(category));
        // The manager is held by reference and must outlive the rows. The category is copied,
        // because the loop's variable is gone when the player taps.
        toggle.Changed.Add(
            this, [&settings, category](bool isOn) { settings.SaveNotificationCategorySetting(category, isOn); });
    }
}

void LocalNotificationSettingsPopup::Fields(Engine::FieldReader& f) { f("settingItemPrefab", settingItemPrefab_); }

LocalNotificationSettingsPopup& OpenLocalNotificationSettingsPopup() {
    return UI::OpenPopup<LocalNotificationSettingsPopup>();
}

}  // namespace Qarn
