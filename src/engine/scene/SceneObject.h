#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"
#include "engine/scene/ObjectList.h"

namespace Engine {

class RectTransform;
class Scene;

enum class Keep { World, Local };       // which transform stays the same when the parent changes
enum class Search { ActiveOnly, All };  // whether to skip objects that are inactive in the hierarchy

// A node of a scene's tree, with a transform and components. It is owned by its parent, or by the scene if it is a
// root.
class SceneObject final : public WeakTarget {
public:
    // Creates an object below the parent. Without one, it becomes a root of the active scene.
    static SceneObject& Create(std::string name = {}, SceneObject* parent = nullptr);
    ~SceneObject();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }

    bool IsActiveSelf() const { return activeSelf_; }
    bool IsActive() const { return active_; }  // false if any of its parents is inactive
    void SetActive(bool active);
    // Whether it is a Canvas or below one. Then its components, tweens and routines follow real time, so that menus
    // move while the game is paused. All others follow game time.
    bool FollowsRealTime() const { return realTime_; }
    // True once Destroy was called, though the object exists until the end of the frame.
    bool IsDestroyed() const { return destroyed_; }

    // The tree. Changing the parent or index of a destroyed object does nothing.
    SceneObject* Parent() const { return parent_; }
    void SetParent(SceneObject* parent, Keep keep = Keep::World);
    bool IsChildOf(const SceneObject& other) const;  // at any depth; also true for the object itself
    Scene* GetScene() const;                         // null for a template's prototype

    const ObjectList& Children() const { return children_; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // clamped to the number of siblings
    // Finds a child by its path: "Window/Buttons/Yes".
    SceneObject* Find(std::string_view path) const;
    // Finds an object at any depth, where a path may begin with any of them: "Buttons/Yes". Returns null if there is
    // none.
    SceneObject* FindPart(std::string_view path) const;
    // The same, but throws if there is none. With a type, it returns that component of the object:
    // Part<Label>("Title").
    SceneObject& Part(std::string_view path) const;
    template <class T>
    T& Part(std::string_view path) const {
        return Part(path).Require<T>();
    }

    // Components. T may be an interface.

    template <class T>
    T& Add() {
        return static_cast<T&>(Add(KindOf<T>()));
    }
    Component& Add(const ComponentKind& kind);

    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }
    template <class T>
    T* Get() const;
    template <class T>
    T& Require() const;  // throws if there is none
    template <class T>
    std::vector<T*> GetAll() const;
    // Searches this object first, then its children depth-first.
    template <class T>
    T* GetInChildren(Search search = Search::ActiveOnly) const;
    template <class T>
    std::vector<T*> GetAllInChildren(Search search = Search::ActiveOnly) const;
    // Searches this object first, then its parents.
    template <class T>
    T* GetInParents() const;

    // The transform.

    const Vec3& LocalPosition() const {
        if (rect_) LocalToWorld();  // updates position_ from the RectTransform
        return position_;
    }
    const Quat& LocalRotation() const { return rotation_; }
    const Vec3& LocalScale() const { return scale_; }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);

    Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
    Quat Rotation() const;
    Vec3 Scale() const;  // approximate if a parent is both rotated and scaled unevenly
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);

    const Mat4& LocalToWorld() const;
    Vec3 ToWorld(const Vec3& local) const;
    Vec3 ToLocal(const Vec3& world) const;

    // The RectTransform, which objects of the UI have. Throws if there is none.
    RectTransform& GetRectTransform() const;
    bool HasRectTransform() const { return rect_ != nullptr; }
    RectTransform& EnsureRectTransform();  // adds one that fills the parent's rectangle, if there is none

private:
    friend class Lifecycle;
    friend class Scene;
    friend class Scenes;
    friend class ObjectPrototype;
    friend class RectTransform;
    friend class TemplateBuilder;
    explicit SceneObject(std::string name);

    template <class T, class Visit>
    bool VisitInChildren(Search search, Visit&& visit) const;
    ObjectList* Siblings() const;
    std::unique_ptr<SceneObject> TakeFromSiblings();
    // A detached object is in no scene, and so never active.
    static std::unique_ptr<SceneObject> CreateDetached(std::string name);
    std::unique_ptr<SceneObject> CopyWithoutChildren() const;  // detached, and without components
    // Adds the object to the parent, or to the roots of the scene if there is no parent. The caller has to call
    // Lifecycle::Refresh afterwards.
    static SceneObject& AddToTree(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene* scene);
    // The same for a new object; without a parent it is added to the active scene.
    static SceneObject& AddNewToTree(std::unique_ptr<SceneObject> object, SceneObject* parent);
    // Moves this object to another parent, or to the scene's roots if there is no parent.
    void Move(SceneObject* parent, Scene* scene, Keep keep);
    void UpdateActive();                           // recomputes active_ of this object and all below it
    void UpdateRealTime();                         // the same for realTime_
    Component& Attach(const ComponentKind& kind);  // adds a component without calling its callbacks
    void TransformChanged();
    void NotifyLayout() const;  // tells the parent's layout that its children have changed

    std::string name_;
    std::string tag_;
    int layer_ = 0;
    bool activeSelf_ = true;
    bool active_ = false;
    bool realTime_ = false;
    bool destroyed_ = false;  // Destroy was called; the object exists until the end of the frame
    bool ended_ = false;      // OnDestroy of its components was called, or will be next

    Scene* scene_ = nullptr;  // only set in roots
    SceneObject* parent_ = nullptr;
    ObjectList children_;
    std::vector<std::unique_ptr<Component>> components_;

    RectTransform* rect_ = nullptr;  // one of the components; sets x and y of position_
    mutable Vec3 position_{0, 0, 0};
    Quat rotation_{1, 0, 0, 0};
    Vec3 scale_{1, 1, 1};
    mutable Mat4 localToWorld_{1};
    mutable bool transformValid_ = false;  // whether localToWorld_ is up to date
};

// Destroys the object at the end of this frame, or at once. Both may be called twice, and from callbacks of the object
// itself. An object that is destroyed at once leaves the tree, and references to it become null, but its memory is
// freed only at the end of the frame.
void Destroy(SceneObject& object);
void DestroyNow(SceneObject& object);

namespace Detail {

// Adds entries up to that of a new kind of component.
void Grow(std::vector<std::ptrdiff_t>& offsets, std::size_t kind, std::ptrdiff_t value);

template <class T>
T* As(Component* component) {
    if constexpr (std::is_same_v<T, Component>) {
        return component;
    } else {
        // Offset of the T within each kind of component, cached because dynamic_cast is slow.
        static std::vector<std::ptrdiff_t> offsets;
        constexpr std::ptrdiff_t Unknown = -1, None = -2;
        const std::size_t kind = component->Kind().index;
        if (kind >= offsets.size()) Grow(offsets, kind, Unknown);
        if (offsets[kind] == Unknown) {
            T* found = dynamic_cast<T*>(component);
            offsets[kind] = found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : None;
        }
        return offsets[kind] == None ? nullptr
                                     : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + offsets[kind]);
    }
}

[[noreturn]] void ThrowMissing(const SceneObject& object, const std::type_info& component);

}  // namespace Detail

template <class T>
T* SceneObject::Get() const {
    for (auto& component : components_) {
        if (T* found = Detail::As<T>(component.get())) return found;
    }
    return nullptr;
}

template <class T>
T& Component::Part(std::string_view path) const {
    return object_->Part<T>(path);
}

template <class T>
T& SceneObject::Require() const {
    if (T* found = Get<T>()) return *found;
    Detail::ThrowMissing(*this, typeid(T));
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> all;
    for (auto& component : components_) {
        if (T* found = Detail::As<T>(component.get())) all.push_back(found);
    }
    return all;
}

// Visits until `visit` returns true.
template <class T, class Visit>
bool SceneObject::VisitInChildren(Search search, Visit&& visit) const {
    if (search == Search::ActiveOnly && !active_) return false;
    for (auto& component : components_) {
        if (T* found = Detail::As<T>(component.get()); found && visit(*found)) return true;
    }
    for (auto& child : children_) {
        if (child->VisitInChildren<T>(search, visit)) return true;
    }
    return false;
}

template <class T>
T* SceneObject::GetInChildren(Search search) const {
    T* first = nullptr;
    VisitInChildren<T>(search, [&](T& found) {
        first = &found;
        return true;
    });
    return first;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(Search search) const {
    std::vector<T*> all;
    VisitInChildren<T>(search, [&](T& found) {
        all.push_back(&found);
        return false;
    });
    return all;
}

template <class T>
T* SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->parent_) {
        if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
}

}  // namespace Engine
