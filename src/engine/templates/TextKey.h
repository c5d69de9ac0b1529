#pragma once

#include <string>

namespace Engine {

struct FieldData;

// Names a text of the language tables: "UI_YES". A type of its own, so that a check of the content finds missing ones.
struct TextKey {
    std::string name;

    friend bool operator==(const TextKey&, const TextKey&) = default;
};

void ReadField(TextKey& key, const FieldData& data);

}  // namespace Engine
