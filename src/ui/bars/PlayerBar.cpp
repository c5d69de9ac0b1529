/*
 * Keeps a bar in step with the player's save. A subscribed event, a new localization, a change of
 * the frozen state and the bar's own enabling all lead to Update, which decides whether to draw
 * and hands the drawing to the subclass's Redraw.
 */
#include "ui/bars/PlayerBar.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "localization/LocalizationManager.h"
#include "shell/GameManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

// Another language may write numbers in another way.
void PlayerBar::UpdateOn(std::string_view eventId) {
    evtSlot_.SubscribeOn(eventId, {this, &PlayerBar::Update});
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, &PlayerBar::Update);
}

void PlayerBar::SetFrozen(bool frozen) {
    isFrozen_ = frozen;
    Update();
}

void PlayerBar::Update() {
    const PlayerSaveData* save = GameManager::PlayerSave();
    // An update skipped here leaves drawnSave_ as it was, so the next one that gets through still
    // animates for the same save.
    if (isFrozen_ || !IsActiveAndEnabled() || !save) return;
    // std::exchange stores the new save and returns the one drawn before. The first drawing
    // compares with null and so doesn't animate.
    Redraw(std::exchange(drawnSave_, save) == save);
}

void PlayerBar::HandleTap() {
    UI::TooltipManager::Instance()->OpenTooltipLayout(UI::TextMessageConfig{{tooltipTitle_.name}, {tooltipText_.name}},
                                                      Object().GetRectTransform());
}

void PlayerBar::Fields(Engine::FieldReader& f) {
    FillableBar::Fields(f);
    f("tooltipTitle", tooltipTitle_)("tooltipText", tooltipText_);
    f.Operation("HandleTap", &PlayerBar::HandleTap);
}

}  // namespace Qarn
