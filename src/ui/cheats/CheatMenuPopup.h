#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// An action in the menu for developers.
struct Cheat {
    std::string text;  // on its button
    std::function<void()> action;
};
// The actions by category.
using Cheats = Engine::OrderedMap<std::string, std::vector<Cheat>>;

// The menu for developers. It shows the actions of one category at a time.
class CheatMenuPopup final : public CustomClosablePopup {
public:
    void Init(Cheats cheats);
    // Shows no actions if there is no such category.
    void SelectCategory(std::string_view category);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Button& AddButton(Engine::SceneObject& list, const std::string& text);

    Cheats cheats_;
    Engine::TemplateOf<Engine::Button> buttonPrefab_;
};

CheatMenuPopup& OpenCheatMenu(Cheats cheats);

}  // namespace Qarn
