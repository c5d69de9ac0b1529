#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace Engine {

class TemplateData;

// What objects are made from: a file of content/templates, read once. Copies stand for the same template.
class Template {
public:
    Template() = default;

    // "ui/buttons/Green". Throws TemplateError, with file and line, for a template that is missing or wrong.
    static Template Load(std::string_view path);

    explicit operator bool() const { return data_ != nullptr; }
    const std::string& Path() const;
    // One that is never active, to look at what copies will be like.
    const SceneObject& Prototype() const;

    friend bool operator==(const Template&, const Template&) = default;

private:
    friend class TemplateBuilder;
    std::shared_ptr<TemplateData> data_;
};

// A template whose root has a T.
template <class T>
class TemplateOf : public Template {
public:
    TemplateOf() = default;
    explicit TemplateOf(Template untyped) : Template(std::move(untyped)) {}
    const T& Prototype() const { return *Template::Prototype().Get<T>(); }
};

// Makes an object with all below it; its components have had OnCreate and OnEnable when it returns.
// Without a parent it becomes a root of the active scene.
SceneObject& Instantiate(const Template& original, SceneObject* parent = nullptr);
template <class T>
T& Instantiate(const TemplateOf<T>& original, SceneObject* parent = nullptr) {
    return *Instantiate(static_cast<const Template&>(original), parent).template Get<T>();
}

}  // namespace Engine
