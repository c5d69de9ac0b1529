#pragma once

#include "cards/CommonCardTypeData.h"
#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

// Adds attributes of one owner to a stat sheet.
class AttributesBuilder {
public:
    AttributesBuilder(AttributesCollection& attributes, AttributeOwnerType owner)
        : attributes_(attributes), owner_(owner) {}

    void Add(AttributeFieldType type, float value) { attributes_.AddAttribute({owner_, type, value}); }
    void Add(AttributeFieldType type, std::int32_t value) { Add(type, static_cast<float>(value)); }
    // Adds nothing if the value is 0 or less.
    void AddPositive(AttributeFieldType type, auto value) {
        if (value > 0) Add(type, value);
    }
    // Adds nothing if the value is 0.
    void AddPositiveOrNegative(AttributeFieldType positive, AttributeFieldType negative, float value) {
        if (value != 0) Add(value > 0 ? positive : negative, value);
    }

    // These add nothing if there is no damage. The type is one such as MELEE_MAGIC_DAMAGE, which AttributeUtils finds
    // for the type that does most of the damage. With an interval, the damage is shown per second.
    void AddDamage(AttributeFieldType type, const Damage& damage, float interval = 0);
    void AddDamage(AttributeFieldType (&findType)(DamageType), const Damage& damage, float interval = 0) {
        AddDamage(findType(damage.GetDamageType()), damage, interval);
    }
    void AddResistances(const Resistance& resistance);

    void AddCastingCost(const ICardTypeObject& card) { Add(AttributeFieldType::CASTING_COST, card.CastingCost()); }
    void AddCastingCount(const ICardTypeObject& card) { Add(AttributeFieldType::CASTING_COUNT, card.CastingCount()); }

private:
    AttributesCollection& attributes_;
    AttributeOwnerType owner_;
};

}  // namespace Qarn
