#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

class FileScope;
class SceneObject;

// The value of a field in a file: a text (`delay="2"`), or elements that have fields of their own (`<cost gold="3"/>`).
struct FieldData {
    std::string name;
    std::optional<std::string> text;
    std::vector<FieldData> elements;  // all elements with the field's name
    std::vector<FieldData> fields;    // if this is an element: its attributes and child elements

    const FileScope* scope = nullptr;  // the file with the value, where names are looked up
    std::ptrdiff_t offset = 0;         // position in that file
    SceneObject* object = nullptr;     // the object whose component has the field

    // Converts the value to any type that a field can have. Throws if that isn't possible.
    template <class T>
    T As() const;

    // The field that has the text: this one for `price="3"`, the inner one for `<price value="3"/>`.
    const FieldData& Value() const;
    const std::string& Text() const { return *Value().text; }
    // The object that the text names. Throws if there is none.
    SceneObject& Object() const;
    // The element of a field that holds a struct. Throws if there are several.
    const FieldData& Element() const;
    // The items of a list: `stars="Left, Middle, Right"`, or an element for each.
    std::vector<FieldData> Items() const;
    // The keys and values of a map: `prices="Gold: 10, Gems: 2"`, or elements such as `<prices for="Gold"
    // value="10"/>`.
    std::vector<std::pair<FieldData, FieldData>> Entries() const;

    const FieldData* Find(std::string_view field) const { return const_cast<FieldData*>(this)->Find(field); }
    FieldData* Find(std::string_view field);
    void Report(std::string_view message) const;
    bool IsCheck() const;  // whether a ContentCheck is running

private:
    const FieldData& OnlyValue() const;
    FieldData Part(std::string_view text) const;
};

}  // namespace Engine
