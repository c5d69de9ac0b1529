/*
 * Helpers that destroy, replace or relabel objects of the scene tree, by loops over the children
 * or by recursion.
 */
#include "framework/extensions/EngineExtensions.h"

#include <fmt/format.h>

#include <stdexcept>

namespace Brimwick::Extensions {

using Engine::Ref;
using Engine::SceneObject;

void DestroyChildren(SceneObject& parent) {
    // Counts down, so that the indexes still to come stay valid if a child leaves the list.
    for (std::size_t i = parent.Children().size(); i-- > 0;) Destroy(*parent.Children()[i]);
}

void DestroyChildrenImmediate(SceneObject& parent) {
    for (std::size_t i = parent.Children().size(); i-- > 0;) {
        // Destroying one child may have destroyed others.
        if (i < parent.Children().size()) DestroyNow(*parent.Children()[i]);
    }
}

void SetLayerRecursively(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (const auto& child : object.Children()) SetLayerRecursively(*child, layer);
}

void DestroySceneObject(Ref<SceneObject>& reference) {
    if (reference) Destroy(*reference);
    reference = nullptr;
}

void CreateEmptySceneObject(Ref<SceneObject>& reference, SceneObject& parent) {
    // The old object may remain until the end of the frame, although the reference already points
    // to the new one.
    DestroySceneObject(reference);
    reference = &SceneObject::Create({}, &parent);
}

}  // namespace Brimwick::Extensions
