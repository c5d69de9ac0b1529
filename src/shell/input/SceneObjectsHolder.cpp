/*
 * Binds the field names used in templates to the three layer references, which
 * TouchBlockingManager reads when a scene loads.
 */
#include "shell/input/SceneObjectsHolder.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(SceneObjectsHolder);

void SceneObjectsHolder::Fields(Engine::FieldReader& f) {
    f("uiStandardLayer", uiStandardLayer_)("spriteStandardLayer", spriteStandardLayer_)("fullScreenLayer",
                                                                                        fullScreenLayer_);
}

}  // namespace Qarn
