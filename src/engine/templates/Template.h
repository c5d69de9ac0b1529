#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldData.h"

namespace Engine {

class ObjectPrototype;

// What objects are made from: a file of content/templates, read once, on first use. Copies stand for the same template.
class Template {
public:
    Template() = default;

    // "ui/buttons/Green". Throws for a missing file; using a wrong one throws a TemplateError, with file and line.
    static Template Load(std::string_view path);
    static std::vector<std::string> PathsOfAll();

    explicit operator bool() const { return data_ != nullptr; }
    const std::string& Path() const;
    // One that is never active, to look at what copies will be like.
    const SceneObject& Prototype() const;

    friend bool operator==(const Template&, const Template&) = default;

private:
    friend SceneObject& Instantiate(const Template& original, SceneObject* parent);
    struct Data;
    static inline std::map<std::string, std::shared_ptr<Data>, std::less<>> loaded_;

    static void ForgetAll();
    const ObjectPrototype& Read() const;

    std::shared_ptr<Data> data_;
};

// A template whose root has a T.
template <class T>
class TemplateOf : public Template {
public:
    TemplateOf() = default;
    explicit TemplateOf(Template any) : Template(std::move(any)) {}
    const T& Prototype() const { return Template::Prototype().template Require<T>(); }
};

// Makes an object with all below it; its components have had OnCreate and OnEnable when it returns.
// Without a parent it becomes a root of the active scene.
SceneObject& Instantiate(const Template& original, SceneObject* parent = nullptr);
template <class T>
T& Instantiate(const TemplateOf<T>& original, SceneObject* parent = nullptr) {
    return Instantiate(static_cast<const Template&>(original), parent).template Require<T>();
}

void ReadField(Template& field, const FieldData& data);
template <class T>
void ReadField(TemplateOf<T>& field, const FieldData& data) {
    ReadField(static_cast<Template&>(field), data);
    if (data.IsCheck()) field.Prototype();  // throws if there is no T
}

}  // namespace Engine
