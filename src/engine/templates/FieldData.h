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

// What a file says of a field: a text (`delay="2"`), or elements that have fields of their own (`<cost gold="3"/>`).
struct FieldData {
    std::string name;
    std::optional<std::string> text;
    std::vector<FieldData> elements;  // all those with the field's name
    std::vector<FieldData> fields;    // of one such element

    const FileScope* scope = nullptr;  // the file that says it; names mean what they mean there
    std::ptrdiff_t offset = 0;
    SceneObject* object = nullptr;  // whose component has the field

    // In any type that a field can have. Throws for what can't be read so.
    template <class T>
    T As() const;

    // What has the text: `price="3"` or `<price value="3"/>`.
    const FieldData& Value() const;
    const std::string& Text() const { return *Value().text; }
    // The object that the text names.
    SceneObject& Object() const;
    // The one element that describes a struct.
    const FieldData& Element() const;
    // `stars="Left, Middle, Right"`, or an element for each.
    std::vector<FieldData> Items() const;
    // `prices="Gold: 10, Gems: 2"`, or an element for each that says `for="Gold"`.
    std::vector<std::pair<FieldData, FieldData>> Entries() const;

    const FieldData* Find(std::string_view field) const { return const_cast<FieldData*>(this)->Find(field); }
    FieldData* Find(std::string_view field);
    void Report(std::string_view message) const;
    bool IsCheck() const;  // whether the whole content is being checked

private:
    const FieldData& OnlyValue() const;
    FieldData Part(std::string_view text) const;
};

}  // namespace Engine
