#pragma once

#include <cstddef>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/templates/CloneMap.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

// A tree of objects that never comes to life, from which copies are made. Where its fields stand is looked up once, so
// that a copy is little more than a list of assignments.
class ObjectPrototype {
public:
    explicit ObjectPrototype(std::unique_ptr<SceneObject> root);

    const SceneObject& Root() const { return *root_; }
    // Makes a copy that lives; without a parent it becomes a root of the active scene.
    SceneObject& Copy(SceneObject* parent) const;

private:
    struct Field {
        const void* value;
        const FieldType* type;
    };
    class FieldFinder;
    class FieldCopier;

    void IndexFields(SceneObject& object);
    static std::unique_ptr<SceneObject> CopyTree(const SceneObject& object, CloneMap& clones);

    std::unique_ptr<SceneObject> root_;
    std::vector<Field> fields_;                             // of all components, one after the other
    std::unordered_map<const void*, std::size_t> indices_;  // of objects and of components, each counted for themselves
    std::size_t objectCount_ = 0;
    std::size_t componentCount_ = 0;
};

}  // namespace Engine
