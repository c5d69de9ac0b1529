/*
 * Holds the table of attributes that set properties of an object itself, and not fields of its
 * components. Find gives the entry for a name, and Register adds further ones. The setters convert
 * the text through FieldData and throw if it is wrong.
 */
#include "engine/templates/NodeAttribute.h"

#include <map>
#include <stdexcept>
#include <string>

namespace Engine {

namespace {

void SetPosition(SceneObject& object, const FieldData& data) {
    if (object.HasRectTransform())
        throw std::invalid_argument("a UI object has no position; move its rectangle: rect=\"fill at 10 20\"");
    // Starting from the current position keeps z if the text has only two numbers.
    Vec3 position = object.LocalPosition();
    ReadText(data.Text(), position);
    object.SetLocalPosition(position);
}

// "2" for all directions, or "2 1".
void SetScale(SceneObject& object, const FieldData& data) {
    Vec3 scale = object.LocalScale();
    // The space decides: "2" sets all three directions to 2, while "2 1" sets x and y and keeps z.
    if (data.Text().find(' ') == std::string::npos) {
        scale = Vec3(data.As<float>());
    } else {
        ReadText(data.Text(), scale);
    }
    object.SetLocalScale(scale);
}

void SetRotation(SceneObject& object, const FieldData& data) {
    object.SetLocalRotation(RotationFromDegrees(data.As<float>()));
}

using Table = std::map<std::string_view, NodeAttributes::Attribute>;

Table& All() {
    // Created on first use, so Register also works while static objects of other files are being
    // initialised.
    static Table all{
        {"active", {{}, [](SceneObject& object, const FieldData& data) { object.SetActive(data.As<bool>()); }}},
        {"tag", {{}, [](SceneObject& object, const FieldData& data) { object.SetTag(data.Text()); }}},
        {"layer", {{}, [](SceneObject& object, const FieldData& data) { object.SetLayer(data.As<int>()); }}},
        {"position", {{}, SetPosition}},
        {"rotation", {{}, SetRotation}},
        {"scale", {{}, SetScale}},
    };
    return all;
}

}  // namespace

const NodeAttributes::Attribute* NodeAttributes::Find(std::string_view name) {
    const auto found = All().find(name);
    // The pointer stays valid when more attributes are registered, because a std::map doesn't move
    // its entries.
    return found == All().end() ? nullptr : &found->second;
}

std::vector<std::string_view> NodeAttributes::Names() {
    std::vector<std::string_view> names;
    for (const auto& [name, attribute] : All()) names.push_back(name);
    return names;
}

// The table keeps only a view of the name, so its characters have to outlive the table, as those
// of a literal do. If the name is taken, the existing entry stays and this throws.
void NodeAttributes::Register(std::string_view name, Attribute attribute) {
    if (!All().emplace(name, std::move(attribute)).second) {
        throw std::logic_error("there are two node attributes '" + std::string(name) + "'");
    }
}

}  // namespace Engine
