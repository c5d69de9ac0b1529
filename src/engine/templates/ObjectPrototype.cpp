/*
 * Makes copies of a detached tree of objects without asking again how its fields look. The
 * constructor walks the tree once and records the address and type of each field that the
 * components name, in visiting order. Copy first builds a whole tree of components without values
 * in the same order, then goes through the recorded list once to fill them, and only then puts the
 * result into the scene and refreshes it.
 */
#include "engine/templates/ObjectPrototype.h"

#include <stdexcept>
#include <utility>

#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

[[noreturn]] void ThrowChanged() {
    throw std::logic_error("a component's Fields has to name the same fields each time");
}

}  // namespace

class ObjectPrototype::FieldFinder final : public FieldReader {
public:
    explicit FieldFinder(std::vector<Field>& found) : found_(found) {}

private:
    void OnField(std::string_view, void* field, const FieldType& type) override { found_.push_back({field, &type}); }

    std::vector<Field>& found_;
};

class ObjectPrototype::FieldCopier final : public FieldReader {
public:
    FieldCopier(const std::vector<Field>& originals, const CloneMap& clones) : originals_(originals), clones_(clones) {}

    void CopyAll() {
        for (Component* component : clones_.components) component->Fields(*this);
        if (next_ != originals_.size()) ThrowChanged();
    }

private:
    void OnField(std::string_view, void* field, const FieldType& type) override {
        // With 3 recorded fields, a fourth one stops here before the list is read past its end. A
        // field of another type stops before its value is copied as the wrong type; types are
        // compared by address.
        if (next_ == originals_.size() || originals_[next_].type != &type) ThrowChanged();
        type.copy(field, originals_[next_++].value);
        type.relink(field, clones_);
    }

    const std::vector<Field>& originals_;
    const CloneMap& clones_;
    std::size_t next_ = 0;
};

ObjectPrototype::ObjectPrototype(std::unique_ptr<SceneObject> root) : root_(std::move(root)) { IndexFields(*root_); }

// Visits the tree in the same order as CopyTree.
void ObjectPrototype::IndexFields(SceneObject& object) {
    FieldFinder finder(fields_);
    indices_.emplace(&object, objectCount_++);
    for (auto& component : object.Components()) {
        // The cast gives the address of the complete component, whichever base class a pointer to
        // it has. Objects and components are counted apart, so both start at 0.
        indices_.emplace(dynamic_cast<const void*>(component.get()), componentCount_++);
        component->Fields(finder);
    }
    for (auto& child : object.Children()) IndexFields(*child);
}

SceneObject& ObjectPrototype::Copy(SceneObject* parent) const {
    CloneMap clones{indices_, {}, {}};
    clones.objects.reserve(objectCount_);
    clones.components.reserve(componentCount_);
    auto root = CopyTree(*root_, clones);
    // Needs the complete tree, because relink may look for an object that comes later than the
    // field.
    FieldCopier(fields_, clones).CopyAll();
    SceneObject& object = SceneObject::AddNewToTree(std::move(root), parent);
    Lifecycle::Instance().Refresh(object);
    return object;
}

std::unique_ptr<SceneObject> ObjectPrototype::CopyTree(const SceneObject& object, CloneMap& clones) {
    auto copy = object.CopyWithoutChildren();
    clones.objects.push_back(copy.get());
    for (auto& component : object.Components()) clones.components.push_back(&copy->Attach(component->Kind()));
    for (auto& child : object.Children()) SceneObject::AddToTree(CopyTree(*child, clones), copy.get(), nullptr);
    return copy;
}

}  // namespace Engine
