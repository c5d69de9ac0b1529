/*
 * Frames a lobby screen with the shared panels and makes it the holder of popups and tooltips
 * while it is open. ShowMenu and HideMenu are counterparts: what the first one borrows or sets,
 * the second returns or resets. A subclass that overrides one of them still has to call it here.
 */
#include "screens/MenuGameStateController.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "ui/PopupManager.h"
#include "ui/panels/PanelsManager.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

MenuViewConfig MenuGameStateController::ViewConfig() const {
    MenuViewConfig config = ConfigOf(panels_);
    // No preset has a title, so the one from the template or from SetTitle is filled in here.
    config.topPanel.title = title_;
    return config;
}

void MenuGameStateController::ShowMenu() {
    Object().SetActive(true);
    const MenuViewConfig config = ViewConfig();
    PanelsManager& panels = *PanelsManager::Instance();
    // Created on the first visit and kept for later ones, since HideMenu only returns the panels.
    if (!panelsRoot_) panelsRoot_ = &Engine::SceneObject::Create("Panels", &Object());
    panels.AddTopPanel(*panelsRoot_, config.topPanel);
    if (config.hasBottomButtonsPanel) panels.AddBottomButtonsPanel(*panelsRoot_);
    UI::PopupManager::Instance()->SetPopupsHolder(Object());
    UI::TooltipManager::Instance()->SetTooltipHolder(Object());
}

void MenuGameStateController::HideMenu() {
    UI::TooltipManager::Instance()->CloseCurrentTooltipInstantly();
    UI::TooltipManager::Instance()->ResetTooltipHolder();
    UI::PopupManager::Instance()->ResetPopupsHolder();
    PanelsManager::Instance()->ReturnTopPanel();
    PanelsManager::Instance()->ReturnBottomButtonsPanel();
    Object().SetActive(false);
}

void MenuGameStateController::HandleEscKey() { PanelsManager::Instance()->TopPanel().ExecuteBackButtonAction(); }

void MenuGameStateController::Fields(Engine::FieldReader& f) {
    f("panels", panels_)("title", title_)("sheets", sheets_);
}

}  // namespace Qarn
