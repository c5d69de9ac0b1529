/*
 * Opens a list of options on a tap and reports a new choice through Changed. The list's items are
 * created from a template at each opening and destroyed by Close. While the list is open, a
 * handler for all presses closes it when one lands elsewhere.
 */
#include "engine/ui/controls/Dropdown.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"

namespace Engine {

ENGINE_COMPONENT(Dropdown);

void Dropdown::SetOptions(std::vector<std::string> options) {
    options_ = std::move(options);
    // The old index may lie beyond the new options, so it is reset before ShowChosen reads it.
    // Changed isn't raised.
    chosen_ = 0;
    ShowChosen();
    Close();
}

void Dropdown::ShowChosen() {
    if (label_) label_->SetText(options_.empty() ? std::string() : options_[chosen_]);
}

void Dropdown::Choose(int option) {
    if (option < 0 || option >= static_cast<int>(options_.size())) throw std::out_of_range("there is no such option");
    if (std::exchange(chosen_, option) == option) return;
    ShowChosen();
    Changed(option);
}

void Dropdown::OnEnable() {
    ShowChosen();
    Close();
}

void Dropdown::OnTap() {
    if (!list_ || list_->IsActiveSelf()) return Close();
    list_->SetActive(true);
    for (int option = 0; option < static_cast<int>(options_.size()); ++option) {
        Button& item = Instantiate(item_, &OptionsParent());
        if (option == 0) FitList(item.Object().GetRectTransform().Size().y);
        if (auto* label = item.Object().GetInChildren<EditableText>()) label->SetText(options_[option]);
        item.Clicked.Add(this, [this, option] {
            // Closing first means that handlers of Changed find the list already inactive.
            Close();
            Choose(option);
        });
    }
    Touches::Pressed().Add(this, &Dropdown::OnTouch);
}

void Dropdown::Close() {
    Touches::Pressed().Remove(this, &Dropdown::OnTouch);
    if (!list_) return;
    list_->SetActive(false);
    for (auto& item : OptionsParent().Children()) Destroy(*item);
}

// Needs a list. Close calls this after deactivating it, so the search has to cover inactive
// objects too.
SceneObject& Dropdown::OptionsParent() const {
    const auto* scrollView = list_->GetInChildren<ScrollView>(Search::All);
    return scrollView ? scrollView->Content().Object() : *list_;
}

// Makes a scrolling list as high as its options.
void Dropdown::FitList(float optionHeight) {
    const auto* scrollView = list_->GetInChildren<ScrollView>();
    if (!scrollView) return;
    RectTransform& list = list_->GetRectTransform();
    // The border is what the list has around its viewport. With a list 300 high, a viewport of
    // 280, 8 options of 40 and a maximum of 5, the new height is 20 + 5 * 40 = 220.
    const Vec2 border = list.Size() - scrollView->Viewport().Size();
    const int visible = std::min(static_cast<int>(options_.size()), maxVisible_);
    list.SetSize({list.Size().x, border.y + static_cast<float>(visible) * optionHeight});
}

void Dropdown::OnTouch(Touch& touch) {
    const SceneObject* touched = touch.Object();
    // A press on the dropdown itself is left to OnTap. If it closed the list here, the tap that
    // follows would open it again.
    if (!touched || !list_ || !(touched->IsChildOf(*list_) || touched->IsChildOf(Object()))) Close();
}

void Dropdown::Fields(FieldReader& f) {
    Control::Fields(f);
    f("options", options_)("label", label_)("list", list_)("item", item_)("maxVisible", maxVisible_);
}

}  // namespace Engine
