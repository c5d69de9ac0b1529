#pragma once

#include <cstddef>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/templates/CloneMap.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

// A tree of objects that is never active, from which a template's copies are created. Its fields are collected once, so
// that creating a copy is mostly a list of assignments.
class ObjectPrototype {
public:
    explicit ObjectPrototype(std::unique_ptr<SceneObject> root);

    const SceneObject& Root() const { return *root_; }
    // Creates an active copy. Without a parent it becomes a root of the active scene.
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
    std::vector<Field> fields_;                             // fields of all components
    std::unordered_map<const void*, std::size_t> indices_;  // of objects and components, by address; see CloneMap
    std::size_t objectCount_ = 0;
    std::size_t componentCount_ = 0;
};

}  // namespace Engine
