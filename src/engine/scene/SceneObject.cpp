/*
 * Implements the tree of objects with their active state, components and transforms. An object
 * caches what depends on its parents: active_, realTime_ and the world matrix. Changes are passed
 * down and stop at an object whose value stays the same. AddToTree and TakeFromSiblings change the
 * tree without calling components, so Move has the Lifecycle refresh them afterwards. World
 * matrices are merely marked invalid and are computed when LocalToWorld is next asked.
 */
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/TypeName.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/ScenesState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

namespace {

Vec3 SafelyDivided(const Vec3& a, const Vec3& b) {
    // An axis divided by 0 gives 0 instead of infinity: (6, 2, 5) by (2, 0, 1) is (3, 0, 5).
    return {b.x != 0 ? a.x / b.x : 0, b.y != 0 ? a.y / b.y : 0, b.z != 0 ? a.z / b.z : 0};
}

// A rotation as it looks under a negative scale, which mirrors it: a wheel that turns left turns right in a mirror.
Quat Mirrored(Quat rotation, const Vec3& scale) {
    // A mirrored x axis reverses turns around y and z but not around x. Two negative axes cancel
    // out for the third: with x and y negative, z flips twice. Applying the function twice gives
    // the original rotation.
    if (scale.x < 0) rotation.y = -rotation.y, rotation.z = -rotation.z;
    if (scale.y < 0) rotation.x = -rotation.x, rotation.z = -rotation.z;
    if (scale.z < 0) rotation.x = -rotation.x, rotation.y = -rotation.y;
    return rotation;
}

}  // namespace

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    return AddNewToTree(CreateDetached(std::move(name)), parent);
}

std::unique_ptr<SceneObject> SceneObject::CreateDetached(std::string name) {
    return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

std::unique_ptr<SceneObject> SceneObject::CopyWithoutChildren() const {
    // Components, parent and scene are left out, too. What depends on the parent is set when the
    // copy enters a tree.
    auto copy = CreateDetached(name_);
    copy->tag_ = tag_;
    copy->layer_ = layer_;
    copy->activeSelf_ = activeSelf_;
    copy->position_ = position_;
    copy->rotation_ = rotation_;
    copy->scale_ = scale_;
    return copy;
}

SceneObject::SceneObject(std::string name) : name_(std::move(name)) {}

SceneObject::~SceneObject() = default;

void SceneObject::SetActive(bool active) {
    if (activeSelf_ == active) return;
    activeSelf_ = active;
    // Refresh reads active_ of each object, so the whole tree must be up to date first. Below an
    // inactive parent active_ stays false, and nothing is called.
    UpdateActive();
    NotifyLayout();
    Lifecycle::Instance().Refresh(*this);
}

void SceneObject::UpdateActive() {
    // A root needs a scene to be active, so a detached tree stays inactive until AddToTree.
    const bool active = activeSelf_ && !ended_ && (parent_ ? parent_->active_ : scene_ != nullptr);
    if (active_ == active) return;
    active_ = active;
    for (auto& child : children_) child->UpdateActive();
}

void SceneObject::UpdateRealTime() {
    // Holds for an object with a Canvas and for all below it.
    const bool realTime = Get<Canvas>() || (parent_ && parent_->realTime_);
    if (realTime_ == realTime) return;
    realTime_ = realTime;
    for (auto& child : children_) child->UpdateRealTime();
}

ObjectList* SceneObject::Siblings() const {
    // Null for a detached object, so TakeFromSiblings and SiblingIndex need one that is in a tree.
    if (parent_) return &parent_->children_;
    return scene_ ? &scene_->roots_ : nullptr;
}

void SceneObject::NotifyLayout() const {
    if (parent_ && parent_->rect_) Layout::Invalidate(*parent_);
}

std::unique_ptr<SceneObject> SceneObject::TakeFromSiblings() {
    // Tells the old parent, which has to happen before AddToTree overwrites parent_.
    NotifyLayout();
    return Siblings()->Take(SiblingIndex());
}

SceneObject& SceneObject::AddNewToTree(std::unique_ptr<SceneObject> object, SceneObject* parent) {
    // Applies to new objects; Move calls AddToTree directly, so existing ones can still be moved
    // during destruction.
    Scenes::State::Instance().ThrowIfEndless(*object);
    return AddToTree(std::move(object), parent, &Scenes::Active());
}

SceneObject& SceneObject::AddToTree(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene* scene) {
    // Set before Siblings(), which uses them to choose the list. Only a root stores its scene;
    // GetScene finds it from below by walking up.
    object->parent_ = parent;
    object->scene_ = parent ? nullptr : scene;
    SceneObject& entered = object->Siblings()->Add(std::move(object));
    entered.UpdateActive();
    entered.UpdateRealTime();
    entered.NotifyLayout();
    return entered;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
    // An ended object must stay where it is, because DestroyNow is about to take it from its
    // siblings.
    if (parent == parent_ || ended_) return;
    // IsChildOf is also true for the object itself, so it can't become its own parent either.
    if (parent && parent->IsChildOf(*this))
        throw std::logic_error("'" + name_ + "' can't become a child of its own child");

    // The scene of a destroyed parent may have been unloaded.
    Scene* scene = GetScene();
    // With a parent the scene is irrelevant, since AddToTree then stores null.
    Move(parent, parent || Ref<Scene>(scene) ? scene : &Scenes::Active(), keep);
}

void SceneObject::Move(SceneObject* parent, Scene* scene, Keep keep) {
    // Read before the move, because world values are computed through the old parents.
    const Vec3 position = Position();
    const Quat rotation = Rotation();
    const Vec3 scale = Scale();
    AddToTree(TakeFromSiblings(), parent, scene);
    if (rect_) Layout::Invalidate(*this);
    TransformChanged();
    if (keep == Keep::World) {
        // A world scale of 6 under a parent scaled by 2 becomes a local scale of 3.
        SetLocalScale(parent ? SafelyDivided(scale, parent->Scale()) : scale);
        SetRotation(rotation);
        SetPosition(position);
    }
    // Refresh comes first, because NotifyMoved calls just the components that are running.
    Lifecycle::Instance().Refresh(*this);
    Lifecycle::Instance().NotifyMoved(*this);
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->parent_) {
        if (object == &other) return true;
    }
    return false;
}

Scene* SceneObject::GetScene() const {
    const SceneObject* root = this;
    while (root->parent_) root = root->parent_;
    return root->scene_;
}

int SceneObject::SiblingIndex() const { return static_cast<int>(Siblings()->IndexOf(*this)); }

void SceneObject::SetSiblingIndex(int index) {
    if (ended_) return;
    ObjectList& siblings = *Siblings();
    // Out of range indices go to the nearest end: among 4 siblings, 9 becomes 3 and -1 becomes 0.
    siblings.Move(SiblingIndex(), std::clamp(index, 0, static_cast<int>(siblings.size()) - 1));
    NotifyLayout();
    Lifecycle::Instance().NotifyMoved(*this);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (auto& child : children_) {
        if (child->name_ != first) continue;
        if (slash == path.npos) return child.get();
        // Several children may share a name. If the rest of the path isn't below this one, the
        // next is tried.
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindPart(std::string_view path) const {
    // The path may start at any depth. Direct children are tried first, then each child's subtree
    // in order.
    if (SceneObject* found = Find(path)) return found;
    for (const auto& child : children_) {
        if (SceneObject* found = child->FindPart(path)) return found;
    }
    return nullptr;
}

SceneObject& SceneObject::Part(std::string_view path) const {
    if (SceneObject* found = FindPart(path)) return *found;
    throw std::logic_error(fmt::format("'{}' has no object '{}'", name_, path));
}

Component& SceneObject::Add(const ComponentKind& kind) {
    if (kind.needsRect) EnsureRectTransform();
    // Attach calls no callbacks; OnCreate and OnEnable come from the Refresh below, when the
    // component is fully connected.
    Component& component = Attach(kind);
    Lifecycle::Instance().Refresh(component);
    return component;
}

Component& SceneObject::Attach(const ComponentKind& kind) {
    std::unique_ptr<Component> component(kind.create());
    // The constructor has already run without arguments, so a component can't use its object
    // there, but can from OnCreate on.
    component->object_ = this;
    component->kind_ = &kind;
    // Compares the exact class. The pointer stays valid as long as the object, because
    // RequireNotRect forbids destroying this component alone.
    if (&kind == &KindOf<RectTransform>()) rect_ = static_cast<RectTransform*>(component.get());
    components_.push_back(std::move(component));
    // Must follow push_back, because UpdateRealTime looks for the Canvas among the components.
    if (&kind == &KindOf<Canvas>()) UpdateRealTime();
    return *components_.back();
}

RectTransform& SceneObject::GetRectTransform() const {
    if (!rect_) Detail::ThrowMissing(*this, typeid(RectTransform));
    return *rect_;
}

RectTransform& SceneObject::EnsureRectTransform() {
    if (!rect_) Add<RectTransform>();
    return *rect_;
}

void SceneObject::SetLocalPosition(const Vec3& position) {
    // With a RectTransform, LocalToWorld overwrites x and y of position_, so the anchor has to
    // move as well: going from (10, 5) to (14, 5) adds (4, 0). The difference must be taken before
    // position_ changes.
    if (rect_) rect_->anchoredPosition_ += Vec2(position - LocalPosition());
    position_ = position;
    TransformChanged();
}

void SceneObject::SetLocalRotation(const Quat& rotation) {
    rotation_ = rotation;
    TransformChanged();
}

void SceneObject::SetLocalScale(const Vec3& scale) {
    if (scale == scale_) return;
    scale_ = scale;
    TransformChanged();
}

// If this transform is invalid, those of its children are, too.
void SceneObject::TransformChanged() {
    if (!transformValid_) return;
    transformValid_ = false;
    for (auto& child : children_) child->TransformChanged();
}

const Mat4& SceneObject::LocalToWorld() const {
    if (!transformValid_) {
        // Validates the parents first. A valid object thus has valid parents, which is why
        // TransformChanged may stop at an invalid one.
        const Mat4* parent = parent_ ? &parent_->LocalToWorld() : nullptr;
        if (rect_) position_ = Vec3(rect_->UpdateRect(), position_.z);
        // Scales, then rotates, then moves. Unrotated, with scale 2 and position (5, 0, 0), the
        // local point (1, 0, 0) ends up at (7, 0, 0).
        Mat4 local = glm::mat4_cast(rotation_);
        local[0] *= scale_.x;
        local[1] *= scale_.y;
        local[2] *= scale_.z;
        local[3] = Vec4(position_, 1);
        localToWorld_ = parent ? *parent * local : local;
        transformValid_ = true;
    }
    return localToWorld_;
}

Quat SceneObject::Rotation() const {
    Quat rotation = rotation_;
    for (const SceneObject* parent = parent_; parent; parent = parent->parent_) {
        // Under an unrotated parent with a scale of -1 in x, a turn of 30 degrees around z becomes
        // one of -30.
        rotation = parent->rotation_ * Mirrored(rotation, parent->scale_);
    }
    return rotation;
}

// Multiplies axis by axis, without regard to rotations: (2, 1, 1) under (3, 3, 1) gives (6, 3, 1).
Vec3 SceneObject::Scale() const { return parent_ ? parent_->Scale() * scale_ : scale_; }

void SceneObject::SetPosition(const Vec3& position) {
    SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

void SceneObject::SetRotation(const Quat& rotation) {
    // Reverses Rotation(): takes off the parents' rotation, then mirrors by their combined scale,
    // which undoes the mirroring done there.
    SetLocalRotation(parent_ ? Mirrored(glm::inverse(parent_->Rotation()) * rotation, parent_->Scale()) : rotation);
}

Vec3 SceneObject::ToWorld(const Vec3& local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }

// Goes from parent to parent instead of inverting the matrix, because an object that is scaled to 0 has no inverse.
Vec3 SceneObject::ToLocal(const Vec3& world) const {
    const Vec3 inParent = parent_ ? parent_->ToLocal(world) : world;
    // Undoes the steps of LocalToWorld in reverse: with position 5 and scale 2, 7 becomes 2 and
    // then 1. An axis scaled to 0 yields 0.
    return SafelyDivided(glm::inverse(rotation_) * (inParent - LocalPosition()), scale_);
}

void Detail::Grow(std::vector<std::ptrdiff_t>& offsets, std::size_t kind, std::ptrdiff_t value) {
    // The kind must lie beyond the end, or resize would shorten the table. With 2 entries and kind
    // 4, entries 2 to 4 are filled with the value.
    offsets.resize(kind + 1, value);
}

void Detail::ThrowMissing(const SceneObject& object, const std::type_info& component) {
    const std::string whole = TypeName(component);
    // Strips the namespace: Engine::Canvas becomes Canvas. Without a colon, npos + 1 is 0 and the
    // whole name stays.
    throw std::invalid_argument("'" + object.Name() + "' has no " + whole.substr(whole.rfind(':') + 1));
}

// Queues the object until DeleteDestroyed runs, while DestroyNow calls the callbacks before it
// returns and leaves just the freeing for later.
void Destroy(SceneObject& object) { Lifecycle::Instance().DestroyLater(object); }
void DestroyNow(SceneObject& object) { Lifecycle::Instance().DestroyNow(object); }

}  // namespace Engine
