/*
 * Creates popups from templates by name and keeps a list of the opened ones, with the newest at
 * the back. Events from the global notifier keep the list up to date: a popup leaves it as soon as
 * it starts to close. Entries can be null references, so code that goes through the list checks
 * each before use.
 */
#include "ui/PopupManager.h"

#include <algorithm>
#include <ranges>
#include <string>

#include "engine/base/TypeName.h"
#include "engine/files/Assets.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "shell/GlobalNotifier.h"

namespace Qarn::UI {

ENGINE_COMPONENT(PopupManager);

void PopupManager::OnRegister() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupOpenStarted);
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupCloseStarted);
    evtSlot_.SubscribeOn(this, &PopupManager::HandlePopupCloseFinished);
}

void PopupManager::HandlePopupCloseStarted(const PopupCloseStartedEvent& event) {
    std::erase(openedPopups_, &event.Popup());
    GuardBehind(event.Popup().Object());
}

// Taking over the popup's sibling index puts the guard directly behind it. An inactive popup gets
// none.
void PopupManager::GuardBehind(const Engine::SceneObject& popup) {
    if (!popup.IsActive()) return;
    Engine::SceneObject& guard = Instantiate(Engine::Template::Require("ui/frames/Guard"), popup.Parent());
    guard.SetSiblingIndex(popup.SiblingIndex());
    StartRoutine(DestroyOnceInactive(&guard));
}

// Takes a Ref and tests it again after each frame, because the guard can be destroyed elsewhere
// during the wait.
Engine::Routine PopupManager::DestroyOnceInactive(Engine::Ref<Engine::SceneObject> guard) {
    while (guard && guard->IsActive()) co_await Engine::NextFrame();
    if (guard) Destroy(*guard);
}

static std::string TemplatePath(std::string_view name) {
    return PopupManager::POPUP_PREFABS_RESOURCES_PATH + std::string(name);
}

bool PopupManager::Exists(std::string_view name) {
    return Engine::Assets::FindFile(Engine::Template::Files.PathOf(TemplatePath(name))).has_value();
}

std::string PopupManager::TemplateNameOf(const std::type_info& popup) {
    const std::string name = Engine::TypeName(popup);
    // Cuts off the namespaces: "Qarn::UI::ShopPopup" becomes "ShopPopup". Without a colon, rfind
    // returns npos, which wraps to 0 when 1 is added, so the whole name stays.
    return name.substr(name.rfind(':') + 1);
}

Engine::SceneObject& PopupManager::CreateObject(std::string_view name) {
    Engine::SceneObject& object = Instantiate(Engine::Template::Require(TemplatePath(name)), &GetPopupsHolder());
    // Keeps a new popup hidden until it is opened.
    object.SetActive(false);
    return object;
}

int PopupManager::OpenedPopupsCount() const {
    // Leaves out null references, so the count can be lower than the size of the list.
    return static_cast<int>(std::ranges::count_if(openedPopups_, [](const auto& popup) { return bool(popup); }));
}

bool PopupManager::IsPopupVisible() const {
    return std::ranges::any_of(openedPopups_, [](const auto& popup) { return popup && popup->Object().IsActive(); });
}

void PopupManager::CloseAllPopupsInstantly() {
    while (!openedPopups_.empty()) {
        const Engine::Ref<CustomClosablePopup> top = openedPopups_.back();
        // Removed before it closes, so the loop gets nearer to its end whatever the close does to
        // the list. A popup that is opened meanwhile is closed too.
        openedPopups_.pop_back();
        if (top) top->CloseInstantly();
    }
}

void PopupManager::CloseVisiblePopupsInstantly() {
    // Goes through a copy, because a popup that starts to close is erased from openedPopups_,
    // which would invalidate the iterators. Hidden popups stay in the list.
    const auto popups = openedPopups_;
    for (const auto& popup : popups | std::views::reverse) {
        if (popup && popup->Object().IsActive()) popup->CloseInstantly();
    }
}

CustomClosablePopup& OpenPopup(std::string_view name) {
    CustomClosablePopup& popup = PopupManager::Instance()->CreatePopup(name);
    popup.Open();
    return popup;
}

void PopupManager::Fields(Engine::FieldReader& f) { f("persistentPopupsHolder", persistentPopupsHolder_); }

}  // namespace Qarn::UI
