#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/input/Touch.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/EditableText.h"

namespace Engine {

class Button;

// Shows the chosen one of several options. A tap opens a list of all options.
class Dropdown final : public Control {
public:
    Event<int> Changed;

    const std::vector<std::string>& Options() const { return options_; }
    void SetOptions(std::vector<std::string> options);  // also chooses the first one and closes the list
    int Chosen() const { return chosen_; }
    void Choose(int option);

    void OnEnable() override;
    void OnDisable() override { Close(); }
    void Fields(FieldReader& f) override;

private:
    void OnTap() override;
    void ShowChosen();
    void Close();
    void OnTouch(Touch& touch);
    SceneObject& OptionsParent() const;
    void FitList(float optionHeight);

    std::vector<std::string> options_;
    Ref<EditableText> label_;
    Ref<SceneObject> list_;    // active while it is open; the options are in its ScrollView, or below it if it has none
    TemplateOf<Button> item_;  // an option in the list; has to contain a label
    int chosen_ = 0;
    int maxVisible_ = 5;  // if there are more options, the list scrolls
};

}  // namespace Engine
