/*
 * Keeps an on or off state and shows it by activating a mark and a page. While enabled, a toggle
 * is in the list of a group found among its parents, and turning it on turns the others there off.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(Toggle);
ENGINE_COMPONENT(ToggleGroup);

void Toggle::SetOn(bool on) {
    if (on_ == on) return;
    on_ = on;
    ShowMark();
    if (on && group_) {
        // Loops over a copy, because handlers of Changed may enable or disable toggles, which
        // changes the group's list.
        for (const Ref<Toggle>& other : std::vector(group_->toggles_)) {
            if (other && other != this) other->SetOn(false);
        }
    }
    Changed(on);
}

void Toggle::ShowMark() const {
    if (mark_) mark_->SetActive(on_);
    if (page_) page_->SetActive(on_);
}

void Toggle::OnTap() {
    if (!on_ || !group_ || group_->allowsNone_) SetOn(!on_);
}

void Toggle::OnEnable() {
    ShowMark();
    group_ = Object().GetInParents<ToggleGroup>();
    if (group_) group_->toggles_.push_back(this);
}

void Toggle::OnDisable() {
    if (group_) std::erase(group_->toggles_, this);
    group_ = nullptr;
}

void Toggle::Fields(FieldReader& f) {
    Control::Fields(f);
    f("on", on_)("mark", mark_)("page", page_);
}

void ToggleGroup::Fields(FieldReader& f) { f("allowsNone", allowsNone_); }

}  // namespace Engine
