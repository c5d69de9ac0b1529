#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/AttributeTypes.h"
#include "combat/Damage.h"
#include "engine/text/TextArgument.h"
#include "framework/localization/LocTextConfig.h"

namespace Qarn {

// A line of a stat sheet: a value, and how it is shown.
struct AttributeDescriptor {
    AttributeFieldType fieldType = AttributeFieldType::NA;
    AttributeOwnerType ownerType = AttributeOwnerType::NA;
    float minValue = 0;  // the value, or the lower end of a range
    float maxValue = 0;
    // Damage can be shown per second: then this is the time in which it is done.
    bool useInterval = false;
    float intervalValue = 0;

    std::string tooltipTitleKey, tooltipTextKey;
    std::optional<Engine::TextArguments> tooltipTextParams;
    std::optional<std::vector<Brimwick::LocTextConfig>> tooltipExtraFields;  // more lines

    // False if the configuration doesn't say how to show the attribute. Then it isn't shown.
    bool hasDisplaySettings = false;
    std::string iconName;
    AttributeFieldUnit fieldUnit = AttributeFieldUnit::INT;
    AttributeImprovedCondition improvedCondition = AttributeImprovedCondition::INCREASED;
    bool doesRemoveTrailingZeroes = false;
    bool doesShowPlusSign = false;
    std::int32_t decimalPlacesToDraw = 0;

    // These take the display settings from the configuration.
    AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, float minValue = 0, float maxValue = 0);
    // The tooltip has a line for each type of damage.
    AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, const Damage& damage);
    // The chance of a critical hit, whose damage is in the tooltip. If the hit leaps to other units, or has an effect
    // for some seconds, that is there too.
    AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, float chance, const Damage& damage,
                        float chainHits, float duration);

    // Whether this value is better than that of the same attribute before a change.
    bool IsValueImproved(const AttributeDescriptor& current) const;

    // The result has no decimal places, and none of the details that only describe one of the two.
    friend AttributeDescriptor operator+(const AttributeDescriptor& a, const AttributeDescriptor& b);
    friend AttributeDescriptor operator-(const AttributeDescriptor& a, const AttributeDescriptor& b);

private:
    void LoadFromLibrary();
};

}  // namespace Qarn
