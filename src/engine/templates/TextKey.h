#pragma once

#include <string>

namespace Engine {

struct FieldData;

// Key of a text in the language tables, such as "UI_YES". It is a type of its own, so that a ContentCheck can find
// missing texts.
struct TextKey {
    std::string name;

    friend bool operator==(const TextKey&, const TextKey&) = default;
};

void ReadField(TextKey& key, const FieldData& data);

}  // namespace Engine
