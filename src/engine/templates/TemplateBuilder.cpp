/*
 * Builds objects from XML in two passes. The first creates objects and components while it reads
 * the elements, and notes in settings_ what has to be set. The second, ApplySettings, sets the
 * values in the order in which they were noted; by then all objects exist, so a field can name one
 * that comes later in the file. A template that is used or extended is read before the elements
 * that change it, so their values win. Errors are collected in context_ and thrown together at the
 * end.
 */
#include "engine/templates/TemplateBuilder.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <exception>

#include "engine/base/Names.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/NodeAttribute.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateError.h"

namespace Engine {

namespace {

bool IsComponent(pugi::xml_node element) { return std::isupper(static_cast<unsigned char>(element.name()[0])); }

// Attributes that belong to the element itself, and the parameters of the file that it uses or extends. All others are
// node attributes.
std::vector<std::string_view> OwnAttributes(std::string_view element, const FileScope* inner) {
    // These two take no parameters, even inside an element that does. A <use> of a template with
    // the parameter `label` has `label`, `template` and `name`.
    if (element == "node" || element == "into") return {"name"};
    std::vector<std::string_view> names = inner ? inner->ParameterNames() : std::vector<std::string_view>();
    names.push_back(element == "use" ? "template" : "extends");
    names.push_back(element == "use" ? "name" : "params");
    return names;
}

}  // namespace

std::unique_ptr<SceneObject> TemplateBuilder::BuildTemplate(const std::string& path) {
    FileScope scope(RequireFile(path), context_);
    auto root = SceneObject::CreateDetached(scope.File().Name());
    // The result isn't needed, because ApplySettings throws if there were errors.
    ReadTemplate(scope, *root);
    ApplySettings();
    return root;
}

std::vector<std::unique_ptr<SceneObject>> TemplateBuilder::BuildScene(const std::string& name) {
    const SourceFile file(Scene::Files, name);
    FileScope scope(file, context_);
    // Stands in for the parent that the scene's nodes don't have, so that they can be read like
    // the children of any object.
    auto holder = SceneObject::CreateDetached({});
    ReadObject(file.Root(), scope, *holder, nullptr);
    // Comes before ApplySettings, which throws this error along with the others.
    if (!holder->Components().empty() || file.Root().first_attribute()) {
        scope.Report(file.Root().offset_debug(), "a scene can have only nodes, no components or attributes of its own");
    }
    ApplySettings();
    std::vector<std::unique_ptr<SceneObject>> roots;
    while (!holder->children_.empty()) {
        roots.push_back(holder->children_.Take(0));
        // The holder is destroyed on return, so its former children must not point to it. Taking
        // the first child each time keeps the order of the file.
        roots.back()->parent_ = nullptr;
    }
    return roots;
}

const SourceFile& TemplateBuilder::RequireFile(const std::string& path) {
    // Parses a file once per builder, however often it is used. If that throws, nothing is stored.
    return files_.try_emplace(path, Template::Files, path).first->second;
}

// Returns null if the file can't be used; the error is then already reported, so callers only have
// to stop.
FileScope* TemplateBuilder::Open(pugi::xml_node element, const char* attribute, const FileScope& user) {
    const std::string path = user.Text(element, attribute);
    try {
        const SourceFile& file = RequireFile(path);
        // Without this, a template that uses itself, directly or through others, would be read
        // without end.
        if (user.IsInside(file)) throw std::invalid_argument(fmt::format("'{}' would contain itself", path));
        // Settings keep pointers to scopes until ApplySettings. The unique_ptr keeps a scope at
        // its address when scopes_ grows.
        return scopes_.emplace_back(std::make_unique<FileScope>(file, context_, &user, element)).get();
    } catch (const TemplateError& error) {
        context_.errors.push_back(error.what());  // already has file and line
    } catch (const std::exception& error) {
        user.Report(element.offset_debug(), error.what());
    }
    return nullptr;
}

bool TemplateBuilder::ReadTemplate(FileScope& scope, SceneObject& root) {
    const std::size_t errorsBefore = context_.errors.size();
    const pugi::xml_node element = scope.File().Root();
    FileScope* extended = nullptr;
    if (element.attribute("extends")) {
        extended = Open(element, "extends", scope);
        if (!extended) return false;
        // The extended template goes into the same root object, and may extend another one in
        // turn. Its settings are noted first.
        if (!ReadTemplate(*extended, root)) return false;
        scope.Inherit(*extended);
    }
    scope.SetRoot(root);
    ReadObject(element, scope, root, extended);
    // Compares counts, because errors from elsewhere may be there already: 2 before and 2 after
    // means that this template had none.
    return context_.errors.size() == errorsBefore;
}

// Reads components before attributes, because attributes set fields of components.
void TemplateBuilder::ReadObject(pugi::xml_node element, FileScope& scope, SceneObject& object,
                                 const FileScope* inner) {
    // Components that a used or extended template has put here. Only these can be replaced by a
    // derived one.
    const std::size_t inherited = object.Components().size();
    std::map<std::string_view, std::size_t> seen;
    for (pugi::xml_node child : element) {
        const std::string_view name = child.name();
        if (IsComponent(child)) {
            // Passes how many elements of this name came before: 0 for the first <Sound>, 1 for
            // the second.
            ReadComponent(child, scope, object, seen[name]++, inherited);
        } else if (name == "node") {
            ReadObject(child, scope, AddChild(scope.Text(child, "name"), scope, object), nullptr);
        } else if (name == "use") {
            ReadUse(child, scope, object);
        } else if (name == "into" && inner) {
            ReadInto(child, scope, *inner);
        } else {
            scope.Report(child.offset_debug(),
                         name == "into" ? "<into> is allowed only in a <use> or in a template that extends another"
                                        : fmt::format("<{}> is neither <node>, <use>, <into> nor a component, whose "
                                                      "name begins with a capital letter",
                                                      name));
        }
    }
    ReadAttributes(element, scope, object, inner);
}

void TemplateBuilder::ReadAttributes(pugi::xml_node element, FileScope& scope, SceneObject& object,
                                     const FileScope* inner) {
    std::vector<std::string_view> own = OwnAttributes(element.name(), inner);
    for (pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        if (std::count(own.begin(), own.end(), name)) continue;
        const NodeAttributes::Attribute* known = NodeAttributes::Find(name);
        if (!known) {
            std::vector<std::string_view> all = NodeAttributes::Names();
            all.insert(all.end(), own.begin(), own.end());
            scope.Report(element.offset_debug(), fmt::format("<{}> has no '{}'; it has {}", element.name(), name,
                                                             Nearest(name, all, all.size())));
            continue;
        }
        auto data = scope.ReadAttribute(element, attribute, &object);
        if (!data) continue;
        // The component is added now, but its value is set only in ApplySettings, after the fields
        // that the element's components set.
        if (known->prepare) known->prepare(object);
        settings_.push_back({.object = &object, .attribute = known, .data = std::move(*data)});
    }
}

void TemplateBuilder::ReadComponent(pugi::xml_node element, FileScope& scope, SceneObject& object, std::size_t earlier,
                                    std::size_t inherited) {
    const ComponentKind* kind = ComponentKind::Find(element.name());
    if (!kind) {
        return scope.Report(element.offset_debug(),
                            UnknownNameMessage("component", element.name(), ComponentKind::Names()));
    }
    const std::size_t index = FindComponentIndex(*kind, object, earlier, inherited);
    // Notes an index and no pointer, because the component at that index may still be replaced by
    // one of a derived class.
    settings_.push_back({.object = &object, .component = index, .element = element, .scope = &scope});
}

// Index of the component that an element refers to; it is added if there is none. The second <Sound> of an element is
// the second Sound of the object. A component whose class derives from one of the extended template replaces that one
// and keeps its fields.
std::size_t TemplateBuilder::FindComponentIndex(const ComponentKind& kind, SceneObject& object, std::size_t earlier,
                                                std::size_t inherited) {
    auto& components = object.components_;
    for (std::size_t i = 0; i < components.size(); ++i) {
        // The count goes down only at components of this very kind. With Sound, Rect, Sound and
        // earlier = 1, index 0 lowers it to 0 and index 2 is returned.
        if (&components[i]->Kind() == &kind && earlier-- == 0) return i;
    }
    // Comes before Attach, because the code below takes the last component for the added one.
    if (kind.needsRect) object.EnsureRectTransform();
    Component& added = object.Attach(kind);
    for (std::size_t i = 0; i < inherited; ++i) {
        const ComponentKind& other = components[i]->Kind();
        // A component of the same kind isn't replaced: the object is meant to have one more of it.
        if (&other == &kind || !other.isBaseOf(added)) continue;
        // With Rect, Button, Sound and a new component derived from Button, the new one moves from
        // index 3 to 1 and Button is dropped from the end. Other indices stay valid, and settings
        // noted for Button now reach its replacement.
        std::swap(components[i], components.back());
        components.pop_back();
        return i;
    }
    return components.size() - 1;
}

void TemplateBuilder::ReadUse(pugi::xml_node element, FileScope& scope, SceneObject& parent) {
    FileScope* used = Open(element, "template", scope);
    std::string name = scope.Text(element, "name");
    // A <use> of "ui/buttons/Green" without a name is called "Green".
    if (name.empty() && used) name = used->File().Name();
    SceneObject& object = AddChild(std::move(name), scope, parent);
    // The object exists even if its template has errors, but its content is then skipped, since it
    // may refer to parts that are missing.
    if (used && ReadTemplate(*used, object)) ReadObject(element, scope, object, used);
}

void TemplateBuilder::ReadInto(pugi::xml_node element, FileScope& scope, const FileScope& inner) {
    SceneObject* object = nullptr;
    try {
        // The name is looked up in the template that is used or extended, while the content below
        // is read in the scope of the file that has the <into>.
        object = &inner.Require(scope.Text(element, "name"));
    } catch (const std::invalid_argument& error) {
        return scope.Report(element.offset_debug(), error.what());
    }
    ReadObject(element, scope, *object, &inner);
}

SceneObject& TemplateBuilder::AddChild(std::string name, FileScope& scope, SceneObject& parent) {
    SceneObject& child = SceneObject::AddToTree(SceneObject::CreateDetached(name), &parent, nullptr);
    scope.AddObject(name, child);
    return child;
}

void TemplateBuilder::ApplySettings() {
    // After errors in reading, the tree may be incomplete, and setting values would only add
    // errors that follow from the first ones.
    if (!context_.errors.empty()) settings_.clear();
    for (const Setting& setting : settings_) {
        // Without an attribute, the setting is a component's element, whose fields are read only
        // now.
        if (!setting.attribute) {
            Component& component = *setting.object->Components()[setting.component];
            SetFields(component, setting.scope->ReadElement(setting.element, setting.object));
            continue;
        }
        try {
            setting.attribute->set(*setting.object, setting.data);
        } catch (const std::exception& error) {
            // Goes on with the next setting, so that one run shows the errors of several
            // attributes.
            setting.data.Report(setting.data.name + ": " + error.what());
        }
    }
    if (!context_.errors.empty()) throw TemplateError(fmt::format("{}", fmt::join(context_.errors, "\n")));
}

}  // namespace Engine
