/*
 * Keeps the values of a stat sheet in a map by type and the order of its lines in insertOrder_.
 * The operators take their left side by value and merge the right side into this copy, one
 * attribute after the other, so neither operand changes.
 */
#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

void AttributesCollection::AddAttribute(const AttributeDescriptor& attribute) {
    if (!attribute.hasDisplaySettings) return;
    if (AttributeDescriptor* present = attributes_.Find(attribute.fieldType)) {
        *present = *present + attribute;
    } else {
        attributes_.Add(attribute.fieldType, attribute);
        // Only the first addition of a type gets here, so the order has no duplicates.
        insertOrder_.push_back(attribute.fieldType);
    }
}

void AttributesCollection::SubtractAttribute(const AttributeDescriptor& attribute) {
    if (!attribute.hasDisplaySettings) return;
    if (AttributeDescriptor* present = attributes_.Find(attribute.fieldType)) {
        *present = *present - attribute;
    } else {
        attributes_.Add(attribute.fieldType, AttributeDescriptor(attribute.ownerType, attribute.fieldType) - attribute);
    }
}

AttributesCollection operator+(AttributesCollection a, const AttributesCollection& b) {
    for (const auto& [type, attribute] : b.attributes_) a.AddAttribute(attribute);
    return a;
}
AttributesCollection operator-(AttributesCollection a, const AttributesCollection& b) {
    for (const auto& [type, attribute] : b.attributes_) a.SubtractAttribute(attribute);
    return a;
}

}  // namespace Qarn
