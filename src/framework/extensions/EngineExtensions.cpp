#include "framework/extensions/EngineExtensions.h"

#include <fmt/format.h>

#include <stdexcept>

namespace Brimwick::Extensions {

using Engine::Ref;
using Engine::SceneObject;

void DestroyChildren(SceneObject& parent) {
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
    DestroySceneObject(reference);
    reference = &SceneObject::Create({}, &parent);
}

Engine::SceneObject* FindBelow(const Engine::SceneObject& root, std::string_view path) {
    if (Engine::SceneObject* found = root.Find(path)) return found;
    for (const auto& child : root.Children()) {
        if (Engine::SceneObject* found = FindBelow(*child, path)) return found;
    }
    return nullptr;
}

Engine::SceneObject& RequireBelow(const Engine::SceneObject& root, std::string_view path) {
    if (Engine::SceneObject* found = FindBelow(root, path)) return *found;
    throw std::logic_error(fmt::format("'{}' has no object '{}'", root.Name(), path));
}

}  // namespace Brimwick::Extensions
