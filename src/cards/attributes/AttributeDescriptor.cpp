/*
 * Builds lines of a stat sheet from values and the display settings in the configuration, and
 * compares or combines them. The constructors build on each other: the one for damage first runs
 * the one for plain values, which loads the settings, and then adds tooltip lines. The one for
 * critical hits runs the one for damage and replaces the value. The loaded settings also decide
 * how IsValueImproved judges a change.
 */
#include "cards/attributes/AttributeDescriptor.h"

#include "cards/attributes/AttributeUtils.h"
#include "config/LibAttributeDrawInfosData.h"
#include "config/LibraryManager.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "localization/FormatUtils.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

const GameConfigs::LibAttributeDrawInfosData& DrawInfos() { return Configuration().AttributeDrawInfosData(); }

// Works on a copy, so the result keeps the type, owner, unit, icon and tooltip title of the left
// operand.
AttributeDescriptor WithValues(AttributeDescriptor attribute, float minValue, float maxValue) {
    attribute.minValue = minValue;
    attribute.maxValue = maxValue;
    attribute.useInterval = false;
    attribute.tooltipTextParams.reset();
    attribute.tooltipExtraFields.reset();
    attribute.doesRemoveTrailingZeroes = false;
    attribute.doesShowPlusSign = false;
    attribute.decimalPlacesToDraw = 0;
    return attribute;
}

}  // namespace

AttributeDescriptor::AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, float minValue,
                                         float maxValue)
    : fieldType(type), ownerType(owner), minValue(minValue), maxValue(maxValue) {
    LoadFromLibrary();
}

AttributeDescriptor::AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, const Damage& damage)
    : AttributeDescriptor(owner, type, Damage::CalculateMinDamage(damage), Damage::CalculateMaxDamage(damage)) {
    auto& lines = tooltipExtraFields.emplace();
    for (const DamageType damageType : Engine::Enum::Values<DamageType>()) {
        // The random part comes on top of the base: 10 and 5 show 10 and 15 in the interval text,
        // while 10 and 0 show just 10. A type with neither gets no line.
        const float base = damage.base[damageType], random = damage.random[damageType];
        if (random > 0) {
            lines.push_back({DrawInfos().GetIntervalDamageExtraKey(damageType),
                             {AttributeUtils::FloatToString(base), AttributeUtils::FloatToString(base + random)}});
        } else if (base > 0) {
            lines.push_back({DrawInfos().GetDamageExtraKey(damageType), {AttributeUtils::FloatToString(base)}});
        }
    }
}

AttributeDescriptor::AttributeDescriptor(AttributeOwnerType owner, AttributeFieldType type, float chance,
                                         const Damage& damage, float chainHits, float duration)
    : AttributeDescriptor(owner, type, damage) {
    // The damage constructor has put the damage range here. The chance replaces it, and the damage
    // stays only in the tooltip lines, which that constructor creates even if there are none to
    // add.
    minValue = chance;
    maxValue = 0;
    if (chainHits > 0) tooltipExtraFields->push_back({"TOWER_UPGRADE_TEXT_CHAIN", {Engine::ToText(chainHits)}});
    if (duration > 0) {
        const Engine::Markup time = FormatUtils::FormatSeconds(Engine::ToInt(duration));
        tooltipExtraFields->push_back({"UI_MISSIONSLAYER_DURATION", {time}});
    }
}

void AttributeDescriptor::LoadFromLibrary() {
    const GameConfigs::LibAttributeDrawInfo* info = DrawInfos().GetDrawInfo(fieldType);
    const GameConfigs::LibAttributeOwnerBasedInfo* ownerInfo = info ? info->GetOwnerBasedInfo(ownerType) : nullptr;
    // Covers both a field type without settings and one without settings for this owner.
    // hasDisplaySettings then stays false.
    if (!ownerInfo) {
        return Brimwick::Logging::LogErrorFormat("The configuration doesn't say how to show {0} of {1}",
                                                 Engine::Enum::Describe(fieldType), Engine::Enum::Describe(ownerType));
    }
    hasDisplaySettings = true;
    iconName = info->IconSprite();
    // A missing icon is only logged: the attribute still counts as having display settings.
    if (iconName.empty()) {
        Brimwick::Logging::LogErrorFormat("Failed to get icon with AttributeType: {0}",
                                          Engine::Enum::Describe(fieldType));
    }
    fieldUnit = ownerInfo->fieldUnit;
    improvedCondition = ownerInfo->improvedCondition;
    tooltipTitleKey = ownerInfo->titleKey;
    tooltipTextKey = ownerInfo->textKey;
    doesShowPlusSign = ownerInfo->doesDrawPlusSign;
    decimalPlacesToDraw = DrawInfos().GetDecimalPlaces(*ownerInfo);
}

bool AttributeDescriptor::IsValueImproved(const AttributeDescriptor& current) const {
    // For these two units improvedCondition is ignored, and one better end is enough. A range of 2
    // to 6 improves to 1 to 6, and damage of 10 to 15 improves to 10 to 16.
    if (fieldUnit == AttributeFieldUnit::RANGE) return maxValue > current.maxValue || minValue < current.minValue;
    if (fieldUnit == AttributeFieldUnit::DAMAGE) return maxValue > current.maxValue || minValue > current.minValue;
    // The other units are judged by minValue alone.
    switch (improvedCondition) {
        case AttributeImprovedCondition::INCREASED:
            return minValue > current.minValue;
        case AttributeImprovedCondition::DECREASED:
            return minValue < current.minValue;
        case AttributeImprovedCondition::DIFFERENT:
            return minValue != current.minValue;
    }
    return false;
}

AttributeDescriptor operator+(const AttributeDescriptor& a, const AttributeDescriptor& b) {
    return WithValues(a, a.minValue + b.minValue, a.maxValue + b.maxValue);
}
// Taking 10 to 12 from 12 to 15 leaves 2 to 3.
AttributeDescriptor operator-(const AttributeDescriptor& a, const AttributeDescriptor& b) {
    return WithValues(a, a.minValue - b.minValue, a.maxValue - b.maxValue);
}

}  // namespace Qarn
