/*
 * Keeps the table of component classes by name, and hands changes of a component on to Lifecycle,
 * Layout and RoutineRun, which do the actual work.
 */
#include "engine/scene/Component.h"

#include <map>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

namespace {

// Created on first use, so classes can register before main() starts, in any order.
std::map<std::string, const ComponentKind*, std::less<>>& NamedKinds() {
    static std::map<std::string, const ComponentKind*, std::less<>> kinds;
    return kinds;
}

}  // namespace

const ComponentKind* ComponentKind::Find(std::string_view name) {
    auto found = NamedKinds().find(name);
    return found == NamedKinds().end() ? nullptr : found->second;
}

std::vector<std::string_view> ComponentKind::Names() {
    std::vector<std::string_view> names;
    // The views point to the keys of the map, which stay valid because no entry is ever removed.
    for (auto& [name, kind] : NamedKinds()) names.push_back(name);
    return names;
}

void ComponentKind::Register(std::string_view name, const ComponentKind& kind) {
    // The map keeps only the address, so the kind has to outlive it.
    if (!NamedKinds().emplace(name, &kind).second) {
        throw std::logic_error("two component classes are named '" + std::string(name) + "'");
    }
}

SceneObject& Component::Part(std::string_view path) const { return object_->Part(path); }

void Component::SetEnabled(bool enabled) {
    const bool changes = std::exchange(enabled_, enabled) != enabled;
    Lifecycle::Instance().Refresh(*this);
    // Layout is invalidated only if the flag has really changed, after Lifecycle has taken note of
    // it.
    if (changes && object_->HasRectTransform()) Layout::Invalidate(*object_);
}

Ref<RoutineRun> Component::StartRoutine(Routine routine) {
    return RoutineRun::Start(std::move(routine), ended_ ? nullptr : &routines_, object_->FollowsRealTime());
}

void Destroy(Component& component) { Lifecycle::Instance().DestroyLater(component); }
void DestroyNow(Component& component) { Lifecycle::Instance().DestroyNow(component); }

}  // namespace Engine
