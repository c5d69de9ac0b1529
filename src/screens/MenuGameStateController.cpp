#include "screens/MenuGameStateController.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

void MenuGameStateController::ShowMenu() {
    Object().SetActive(true);
    if (ViewConfig().hasBackButton && !backButton_) {
        backButton_ = &Instantiate(Engine::Template::Require("ui/BackButton"), &Object());
        backButton_->GetInChildren<Engine::Button>()->Clicked.Add(this, [] { GameManager::Instance()->Back(); });
    }
    UI::PopupManager::Instance()->SetPopupsHolder(Object());
    UI::TooltipManager::Instance()->SetTooltipHolder(Object());
}

void MenuGameStateController::HideMenu() {
    UI::TooltipManager::Instance()->CloseCurrentTooltipInstantly();
    UI::TooltipManager::Instance()->ResetTooltipHolder();
    UI::PopupManager::Instance()->ResetPopupsHolder();
    Object().SetActive(false);
}

void MenuGameStateController::HandleEscKey() {
    if (ViewConfig().hasBackButton) GameManager::Instance()->Back();
}

void MenuGameStateController::Fields(Engine::FieldReader& f) { f("panels", panels_); }

}  // namespace Qarn
