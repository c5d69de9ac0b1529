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

// What the files share that are read together.
struct Reading {
    const ContentCheck* check = nullptr;
    std::vector<std::string> faults;
};

// A file as it is read for one use of it: the parameters that it was given, and what names mean in it.
class FileScope {
public:
    // The element `use` of the file `user` uses or extends this file. What is read for its own sake has neither.
    FileScope(const SourceFile& file, Reading& reading, const FileScope* user = nullptr, pugi::xml_node use = {});

    const SourceFile& File() const { return file_; }
    const ContentCheck* Check() const { return reading_.check; }
    void Report(std::ptrdiff_t offset, std::string_view message) const;
    // Whether it is this file, or one that this reading serves.
    bool Serves(const SourceFile& file) const;

    std::vector<std::string_view> ParameterNames() const;
    // What an extended file leaves open is open to the users of this one too, and its names can be used here.
    void Inherit(const FileScope& extended);

    // What an element, or one of its attributes, says of the object. An attribute with nothing but a parameter that is
    // empty says nothing.
    FieldData ReadElement(pugi::xml_node element, SceneObject* object) const;
    std::optional<FieldData> ReadAttribute(pugi::xml_node element, pugi::xml_attribute attribute,
                                           SceneObject* object) const;
    // Of an attribute; empty if it isn't there.
    std::string Text(pugi::xml_node element, const char* attribute) const;

    // The object of a template's outermost element, which has the name of the file.
    void SetRoot(SceneObject& root) { root_ = &root; }
    void AddObject(const std::string& name, SceneObject& object);
    using NamedObject = std::pair<std::string, SceneObject*>;
    const std::vector<NamedObject>& Objects() const { return objects_; }
    // By name or path; throws unless there is exactly one.
    SceneObject& Find(std::string_view path) const;

private:
    FieldData Blank(pugi::xml_node element, std::string name, SceneObject* object) const;
    std::optional<FieldData> Given(const std::string& parameter) const;
    const FieldData* OnlyParameter(std::string_view text) const;
    std::string Filled(std::string text, std::ptrdiff_t offset) const;

    const SourceFile& file_;
    Reading& reading_;
    const FileScope* user_;
    pugi::xml_node use_;
    std::map<std::string, FieldData, std::less<>> parameters_;
    SceneObject* root_ = nullptr;
    std::vector<NamedObject> objects_;
};

}  // namespace Engine
