/*
 * Finds the method of a component that a text names. ReadField looks in a given node if the text
 * has a path, otherwise in the object and its parents, and last in all objects of the file. Each
 * of these searches ends in Operation::Find, which asks components for their operations through
 * Fields. If nothing is found, the error lists the names that were within reach.
 */
#include "engine/templates/Operation.h"

#include <fmt/format.h>

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Names.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/FileScope.h"

namespace Engine {

namespace {

struct OperationLister final : FieldReader {
    void OnOperation(std::string_view name, Operation::Method method) override { all.emplace_back(name, method); }
    std::vector<std::pair<std::string_view, Operation::Method>> all;
};

// The nearest object wins, so a name that several parents have isn't ambiguous here.
Operation FindInParents(const SceneObject* object, std::string_view name) {
    for (; object; object = object->Parent()) {
        if (const Operation found = Operation::Find(*object, name)) return found;
    }
    return {};
}

Operation FindInFile(const FileScope& file, std::string_view name) {
    Operation only;
    for (auto& [objectName, object] : file.Objects()) {
        const Operation found = Operation::Find(*object, name);
        // Goes on after the first match, because a second one has to be an error: the order of
        // objects in a file shouldn't decide which is called.
        if (found && only) {
            throw std::invalid_argument(fmt::format("several nodes have '{}'; say which: \"Node/{}\"", name, name));
        }
        if (found) only = found;
    }
    return only;
}

[[noreturn]] void ThrowMissing(const FieldData& data) {
    OperationLister known;
    const auto list = [&](const SceneObject& object) {
        for (auto& component : object.Components()) component->Fields(known);
    };
    for (const SceneObject* object = data.object; object; object = object->Parent()) list(*object);
    for (auto& [name, object] : data.scope->Objects()) list(*object);
    std::vector<std::string_view> names;
    for (auto& [name, method] : known.all) names.push_back(name);
    throw std::invalid_argument(UnknownNameMessage("operation", *data.text, names));
}

}  // namespace

Operation Operation::Find(const SceneObject& object, std::string_view name) {
    const std::size_t dot = name.find('.');
    const ComponentKind* kind = dot == name.npos ? nullptr : ComponentKind::Find(name.substr(0, dot));
    // A prefix that is no component can't match, so the name isn't tried without it.
    if (!kind && dot != name.npos) return {};
    for (auto& component : object.Components()) {
        // A base class as prefix also finds components derived from it.
        if (kind && !kind->isBaseOf(*component)) continue;
        OperationLister operations;
        component->Fields(operations);
        for (auto& [known, method] : operations.all) {
            // For "LoadingOverlay.Close" dot is 14, and the comparison is with "Close". Without a
            // dot, npos + 1 wraps to 0, which leaves the whole name.
            if (known == name.substr(dot + 1)) return {*component, method};
        }
    }
    return {};
}

// Only the owner differs between copies; the method pointer stays valid for each of them.
void Relink(Operation& operation, const CloneMap& clones) { Relink(operation.owner_, clones); }

void ReadField(Operation& operation, const FieldData& data) {
    const FieldData& value = data.Value();
    const std::string_view text = *value.text;
    if (const auto [object, method] = SplitPath(text); !object.empty()) {
        operation = Operation::Find(value.scope->Require(object), method);
    } else {
        operation = FindInParents(value.object, text);
        if (!operation) operation = FindInFile(*value.scope, text);
    }
    if (!operation) ThrowMissing(value);
}

}  // namespace Engine
