#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/files/AssetFiles.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldData.h"

namespace Engine {

class ObjectPrototype;

// A description of objects that can be created many times: a file of content/templates, which is read on first use.
// Copies refer to the same template.
class Template {
public:
    Template() = default;

    static constexpr AssetFiles Files{"template", "templates/", ".xml"};
    // Takes "ui/buttons/Green". Throws if there is no such file. If the file has errors, its first use throws a
    // TemplateError.
    static Template Require(std::string_view path);

    explicit operator bool() const { return bool(data_); }
    const std::string& Path() const;
    // An inactive object with the template's values, to look at before creating copies.
    const SceneObject& Prototype() const;

    friend bool operator==(const Template&, const Template&) = default;

private:
    friend SceneObject& Instantiate(const Template& original, SceneObject* parent);
    struct Data;
    const ObjectPrototype& Read() const;

    Ref<Data> data_;
};

// A template whose outermost object has a component T.
template <class T>
class TemplateOf : public Template {
public:
    TemplateOf() = default;
    explicit TemplateOf(Template any) : Template(std::move(any)) {}
    const T& Prototype() const { return Template::Prototype().template Require<T>(); }
};

// Creates an object with all its children, and calls OnCreate and OnEnable of their components. Without a parent it
// becomes a root of the active scene.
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
