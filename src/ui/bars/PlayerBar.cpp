#include "ui/bars/PlayerBar.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "shell/GameManager.h"

namespace Qarn {

void PlayerBar::SetFrozen(bool frozen) {
    isFrozen_ = frozen;
    Update();
}

void PlayerBar::Update() {
    if (isFrozen_ || !IsActiveAndEnabled() || !GameManager::PlayerSave()) return;
    Redraw(std::exchange(wasDrawn_, true));
}

}  // namespace Qarn
