#pragma once

#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/SceneSingleton.h"
#include "framework/events/Slot.h"
#include "ui/PopupEvents.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn::UI {

// Creates popups and keeps the list of open ones. New popups are in front of older ones. The function that opens a
// popup stands beside the popup's class.
class PopupManager final : public Brimwick::SceneSingleton<PopupManager> {
public:
    // Where the templates of popups are.
    static constexpr const char* POPUP_PREFABS_RESOURCES_PATH = "Prefabs/UI/PopupsSystem/Popups/";

    int OpenedPopupsCount() const;
    // Whether the player sees one. Others may wait on screens to which the player can return.
    bool IsPopupVisible() const;

    // The parent object of new popups. The current menu can replace the persistent one; it is used again when the menu
    // is destroyed.
    void SetPopupsHolder(Engine::SceneObject& popupsHolder) { popupsHolder_ = &popupsHolder; }
    void ResetPopupsHolder() { popupsHolder_ = nullptr; }
    Engine::SceneObject& GetPopupsHolder() const { return popupsHolder_ ? *popupsHolder_ : *persistentPopupsHolder_; }

    // Whether there is a template with this name. Buttons that open popups of higher layers ask this.
    static bool Exists(std::string_view name);

    // Creates a popup without opening it, so that it can be set up first. Its template is named after the class T,
    // unless another name is given.
    template <class T>
    T& CreatePopup(std::string_view name = {}) {
        return CreateObject(name.empty() ? TemplateNameOf(typeid(T)) : name).template Require<T>();
    }
    CustomClosablePopup& CreatePopup(std::string_view name) { return CreatePopup<CustomClosablePopup>(name); }

    // Closes all popups without animations, the topmost first.
    void CloseAllPopupsInstantly();
    // The same for those that the player sees. Others wait on their screens.
    void CloseVisiblePopupsInstantly();

    // Call this when a popup begins to close that isn't in the list. It is gone before the second touch of a double tap
    // on its button, which would hit what was behind it.
    void GuardBehind(const Engine::SceneObject& popup);

    void Fields(Engine::FieldReader& f) override;

private:
    static std::string TemplateNameOf(const std::type_info& popup);
    Engine::SceneObject& CreateObject(std::string_view name);

    void OnRegister() override;
    void OnUnregister() override { evtSlot_.Dispose(); }

    void HandlePopupOpenStarted(const PopupOpenStartedEvent& event) { openedPopups_.push_back(&event.Popup()); }
    void HandlePopupCloseStarted(const PopupCloseStartedEvent& event);
    static Engine::Routine DestroyOnceInactive(Engine::Ref<Engine::SceneObject> guard);
    void HandlePopupCloseFinished(const PopupCloseFinishedEvent& event) { Destroy(event.Popup().Object()); }

    Engine::Ref<Engine::SceneObject> persistentPopupsHolder_;
    Brimwick::Events::Slot evtSlot_;
    Engine::Ref<Engine::SceneObject> popupsHolder_;
    // The topmost last. References are null if the popup was destroyed with its screen.
    std::vector<Engine::Ref<CustomClosablePopup>> openedPopups_;
};

// Opens a popup, after its Init has got the arguments: OpenPopup<ChestPopup>(3).
template <class T, class... Arguments>
T& OpenPopup(Arguments&&... arguments) {
    T& popup = PopupManager::Instance()->CreatePopup<T>();
    if constexpr (sizeof...(Arguments) > 0 || requires { popup.Init(); }) {
        popup.Init(std::forward<Arguments>(arguments)...);
    }
    popup.Open();
    return popup;
}
// The same for a popup of a higher layer, which the caller only knows by the name of its template.
CustomClosablePopup& OpenPopup(std::string_view name);

}  // namespace Qarn::UI
