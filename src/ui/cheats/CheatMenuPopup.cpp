/*
 * Shows actions for developers in two lists. Init makes a button for each category, and a click on
 * one calls SelectCategory, which rebuilds the list of actions. The popup keeps the actions
 * itself, because they are looked up again at each selection.
 */
#include "ui/cheats/CheatMenuPopup.h"

#include <utility>

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(CheatMenuPopup);

void CheatMenuPopup::Init(Cheats cheats) {
    // The argument is empty or unspecified after the move, so the loop reads the member.
    cheats_ = std::move(cheats);
    Part<Engine::Label>("Title").SetText("Developers");
    for (const auto& [category, actions] : cheats_) {
        AddButton(Part("Categories/Items"), category).Clicked.Add(this, [this, name = category] {
            SelectCategory(name);
        });
    }
}

void CheatMenuPopup::SelectCategory(std::string_view category) {
    Engine::SceneObject& list = Part("Actions/Items");
    // Happens before the lookup, so that an unknown category leaves an empty list and not the
    // previous actions.
    Brimwick::Extensions::DestroyChildren(list);
    if (const std::vector<Cheat>* cheats = cheats_.Find(category)) {
        // The handler holds a copy of the cheat and doesn't depend on the map.
        for (const Cheat& cheat : *cheats) AddButton(list, cheat.text).Clicked.Add(this, [cheat] { cheat.action(); });
    }
    // Otherwise the new list would keep the scroll position of the previous one.
    Part<Engine::ScrollView>("Actions").SetPosition({0, 0});
}

Engine::Button& CheatMenuPopup::AddButton(Engine::SceneObject& list, const std::string& text) {
    Engine::Button& button = Instantiate(buttonPrefab_, &list);
    button.Object().SetName(text);
    button.Object().GetInChildren<Engine::Label>(Engine::Search::All)->SetText(text);
    return button;
}

void CheatMenuPopup::Fields(Engine::FieldReader& f) { f("buttonPrefab", buttonPrefab_); }

CheatMenuPopup& OpenCheatMenu(Cheats cheats) { return UI::OpenPopup<CheatMenuPopup>(std::move(cheats)); }

}  // namespace Qarn
