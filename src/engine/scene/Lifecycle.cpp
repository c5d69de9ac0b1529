/*
 * Takes components through creation, enabling, start, frame callbacks and destruction. A refresh
 * takes a snapshot of a tree, creates what is due, and then EnableOrDisable compares the state a
 * component should have with the one it has. Enabling puts it into the call lists and into
 * toStart_; StartNew has to run before the lists call it, because ForEach skips what hasn't
 * started. Destruction sets ended_, which makes the same EnableOrDisable switch the component off,
 * and then parks the memory until DeleteDestroyed. Callbacks may re-enter these methods, so each
 * state flag is set before its callback runs.
 */
#include "engine/scene/Lifecycle.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

void Lifecycle::CallList::Add(Component& component) {
    // The slot is the component's index in this list, so that Remove needs no search. A negative
    // slot means that it isn't in the list.
    component.*slot_ = static_cast<int>(components_.size());
    components_.push_back(&component);
}

void Lifecycle::CallList::Remove(Component& component) {
    // EnableOrDisable removes from both lists without asking which callbacks the class has, so
    // this is a normal case.
    if (component.*slot_ < 0) return;
    // Leaves a gap instead of erasing, because ForEach may be running. If B in A, B, C removed A
    // by erasing, C would slip to index 1 and the loop would go on at 2 without calling it.
    components_[component.*slot_] = nullptr;
    component.*slot_ = -1;
    ++gaps_;
}

template <class Call>
void Lifecycle::CallList::ForEach(Call&& call) {
    // Callbacks may append to the list. The fixed count leaves new components out of this pass,
    // and indices stay valid when the vector reallocates.
    const std::size_t count = components_.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (Component* component = components_[i]; component && component->started_)
            CatchAndReport([&] { call(*component); });
    }
    if (gaps_ > 0) CloseGaps();
}

void Lifecycle::CallList::CloseGaps() {
    std::erase(components_, nullptr);
    // Closing a gap shifts what follows: with A, null, C, the slot of C changes from 2 to 1.
    for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->*slot_ = static_cast<int>(i);
    gaps_ = 0;
}

// Puts an object's components before those of its children, so callbacks reach parents first.
void Lifecycle::CollectComponents(SceneObject& object, std::vector<Component*>& all) {
    for (auto& component : object.components_) all.push_back(component.get());
    for (auto& child : object.children_) CollectComponents(*child, all);
}

// The components of a tree at one moment. Callbacks may change the tree while they are called.
class Lifecycle::ComponentSnapshot {
public:
    explicit ComponentSnapshot(Lifecycle& lifecycle) : lifecycle_(lifecycle) {
        // Snapshots can nest when a callback refreshes another tree. Each takes its own vector
        // from the pool and returns it empty but with its capacity.
        auto& spare = lifecycle_.spareSnapshots_;
        if (spare.empty()) return;
        components_ = std::move(spare.back());
        spare.pop_back();
    }
    ~ComponentSnapshot() {
        components_.clear();
        lifecycle_.spareSnapshots_.push_back(std::move(components_));
    }
    void Add(SceneObject& root) { CollectComponents(root, components_); }

    // Creates all of them before it enables the first, so that OnEnable can use other components.
    void Refresh() const {
        // A component that a callback adds through SceneObject::Add isn't in the snapshot; it gets
        // its own Refresh there.
        for (Component* component : components_) Create(*component);
        for (Component* component : components_) lifecycle_.EnableOrDisable(*component);
    }
    void NotifyMoved() const {
        for (Component* component : components_) {
            // Tested just before the call, because an earlier callback may have disabled the
            // component.
            if (component->running_) CatchAndReport([&] { component->BaseOnMoved(); });
        }
    }
    // Ends the components that are still below root. An object that a callback has moved out of the tree survives,
    // unless the end of one of its components has begun.
    void End(const SceneObject& root) const {
        for (Component* component : components_) {
            if (!component->object_->IsChildOf(root)) continue;
            // Marks the object and its parents before the first callback, so that SetParent
            // refuses to move them from then on. Root must already be marked, or the walk would
            // continue above it. For root > A > B it marks B and A and stops at root.
            for (SceneObject* object = component->object_; !object->ended_; object = object->parent_) {
                object->ended_ = true;
            }
            lifecycle_.End(*component);
        }
    }

private:
    Lifecycle& lifecycle_;
    std::vector<Component*> components_;
};

void Lifecycle::Refresh(std::span<const std::unique_ptr<SceneObject>> roots) {
    ComponentSnapshot components(*this);
    for (auto& root : roots) components.Add(*root);
    components.Refresh();
}

void Lifecycle::Refresh(SceneObject& root) {
    ComponentSnapshot components(*this);
    components.Add(root);
    components.Refresh();
}

void Lifecycle::NotifyMoved(SceneObject& root) {
    ComponentSnapshot components(*this);
    components.Add(root);
    components.NotifyMoved();
}

void Lifecycle::Refresh(Component& component) {
    Create(component);
    EnableOrDisable(component);
}

void Lifecycle::Create(Component& component) {
    // The enabled_ flag plays no part here: a disabled component on an active object is created,
    // too, but not enabled.
    if (component.created_ || component.ended_ || !component.object_->active_) return;
    component.created_ = true;
    CatchAndReport([&] { component.OnCreate(); });
}

void Lifecycle::EnableOrDisable(Component& component) {
    const bool run = component.created_ && !component.ended_ && component.enabled_ && component.object_->active_;
    if (run == component.running_) return;
    // Set before the callbacks, so that a nested refresh finds nothing left to do instead of
    // calling them twice.
    component.running_ = run;
    if (run) {
        if (component.kind_->updates) updates_.Add(component);
        if (component.kind_->lateUpdates) lateUpdates_.Add(component);
        // A component that is disabled and enabled again before its start is listed twice;
        // StartNew skips the second entry because started_ is set by then.
        if (!component.started_) toStart_.push_back(&component);
        // Caught separately, so that an exception in the first callback doesn't suppress the
        // second.
        CatchAndReport([&] { component.BaseOnEnable(); });
        CatchAndReport([&] { component.OnEnable(); });
    } else {
        updates_.Remove(component);
        lateUpdates_.Remove(component);
        CatchAndReport([&] { component.BaseOnDisable(); });
        CatchAndReport([&] { component.OnDisable(); });
    }
}

void Lifecycle::StartNew() {
    // The size is read anew each time: what OnStart enables is appended and started in the same
    // pass.
    for (std::size_t i = 0; i < toStart_.size(); ++i) {
        Component* component = toStart_[i].Get();
        if (!component || !component->running_ || component->started_) continue;
        component->started_ = true;
        CatchAndReport([&] { component->OnStart(); });
    }
    toStart_.clear();
}

void Lifecycle::Update(const Time::State& time) {
    updates_.ForEach([&](Component& component) {
        component.OnUpdate(component.object_->FollowsRealTime() ? time.realDelta : time.delta);
    });
}

void Lifecycle::LateUpdate(const Time::State& time) {
    lateUpdates_.ForEach([&](Component& component) {
        component.OnLateUpdate(component.object_->FollowsRealTime() ? time.realDelta : time.delta);
    });
}

void Lifecycle::DestroyLater(SceneObject& object) {
    // A second request finds the flag set and is ignored, so an object is queued once.
    if (std::exchange(object.destroyed_, true)) return;
    object.NotifyLayout();
    objectsToDestroy_.push_back(&object);
}

// Other UI components of the object depend on it.
void Lifecycle::RequireNotRect(const Component& component) {
    if (component.object_->rect_ != &component) return;
    throw std::logic_error("the RectTransform of '" + component.object_->Name() +
                           "' can be destroyed only with its object");
}

void Lifecycle::DestroyLater(Component& component) {
    RequireNotRect(component);
    if (std::exchange(component.destroyed_, true)) return;
    componentsToDestroy_.push_back(&component);
}

void Lifecycle::DestroyNow(SceneObject& object) {
    // Only the root is marked at first. UpdateActive then makes the whole tree inactive, Refresh
    // disables its components, and EndTree calls OnDestroy, so all OnDisable calls come before the
    // first OnDestroy. The object leaves its siblings last, so callbacks still find it in place.
    if (std::exchange(object.ended_, true)) return;
    object.destroyed_ = true;
    object.UpdateActive();
    Refresh(object);
    EndTree(object);
    destroyedObjects_.push_back(object.TakeFromSiblings());
}

void Lifecycle::DestroyNow(Component& component) {
    if (component.ended_) return;
    RequireNotRect(component);
    component.destroyed_ = true;
    End(component);
    auto& siblings = component.object_->components_;
    // Searched after End, because callbacks may have changed the vector. The component is still in
    // it, since a nested DestroyNow returns early once ended_ is set.
    auto found = std::find_if(siblings.begin(), siblings.end(), [&](auto& other) { return other.get() == &component; });
    destroyedComponents_.push_back(std::move(*found));
    siblings.erase(found);
    if (component.object_->rect_) Layout::Invalidate(*component.object_);
}

void Lifecycle::End(Component& component) {
    // OnDisable comes before OnDestroy, and OnDestroy is left out if OnCreate was never called.
    // Refs expire last, so they still work in both callbacks.
    if (std::exchange(component.ended_, true)) return;
    EnableOrDisable(component);
    if (component.created_) CatchAndReport([&] { component.OnDestroy(); });
    component.StopRoutines();
    component.ExpireRefs();
}

void Lifecycle::EndTree(SceneObject& root) {
    ComponentSnapshot components(*this);
    components.Add(root);
    components.End(root);
    // Walks the tree as the callbacks left it, which also covers objects without components and
    // spares those that were moved out.
    EndObjects(root);
}

void Lifecycle::EndObjects(SceneObject& object) {
    object.ended_ = true;
    object.ExpireRefs();
    for (auto& child : object.children_) EndObjects(*child);
}

// Also destroys what OnDestroy callbacks destroy, up to MaxRounds times; the rest waits for the next frame.
void Lifecycle::DestroyPending() {
    for (int round = 0; round < MaxRounds; ++round) {
        if (componentsToDestroy_.empty() && objectsToDestroy_.empty()) return;
        // The queue is taken out first, so that requests made by callbacks go into a fresh one for
        // the next round.
        for (auto& component : std::exchange(componentsToDestroy_, {})) {
            if (component) DestroyNow(*component);
        }
        for (auto& object : std::exchange(objectsToDestroy_, {})) {
            if (object) DestroyNow(*object);
        }
    }
    // Looks for a waiting object that still exists, to name it in the error. If all refs have
    // expired, there is nothing to report.
    const SceneObject* next = nullptr;
    for (auto& component : componentsToDestroy_) next = component ? &component->Object() : next;
    for (auto& object : objectsToDestroy_) next = object ? object.Get() : next;
    if (!next) return;
    ReportError(std::make_exception_ptr(
        std::logic_error("objects create and destroy others endlessly in OnDestroy, such as '" + next->Name() + "'")));
}

void Lifecycle::DeleteDestroyed() {
    DestroyPending();
    while (!destroyedComponents_.empty() || !destroyedObjects_.empty()) {
        // Taken out before EndTree, whose callbacks may destroy more and fill the members again;
        // the loop then goes round once more. This batch is freed at the end of the iteration.
        auto components = std::exchange(destroyedComponents_, {});
        auto objects = std::exchange(destroyedObjects_, {});
        for (auto& object : objects) EndTree(*object);  // for children that were added after it was destroyed
    }
}

}  // namespace Engine
