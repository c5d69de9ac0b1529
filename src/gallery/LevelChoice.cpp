/*
 * Creates a button per trial level once the configuration has loaded, and starts the battle of the
 * one that is tapped.
 */
#include "gallery/LevelChoice.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/Names.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "gallery/TrialBattle.h"
#include "shell/GameManager.h"

namespace Gallery {

ENGINE_COMPONENT(LevelChoice);

void LevelChoice::OnStart() { StartRoutine(ShowLevels()); }

Engine::Routine LevelChoice::ShowLevels() {
    co_await Qarn::GameManager::Instance()->ConfigurationLoaded();
    const auto& levels = TrialBattle::Levels();
    for (std::size_t i = 0; i < levels.size(); ++i) {
        Engine::SceneObject& button = Instantiate(buttonPrefab_, buttonsParent_.Get());
        button.SetName(std::string(Engine::FileStem(levels[i].path)));
        button.Part<Engine::Label>("Number").SetText(fmt::format("{}", i + 1));
        button.Part<Engine::Label>("Title").SetKey({levels[i].titleKey});
        button.Require<Engine::Button>().Clicked.Add(this, [this, i] {
            // The exchange returns the old value and leaves true behind: the first tap gets false
            // and starts its battle, while a second tap gets true and does nothing.
            if (!std::exchange(hasChosen_, true)) TrialBattle::Start(i);
        });
    }
}

void LevelChoice::Fields(Engine::FieldReader& f) { f("buttonPrefab", buttonPrefab_)("buttonsParent", buttonsParent_); }

}  // namespace Gallery
