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

enum class Keep { World, Local };       // what a new parent leaves unchanged
enum class Search { ActiveOnly, All };  // whether a look-up sees objects that are inactive in the hierarchy

// A named place in the scene's tree, with components that give it looks and behaviour. Its parent owns it, or its
// scene.
class SceneObject final : public WeakTarget {
public:
    // Without a parent it becomes a root of the active scene.
    static SceneObject& Create(std::string name = {}, SceneObject* parent = nullptr);
    ~SceneObject();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }

    bool IsActiveSelf() const { return activeSelf_; }
    bool IsActive() const { return active_; }  // itself and all its parents
    void SetActive(bool active);
    // True from Destroy on, though the object stays until the end of the frame.
    bool IsDestroyed() const { return destroyed_; }

    // --- The tree

    // What has been destroyed has no other place any more: changes of parent and order do nothing then.
    SceneObject* Parent() const { return parent_; }
    void SetParent(SceneObject* parent, Keep keep = Keep::World);
    bool IsChildOf(const SceneObject& other) const;  // or other itself
    Scene* InScene() const;                          // none for a template's prototype

    const ObjectList& Children() const { return children_; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // beyond the last means last
    // "Window/Buttons/Yes", from here down.
    SceneObject* Find(std::string_view path) const;

    // --- Components; T may be an interface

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
    // The object itself comes first, then its children, each with all below it.
    template <class T>
    T* GetInChildren(Search search = Search::ActiveOnly) const;
    template <class T>
    std::vector<T*> GetAllInChildren(Search search = Search::ActiveOnly) const;
    // The object itself comes first, then its parent and so on up.
    template <class T>
    T* GetInParents() const;

    // --- Its place

    const Vec3& LocalPosition() const {
        if (rect_) LocalToWorld();  // the rectangle is placed together with it
        return position_;
    }
    const Quat& LocalRotation() const { return rotation_; }
    const Vec3& LocalScale() const { return scale_; }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);

    Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
    Quat Rotation() const;
    Vec3 Scale() const;  // exact only where no rotation stands between scales
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);

    const Mat4& LocalToWorld() const;
    Vec3 ToWorld(const Vec3& local) const;
    Vec3 ToLocal(const Vec3& world) const;

    // Its rectangle, which what belongs to the UI has. Throws if there is none.
    RectTransform& GetRectTransform() const;
    bool HasRectTransform() const { return rect_ != nullptr; }
    RectTransform& EnsureRectTransform();  // a new one covers that of the parent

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
    static std::unique_ptr<SceneObject> CreateDetached(std::string name);  // in no tree yet, and so never active
    std::unique_ptr<SceneObject> CopyDetached() const;  // in no tree, without components and children
    // Below the parent, or as a root of the scene if there is none. Lifecycle::Refresh has to follow.
    static SceneObject& EnterTree(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene* scene);
    // The same for a new object, and for the active scene.
    static SceneObject& EnterAsNew(std::unique_ptr<SceneObject> object, SceneObject* parent);
    // Below another parent, or to the scene's roots if there is none.
    void Move(SceneObject* parent, Scene* scene, Keep keep);
    void FollowParentsActivity();
    Component& Attach(const ComponentKind& kind);  // without bringing it to life yet
    void TransformChanged();
    void NotifyLayout() const;  // that it has come, goes, or stands elsewhere among its siblings

    std::string name_;
    std::string tag_;
    int layer_ = 0;
    bool activeSelf_ = true;
    bool active_ = false;
    bool destroyed_ = false;  // goes at the end of the frame
    bool ended_ = false;

    Scene* scene_ = nullptr;  // of a root only
    SceneObject* parent_ = nullptr;
    ObjectList children_;
    std::vector<std::unique_ptr<Component>> components_;

    RectTransform* rect_ = nullptr;  // one of the components; it decides about x and y of the position
    mutable Vec3 position_{0, 0, 0};
    Quat rotation_{1, 0, 0, 0};
    Vec3 scale_{1, 1, 1};
    mutable Mat4 localToWorld_{1};
    mutable bool transformKnown_ = false;
};

// At the end of this frame, or at once. Either may be called twice, and from a callback of the object itself.
// An object destroyed at once leaves the tree and reads as none, but its memory lasts until the frame ends.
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
        // Where a T lies in each kind of component, if at all: looked up once.
        static std::vector<std::ptrdiff_t> offsets;
        constexpr std::ptrdiff_t Unknown = -1, None = -2;
        const std::size_t kind = component->Kind().number;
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
