#pragma once

#include <optional>
#include <vector>

#include "cards/attributes/AttributeDescriptor.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The attributes of a stat sheet, at most one of each type. Ignores those that the configuration doesn't show.
class AttributesCollection {
public:
    // Adds the value to that of the attribute with the same type, if there is one.
    void AddAttribute(const AttributeDescriptor& attribute);
    void AddAttribute(const std::optional<AttributeDescriptor>& attribute) {
        if (attribute) AddAttribute(*attribute);
    }
    // A type that isn't there gets a negative value, and isn't in InsertOrder.
    void SubtractAttribute(const AttributeDescriptor& attribute);

    // Returns null if there is none.
    const AttributeDescriptor* GetAttributeDescriptor(AttributeFieldType type) const { return attributes_.Find(type); }
    const Engine::OrderedMap<AttributeFieldType, AttributeDescriptor>& GetAttributeDescriptors() const {
        return attributes_;
    }
    // The types that the sheet shows, from top to bottom.
    const std::vector<AttributeFieldType>& InsertOrder() const { return insertOrder_; }

    friend AttributesCollection operator+(AttributesCollection a, const AttributesCollection& b);
    friend AttributesCollection operator-(AttributesCollection a, const AttributesCollection& b);

private:
    Engine::OrderedMap<AttributeFieldType, AttributeDescriptor> attributes_;
    std::vector<AttributeFieldType> insertOrder_;
};

}  // namespace Qarn
