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

// Makes the objects that a template or scene describes, in no tree yet. First it builds the tree, with all that comes
// from files which are used or extended; then it sets fields, because these may name whatever stands in their file.
class TemplateBuilder {
public:
    explicit TemplateBuilder(const ContentCheck* check = nullptr) : reading_{check, {}} {}

    // Once for each builder. Throws a TemplateError that tells all faults, or another exception for a missing file.
    std::unique_ptr<SceneObject> BuildTemplate(const std::string& path);
    std::vector<std::unique_ptr<SceneObject>> BuildScene(const std::string& name);

private:
    const SourceFile& Load(const std::string& path);
    // The file that an attribute of the element names. None, after a fault was reported, if it can't be read.
    FileScope* Open(pugi::xml_node element, const char* attribute, const FileScope& user);

    // False if something in the file is wrong; what is built on it is not judged then.
    bool ReadTemplate(FileScope& scope, SceneObject& root);
    // `inner` is the file that the object came from, if it is another one: <into> looks for names there.
    void ReadObject(pugi::xml_node element, FileScope& scope, SceneObject& object, const FileScope* inner);
    void ReadAttributes(pugi::xml_node element, FileScope& scope, SceneObject& object, const FileScope* inner);
    // `earlier` counts the components of this class that stood before in the same element; `inherited` all that the
    // object had before that element.
    void ReadComponent(pugi::xml_node element, FileScope& scope, SceneObject& object, std::size_t earlier,
                       std::size_t inherited);
    void ReadUse(pugi::xml_node element, FileScope& scope, SceneObject& parent);
    void ReadInto(pugi::xml_node element, FileScope& scope, const FileScope& inner);
    static std::size_t FindComponentIndex(const ComponentKind& kind, SceneObject& object, std::size_t earlier,
                                          std::size_t inherited);
    static SceneObject& AddChild(std::string name, FileScope& scope, SceneObject& parent);
    void ApplySettings();

    Reading reading_;
    std::map<std::string, SourceFile> files_;
    std::vector<std::unique_ptr<FileScope>> scopes_;

    // What a file says of an object: an attribute, or an element with the fields of a component.
    struct Setting {
        SceneObject* object;
        const NodeAttributes::Attribute* attribute = nullptr;
        FieldData data = {};  // of the attribute
        std::size_t component = 0;
        pugi::xml_node element = {};
        const FileScope* scope = nullptr;
    };
    std::vector<Setting> settings_;
};

}  // namespace Engine
