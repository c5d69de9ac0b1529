#include "ui/PopupManager.h"

#include <string>

#include "engine/base/TypeName.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "framework/Logging.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupEvents.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn::UI {

using Brimwick::Logging;

namespace {

using Brimwick::UI::QuorlPopups::BasePopup;
using Brimwick::UI::QuorlPopups::IPopup;

constexpr const char* POPUP_PREFABS_RESOURCES_PATH = "Prefabs/UI/PopupsSystem/Popups/";

// Returns null and logs an error if the popup doesn't derive from BasePopup.
BasePopup* PopupOf(const PopupEvent& event, std::string_view what) {
    IPopup& any = event.Popup();
    auto* popup = dynamic_cast<BasePopup*>(&any);
    Logging::AssertFormat(popup, "Not supported type of {0} popup {1}", what, Engine::TypeName(typeid(any)));
    return popup;
}

}  // namespace

ENGINE_COMPONENT(PopupManager);

void PopupManager::OnRegister() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupOpenStarted);
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupCloseStarted);
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupCloseFinished);
}

Engine::SceneObject& PopupManager::CreateObject(std::string_view name) {
    const std::string path = POPUP_PREFABS_RESOURCES_PATH + std::string(name);
    Engine::SceneObject& popup = Engine::Instantiate(Engine::Template::Require(path), &GetPopupsHolder());
    popup.SetActive(false);
    return popup;
}

void PopupManager::HandlePopupOpenStarted(const PopupOpenStartedEvent& event) {
    if (BasePopup* popup = PopupOf(event, "open started")) openedPopups_.push_back(popup);
}

void PopupManager::HandlePopupCloseStarted(const PopupCloseStartedEvent& event) {
    const BasePopup* popup = PopupOf(event, "close started");
    if (openedPopups_.empty()) {
        Logging::LogError("Popup close started with empty opened popups stack.");
    } else if (openedPopups_.back().Get() == popup) {
        openedPopups_.pop_back();
    } else {
        Logging::LogError("Incorrect order of opened popups stack operation.");
    }
}

void PopupManager::HandlePopupCloseFinished(const PopupCloseFinishedEvent& event) {
    if (BasePopup* popup = PopupOf(event, "close finished")) Engine::Destroy(popup->Object());
}

void PopupManager::CloseAllPopupsInstantly() {
    while (!openedPopups_.empty()) {
        BasePopup* top = openedPopups_.back().Get();
        auto* closable = dynamic_cast<CustomClosablePopup*>(top);
        Logging::AssertFormat(closable || !top, "Cannot close instantly popup of type {0}",
                              top ? Engine::TypeName(typeid(*top)) : "");
        const std::size_t count = openedPopups_.size();
        if (closable) closable->CloseInstantly();
        if (openedPopups_.size() != count) continue;
        Logging::LogError("Execute close all popups instantly fallback.");
        openedPopups_.pop_back();
    }
}

void PopupManager::Fields(Engine::FieldReader& f) { f("persistentPopupsHolder", persistentPopupsHolder_); }

}  // namespace Qarn::UI
