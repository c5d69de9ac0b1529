/*
 * Resolves parameters and object names for one use of a file. The constructor settles the value of
 * each declared parameter, asking the scopes of the files that use this one. ReadElement and
 * ReadAttribute then put these values into the fields they return. Objects become known through
 * AddObject, Inherit and SetRoot, which have to run before Require looks for them. Problems with
 * parameters are added to the shared context and reading goes on, whereas Require throws.
 */
#include "engine/templates/FileScope.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

namespace {

// A letter followed by letters and digits. Text in braces that doesn't look like this, such as
// "{0}", is left alone by ReplaceParameters.
bool IsParameterName(std::string_view text) {
    return !text.empty() && std::isalpha(static_cast<unsigned char>(text[0])) &&
           std::all_of(text.begin(), text.end(), [](unsigned char letter) { return std::isalnum(letter); });
}

// The path for error messages. It ends below the first ancestor that has no name.
std::string PathOf(const SceneObject& object) {
    const SceneObject* parent = object.Parent();
    return parent && !parent->Name().empty() ? PathOf(*parent) + '/' + object.Name() : object.Name();
}

// Adds all objects that the path leads to, one level of children per part. Siblings may share a
// name, so "Row/Icon" finds two objects if there are two rows with an icon. An empty path means
// the object itself.
void FindAll(std::string_view path, SceneObject& object, std::vector<SceneObject*>& found) {
    if (path.empty()) return found.push_back(&object);
    const auto [name, rest] = SplitOnce(path, '/');
    for (auto& child : object.Children()) {
        if (child->Name() == name) FindAll(rest, *child, found);
    }
}

}  // namespace

FileScope::FileScope(const SourceFile& file, ReadContext& context, const FileScope* user, pugi::xml_node use)
    : file_(file), context_(context), user_(user), use_(use) {
    const std::string_view declared = file.Root().attribute("params").value();
    if (declared.empty()) return;
    // In "title: Hello, size: 10", commas separate the parameters, so a default can't contain one.
    for (std::string_view parameter : Split(declared, ',')) {
        const auto [name, text] = SplitOnce(parameter, ':');
        FieldData defaultValue = EmptyField(file.Root(), std::string(Trim(name)), nullptr);
        defaultValue.text = Trim(text);
        if (!IsParameterName(defaultValue.name))
            Report(defaultValue.offset, fmt::format("'{}' is not a valid name of a parameter", defaultValue.name));
        // Every value stored here has a text, which the functions below dereference without a
        // check.
        parameters_[defaultValue.name] = GivenValue(defaultValue.name).value_or(defaultValue);
    }
}

// The value that the user of this file sets for a parameter. If that file extends this one, its own users can set it,
// too.
std::optional<FieldData> FileScope::GivenValue(const std::string& parameter) const {
    if (!user_) return {};
    // The attribute is read in the user's scope, because its text can contain parameters of that
    // file. If it consists of one empty parameter, the result is empty and the default applies.
    if (pugi::xml_attribute attribute = use_.attribute(parameter.c_str()))
        return user_->ReadAttribute(use_, attribute, nullptr);
    // If the element isn't the root of the user's file, this file is used there and not extended,
    // so only the element's own attributes count.
    if (use_ != user_->file_.Root()) return {};
    const auto inherited = user_->parameters_.find(parameter);
    // Suppose BigButton extends Button, which declares "label", and a scene contains <BigButton
    // label="OK"/>. If BigButton doesn't declare "label" itself, the question goes on to its user,
    // and Button gets "OK". If it does, its value is taken, even if that is its default.
    return inherited == user_->parameters_.end() ? user_->GivenValue(parameter) : inherited->second;
}

void FileScope::Inherit(const FileScope& extended) {
    objects_.insert(objects_.end(), extended.objects_.begin(), extended.objects_.end());
    for (const auto& [name, value] : extended.parameters_) {
        // A parameter that the root element sets is settled and isn't passed on. emplace keeps the
        // value of a parameter that this file declares, too.
        if (!file_.Root().attribute(name.c_str())) parameters_.emplace(name, value);
    }
}

std::vector<std::string_view> FileScope::ParameterNames() const {
    std::vector<std::string_view> names;
    for (const auto& [name, value] : parameters_) names.push_back(name);
    return names;
}

void FileScope::Report(std::ptrdiff_t offset, std::string_view message) const {
    context_.errors.push_back(file_.WithLocation(offset, message));
}

// Files are compared by address, so a file has to be represented by the same SourceFile each time
// it is used.
bool FileScope::IsInside(const SourceFile& file) const { return &file == &file_ || (user_ && user_->IsInside(file)); }

FieldData FileScope::EmptyField(pugi::xml_node element, std::string name, SceneObject* object) const {
    FieldData data;
    data.name = std::move(name);
    data.scope = this;
    // Attributes get the position of their element as well.
    data.offset = element.offset_debug();
    data.object = object;
    return data;
}

FieldData FileScope::ReadElement(pugi::xml_node element, SceneObject* object) const {
    FieldData data = EmptyField(element, element.name(), object);
    for (pugi::xml_attribute attribute : element.attributes()) {
        // A field whose attribute counts as not given is left out, so the component keeps its
        // value.
        if (auto field = ReadAttribute(element, attribute, object)) data.fields.push_back(std::move(*field));
    }
    for (pugi::xml_node child : element.children()) {
        // Elements with the same name share one field: two <stars> become a field "stars" with two
        // elements. The pointer is fetched anew for each child, since emplace_back can move the
        // fields.
        FieldData* field = data.Find(child.name());
        if (!field) field = &data.fields.emplace_back(EmptyField(child, child.name(), object));
        if (field->text) Report(child.offset_debug(), fmt::format("'{}' is also given as an attribute", child.name()));
        field->elements.push_back(ReadElement(child, object));
    }
    return data;
}

std::optional<FieldData> FileScope::ReadAttribute(pugi::xml_node element, pugi::xml_attribute attribute,
                                                  SceneObject* object) const {
    FieldData data = EmptyField(element, attribute.name(), object);
    if (const FieldData* given = FindSingleParameter(attribute.value())) {
        // Lets a template pass on an optional parameter without overwriting the field with an
        // empty text.
        if (given->text->empty()) return {};
        data.text = given->text;
        data.scope = given->scope;  // names are looked up in the file that set the parameter
        data.offset = given->offset;
    } else {
        data.text = ReplaceParameters(attribute.value(), data.offset);
    }
    return data;
}

const FieldData* FileScope::FindSingleParameter(std::string_view text) const {
    // "{a} {b}" gets past this check as well, but no parameter is called "a} {b", so it is left to
    // ReplaceParameters.
    if (!text.starts_with('{') || !text.ends_with('}')) return nullptr;
    const auto found = parameters_.find(text.substr(1, text.size() - 2));
    return found == parameters_.end() ? nullptr : &found->second;
}

std::string FileScope::ReplaceParameters(std::string text, std::ptrdiff_t offset) const {
    for (std::size_t start = 0; (start = text.find('{', start)) != text.npos;) {
        const std::size_t end = text.find('}', start);
        if (end == text.npos) break;
        const std::string name = text.substr(start + 1, end - start - 1);
        const auto given = parameters_.find(name);
        if (given != parameters_.end()) {
            text.replace(start, end + 1 - start, *given->second.text);
            // Continues after the inserted text, so braces in a value aren't replaced again. With
            // n = 3 and max = 10, "{n}/{max}" becomes "3/{max}", and the search goes on at the
            // slash.
            start += given->second.text->size();
            continue;
        }
        if (IsParameterName(name)) {
            Report(offset, UnknownNameMessage("parameter", name, ParameterNames()));
        }
        // Moves past this brace only, so that a parameter after a second brace is still found, as
        // in "{{n}".
        ++start;
    }
    return text;
}

std::string FileScope::Text(pugi::xml_node element, const char* attribute) const {
    const auto data = ReadAttribute(element, element.attribute(attribute), nullptr);
    return data ? *data->text : std::string();
}

void FileScope::AddObject(const std::string& name, SceneObject& object) {
    // Names may repeat. Require notices that when one of them is looked up.
    if (!name.empty()) objects_.emplace_back(name, &object);
}

SceneObject& FileScope::Require(std::string_view path) const {
    const auto [name, rest] = SplitOnce(path, '/');
    std::vector<SceneObject*> found;
    for (auto& [known, object] : objects_) {
        // The first part of a path can be any known name, at whatever depth the object is. The
        // other parts have to be children, level by level, and needn't have been added here.
        if (known == name) FindAll(rest, *object, found);
    }
    // The file's name is tried last, so an object with the same name comes first.
    if (found.empty() && root_ && name == file_.Name()) FindAll(rest, *root_, found);
    if (found.size() == 1) return *found[0];

    std::vector<std::string> paths;
    for (SceneObject* object : found) paths.push_back(PathOf(*object));
    if (!found.empty()) {
        throw std::invalid_argument(
            fmt::format("'{}' could be {}; write more of the path", path, fmt::join(paths, " or ")));
    }
    std::vector<std::string_view> names;
    for (auto& [known, object] : objects_) names.push_back(known);
    throw std::invalid_argument(UnknownNameMessage("node", path, names));
}

}  // namespace Engine
