#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FileScope.h"
#include "engine/templates/NodeAttribute.h"
#include "engine/templates/SourceFile.h"

namespace Engine {

// Creates the objects that a template or scene describes, without activating them. First it creates the whole tree,
// including templates that the file uses or extends; then it sets fields, because these may refer to any object of
// their file.
class TemplateBuilder {
public:
    explicit TemplateBuilder(const ContentCheck* check = nullptr) : context_{check, {}} {}

    // Each builder can build only once. Throws a TemplateError with all errors, or std::invalid_argument if the file
    // doesn't exist.
    std::unique_ptr<SceneObject> BuildTemplate(const std::string& path);
    std::vector<std::unique_ptr<SceneObject>> BuildScene(const std::string& name);

private:
    const SourceFile& RequireFile(const std::string& path);
    // Opens the file that an attribute names. If it can't be read, reports an error and returns null.
    FileScope* Open(pugi::xml_node element, const char* attribute, const FileScope& user);

    // False if the file has errors. Then nothing that builds on it is read, to avoid follow-up errors.
    bool ReadTemplate(FileScope& scope, SceneObject& root);
    // `inner` is the used or extended file that created the object, if any. <into> looks up names there.
    void ReadObject(pugi::xml_node element, FileScope& scope, SceneObject& object, const FileScope* inner);
    void ReadAttributes(pugi::xml_node element, FileScope& scope, SceneObject& object, const FileScope* inner);
    // `earlier` is the number of components of this class before it in the same element, `inherited` the number of
    // components that the object had before that element.
    void ReadComponent(pugi::xml_node element, FileScope& scope, SceneObject& object, std::size_t earlier,
                       std::size_t inherited);
    void ReadUse(pugi::xml_node element, FileScope& scope, SceneObject& parent);
    void ReadInto(pugi::xml_node element, FileScope& scope, const FileScope& inner);
    static std::size_t FindComponentIndex(const ComponentKind& kind, SceneObject& object, std::size_t earlier,
                                          std::size_t inherited);
    static SceneObject& AddChild(std::string name, FileScope& scope, SceneObject& parent);
    void ApplySettings();

    ReadContext context_;
    std::map<std::string, SourceFile> files_;
    std::vector<std::unique_ptr<FileScope>> scopes_;

    // An attribute of an object, or an element with the fields of a component, to be applied when the tree is complete.
    struct Setting {
        SceneObject* object;
        const NodeAttributes::Attribute* attribute = nullptr;
        FieldData data = {};        // value of the attribute
        std::size_t component = 0;  // index into the object's components
        pugi::xml_node element = {};
        const FileScope* scope = nullptr;
    };
    std::vector<Setting> settings_;
};

}  // namespace Engine
