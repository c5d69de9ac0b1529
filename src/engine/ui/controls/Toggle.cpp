/*
 * Keeps a toggle's state, checkmark and page in step, and lets one that goes on switch off the
 * others in its group. Taps and calls from code both go through SetOn, so Changed is raised only
 * for a real change.
 */
#include "engine/ui/controls/Toggle.h"

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(Toggle);
ENGINE_COMPONENT(ToggleGroup);

void Toggle::SetOn(bool on) {
    if (on_ == on) return;
    on_ = on;
    ShowState();
    if (on) SwitchOffOthers();
    Changed(on);
}

void Toggle::SwitchOffOthers() const {
    const auto* group = Object().GetInParents<ToggleGroup>();
    if (!group) return;
    const auto toggles = group->Object().GetAllInChildren<Toggle>(Search::All);
    // Handlers of Changed run inside SetOn and may remove toggles, so this loops over a copy of
    // references and tests each. Toggles that belong to a nested group are skipped.
    for (const Ref<Toggle>& other : std::vector<Ref<Toggle>>(toggles.begin(), toggles.end())) {
        if (other && other != this && other->Object().GetInParents<ToggleGroup>() == group) other->SetOn(false);
    }
}

void Toggle::ShowState() const {
    if (checkmark_) checkmark_->SetActive(on_);
    if (page_) page_->SetActive(on_);
}

void Toggle::OnTap() {
    const auto* group = Object().GetInParents<ToggleGroup>();
    if (!on_ || !group || group->AllowsNone()) SetOn(!on_);
}

void Toggle::Fields(FieldReader& f) {
    Control::Fields(f);
    f("on", on_)("checkmark", checkmark_)("page", page_);
}

void ToggleGroup::Fields(FieldReader& f) { f("allowsNone", allowsNone_); }

}  // namespace Engine
