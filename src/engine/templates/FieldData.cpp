/*
 * Gives the ways of writing a field one form, so that the code that reads a type needn't know
 * whether a file used an attribute or elements. Value and Element lead to a single text or
 * element, while Items and Entries take lists and maps apart. What doesn't fit the requested form
 * throws std::invalid_argument.
 */
#include "engine/templates/FieldData.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/templates/FileScope.h"

namespace Engine {

FieldData* FieldData::Find(std::string_view field) {
    const auto found = std::find_if(fields.begin(), fields.end(), [&](auto& other) { return other.name == field; });
    return found == fields.end() ? nullptr : &*found;
}

const FieldData& FieldData::Element() const {
    if (text) throw std::invalid_argument(fmt::format("expected an element <{} .../> instead of '{}'", name, *text));
    if (elements.size() > 1) throw std::invalid_argument("there can be only one such element");
    // An item of a list is already the element itself: it has fields, but no elements.
    return elements.empty() ? *this : elements[0];
}

// The `value` of a field that is written as a single element.
const FieldData& FieldData::OnlyValue() const {
    const FieldData* value = Find("value");
    if (value && fields.size() == 1) return *value;
    throw std::invalid_argument(fmt::format("<{}> needs a value and nothing else: <{} value=\"...\"/>", name, name));
}

// For <price value="3"/>, this goes from the field to its element, then to the field "value",
// which has the text "3".
const FieldData& FieldData::Value() const { return text ? *this : Element().OnlyValue().Value(); }

SceneObject& FieldData::Object() const {
    const FieldData& value = Value();
    // "." is the object that has the field. Other names are looked up in the scope of the value,
    // which can be another file's if a parameter supplied it.
    return *value.text == "." ? *value.object : value.scope->Require(*value.text);
}

// Copying the whole field keeps its scope, offset and object, so names in an item are looked up
// and errors located as for the entire text.
FieldData FieldData::Part(std::string_view part) const {
    FieldData data = *this;
    data.text = Trim(part);
    return data;
}

std::vector<FieldData> FieldData::Items() const {
    if (!elements.empty()) return elements;
    // Reached by an element that is itself an item or map value, such as <prices for="Gold"
    // value="1, 2"/>, whose list is in its "value".
    if (!text) return OnlyValue().Items();
    std::vector<FieldData> items;
    if (Trim(*text).empty()) return items;
    for (std::string_view item : Split(*text, ',')) items.push_back(Part(item));
    return items;
}

std::vector<std::pair<FieldData, FieldData>> FieldData::Entries() const {
    std::vector<std::pair<FieldData, FieldData>> entries;
    for (FieldData& item : Items()) {
        if (item.text) {
            const auto [key, value] = SplitOnce(*item.text, ':');
            // The key is as long as the item only if there is no colon. "Gold:" passes and has an
            // empty value.
            if (key.size() == item.text->size())
                throw std::invalid_argument(fmt::format("'{}' needs a key: \"Key: {}\"", key, key));
            entries.emplace_back(item.Part(key), item.Part(value));
        } else {
            const FieldData* key = item.Find("for");
            if (!key) throw std::invalid_argument(fmt::format("an element without a key: <{} for=\"...\"/>", name));
            FieldData value = item;
            // Without its key, the element is an ordinary value. OnlyValue accepts no field beside
            // "value", and a struct would report "for" as unknown.
            std::erase_if(value.fields, [](auto& field) { return field.name == "for"; });
            entries.emplace_back(*key, std::move(value));
        }
    }
    return entries;
}

void FieldData::Report(std::string_view message) const { scope->Report(offset, message); }
bool FieldData::IsCheck() const { return scope->Check() != nullptr; }

}  // namespace Engine
