/*
 * Keeps a tree of objects as a model and creates copies of it. Survey runs once and notes where
 * each field, object and component of the model is. Copy creates the bare tree, lets the new
 * components name their fields, and pairs the n-th field named with the n-th one noted. This works
 * only if Survey and CopyTree visit objects and components in the same order.
 */
#include "engine/templates/Original.h"

#include <stdexcept>
#include <utility>

#include "engine/scene/Life.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

[[noreturn]] void ThrowChanged() {
    throw std::logic_error("a component's Fields has to name the same fields each time");
}

}  // namespace

class Original::FieldFinder final : public FieldReader {
public:
    explicit FieldFinder(std::vector<Field>& found) : found_(found) {}

private:
    void OnField(std::string_view, void* field, const FieldType& type) override { found_.push_back({field, &type}); }

    std::vector<Field>& found_;
};

class Original::FieldCopier final : public FieldReader {
public:
    FieldCopier(const std::vector<Field>& originals, const Copies& copies) : originals_(originals), copies_(copies) {}

    void CopyAll() {
        for (Component* component : copies_.components) component->Fields(*this);
        // Catches components that name fewer fields than before: with 5 noted and 4 copied, next_
        // is 4 here.
        if (next_ != originals_.size()) ThrowChanged();
    }

private:
    void OnField(std::string_view, void* field, const FieldType& type) override {
        if (next_ == originals_.size() || originals_[next_].type != &type) ThrowChanged();
        type.copy(field, originals_[next_++].value);
        // Comes after the copy, which still refers to objects of the model where the field refers
        // to any.
        type.relink(field, copies_);
    }

    const std::vector<Field>& originals_;
    const Copies& copies_;
    std::size_t next_ = 0;
};

Original::Original(std::unique_ptr<SceneObject> root) : root_(std::move(root)) { Survey(*root_); }

// In the order in which CopyTree makes the copies.
void Original::Survey(SceneObject& object) {
    FieldFinder finder(fields_);
    places_.emplace(&object, objectCount_++);
    for (auto& component : object.Components()) {
        // The number is a position in copies.components, while that of an object is one in
        // copies.objects. A root with two components and a child with one gives them 0, 1 and 2.
        places_.emplace(dynamic_cast<const void*>(component.get()), componentCount_++);
        component->Fields(finder);
    }
    for (auto& child : object.Children()) Survey(*child);
}

SceneObject& Original::Copy(SceneObject* parent) const {
    Copies copies{places_, {}, {}};
    copies.objects.reserve(objectCount_);
    copies.components.reserve(componentCount_);
    auto root = CopyTree(*root_, copies);
    FieldCopier(fields_, copies).CopyAll();
    // The fields are set by now, so the objects enter the tree with their values.
    SceneObject& object = SceneObject::EnterAsNew(std::move(root), parent);
    Life::Refresh(object);
    return object;
}

std::unique_ptr<SceneObject> Original::CopyTree(const SceneObject& object, Copies& copies) {
    auto copy = object.CopyAlone();
    copies.objects.push_back(copy.get());
    for (auto& component : object.Components()) copies.components.push_back(&copy->Attach(component->Kind()));
    for (auto& child : object.Children()) SceneObject::EnterTree(CopyTree(*child, copies), copy.get(), nullptr);
    return copy;
}

}  // namespace Engine
