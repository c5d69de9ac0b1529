/*
 * Lets a dropdown choose among the level files and builds the chosen level on the battlefield
 * below this object. OnCreate collects the names, ShowFirst waits for the configuration and shows
 * the first level, and from then on each change of the dropdown calls Show. Night levels also get
 * a lighting, which OnUpdate advances.
 */
#include "gallery/LevelViewer.h"

#include "config/LibraryManager.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Dropdown.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "levels/scene/LevelBorder.h"
#include "levels/scene/LevelBuilder.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"

namespace Gallery {

using namespace Engine;
using namespace Qarn;

ENGINE_COMPONENT(LevelViewer);

void LevelViewer::OnCreate() {
    std::vector<std::string> names;
    for (const std::string& path : Assets::Paths("level")) {
        if (!path.ends_with(".txt")) continue;
        names.emplace_back(FileStem(path));
        // Both lists grow together, so an index in the dropdown is also the index of the path. A
        // file "level/first_steps.txt" gives the name "first_steps" and the path
        // "level/first_steps".
        levels_.push_back("level/" + names.back());
    }
    dropdown_->SetOptions(std::move(names));
}

void LevelViewer::OnStart() { StartRoutine(ShowFirst()); }

Routine LevelViewer::ShowFirst() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    Show(0);
    dropdown_->Changed.Add(this, &LevelViewer::Show);
}

void LevelViewer::Show(int index) {
    const auto level = LevelDataLoader::LoadLevel(TestBattleLocation(levels_.at(index)), LevelDataLoadMode::Battle);
    // The old lighting was made for the previous level, so it goes before the battlefield is
    // rebuilt. After a change to a day level none is left to update.
    lighting_.reset();
    auto& battlefield = *Object().GetInChildren<LevelLocationHolder>();
    const GameManager& game = *GameManager::Instance();
    const LevelAssetContainer& assets = *game.LevelAssetContainer();
    LevelController controller(battlefield, assets, level->Night().activated);
    LevelBuilder(assets, spriteObjects_, game.LibraryManager()->BackgroundTextureData())
        .RenderLevel(*level, battlefield, controller);

    if (level->Night().activated) lighting_.emplace(*level, battlefield, assets);

    Object().GetInChildren<LevelBorder>()->Show(level->Sheets());
}

void LevelViewer::OnUpdate(float dt) {
    if (lighting_) lighting_->Update(dt);
}

void LevelViewer::Fields(FieldReader& f) { f("dropdown", dropdown_); }

}  // namespace Gallery
