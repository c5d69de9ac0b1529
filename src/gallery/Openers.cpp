#include "gallery/Openers.h"

#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(PopupOpener);
ENGINE_COMPONENT(SceneOpener);

void PopupOpener::Open() { Instantiate(popup_, &Object().GetInParents<Canvas>()->Object()); }

void PopupOpener::Fields(FieldReader& f) {
    f("popup", popup_);
    f.Operation("Open", &PopupOpener::Open);
}

void SceneOpener::Open() { Scenes::Load(scene_); }

void SceneOpener::Fields(FieldReader& f) {
    f("scene", scene_);
    f.Operation("Open", &SceneOpener::Open);
}

}  // namespace Gallery
