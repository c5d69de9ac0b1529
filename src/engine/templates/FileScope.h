#pragma once

#include <cstddef>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/templates/FieldData.h"
#include "engine/templates/SourceFile.h"

namespace Engine {

struct ContentCheck;

// Shared by all files that are read for one template, scene or clip.
struct ReadContext {
    const ContentCheck* check = nullptr;  // null unless all content is being checked
    std::vector<std::string> errors;
};

// One use of a file: its parameters with their values, and the objects that names refer to. A template that is used
// twice has two scopes.
class FileScope {
public:
    // `use` is the element of the file `user` that uses or extends this file. Both are empty for the file that is read
    // first.
    FileScope(const SourceFile& file, ReadContext& context, const FileScope* user = nullptr, pugi::xml_node use = {});

    const SourceFile& File() const { return file_; }
    const ContentCheck* Check() const { return context_.check; }
    void Report(std::ptrdiff_t offset, std::string_view message) const;
    // Whether this scope is of the file, or was opened by one that is. Finds templates that contain themselves.
    bool IsInside(const SourceFile& file) const;

    std::vector<std::string_view> ParameterNames() const;
    // Takes over the objects and the unset parameters of the template that this one extends.
    void Inherit(const FileScope& extended);

    // Reads an element or attribute of the object, with parameters replaced by their values. An attribute that consists
    // of one empty parameter counts as not given.
    FieldData ReadElement(pugi::xml_node element, SceneObject* object) const;
    std::optional<FieldData> ReadAttribute(pugi::xml_node element, pugi::xml_attribute attribute,
                                           SceneObject* object) const;
    // Value of an attribute; empty if there is none.
    std::string Text(pugi::xml_node element, const char* attribute) const;

    // Sets the object of the template's outermost element. It can be found by the file's name.
    void SetRoot(SceneObject& root) { root_ = &root; }
    void AddObject(const std::string& name, SceneObject& object);
    using NamedObject = std::pair<std::string, SceneObject*>;
    const std::vector<NamedObject>& Objects() const { return objects_; }
    // Finds an object by its name or path. Throws unless there is exactly one.
    SceneObject& Require(std::string_view path) const;

private:
    FieldData EmptyField(pugi::xml_node element, std::string name, SceneObject* object) const;
    std::optional<FieldData> GivenValue(const std::string& parameter) const;
    const FieldData* FindSingleParameter(std::string_view text) const;  // if the text is "{name}"
    std::string ReplaceParameters(std::string text, std::ptrdiff_t offset) const;

    const SourceFile& file_;
    ReadContext& context_;
    const FileScope* user_;
    pugi::xml_node use_;
    std::map<std::string, FieldData, std::less<>> parameters_;
    SceneObject* root_ = nullptr;
    std::vector<NamedObject> objects_;
};

}  // namespace Engine
