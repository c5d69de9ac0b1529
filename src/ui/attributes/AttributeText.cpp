/*
 * Turns the numbers of an attribute descriptor into the text of a stat sheet. The unit of the
 * field picks the form: a plain number, a number set into a translated text with a unit, or a
 * range. Single values come from minValue alone, while ranges also read maxValue.
 */
#include "ui/attributes/AttributeText.h"

#include <cmath>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

namespace {

Engine::Markup Translate(std::string_view key, const Engine::TextArguments& arguments) {
    return LocalizationManager::Instance().Translate(key, arguments);
}

// Without zeros at the end: "2.5" for 2.50, and "3" for 3.00.
std::string FloatText(float value, std::int32_t decimalPlaces) {
    std::string text = Engine::ToFixed(value, decimalPlaces);
    // Without a point the zeros belong to the number itself: "100" must not become "1".
    if (text.find('.') != std::string::npos) {
        // First "2.50" becomes "2.5" and "3.00" becomes "3.", then the next line drops a point
        // that is left at the end.
        text.erase(text.find_last_not_of('0') + 1);
        if (text.ends_with('.')) text.pop_back();
    }
    return FormatUtils::FormatNumber(text);
}

Engine::Markup RangeText(const AttributeDescriptor& attribute) {
    // Compares the rounded ends, so 12.2 to 12.9 shows the single number 12 rather than a range
    // from 12 to 12.
    const int min = Engine::ToInt(std::floor(attribute.minValue)), max = Engine::ToInt(std::floor(attribute.maxValue));
    if (min == max) return Translate("UI_ATTRIBUTES_INT_INTERVAL_NARROW", {min});
    return Translate("UI_ATTRIBUTES_INT_INTERVAL_WIDE", {min, max});
}

Engine::Markup RangePerSecondText(const AttributeDescriptor& attribute) {
    float min = attribute.minValue, max = attribute.maxValue;
    // Divides the values by the interval and rounds down: 30 to 45 with an interval of 2 give 15
    // and 22. An interval of 0 or less skips this, which avoids a division by zero and leaves the
    // values as they are, decimals included.
    if (attribute.intervalValue > 0) {
        min = std::floor(min / attribute.intervalValue);
        max = std::floor(max / attribute.intervalValue);
    }
    if (min == max) return Translate("UI_ATTRIBUTES_INT_PER_SECOND", {min});
    return Translate("UI_ATTRIBUTES_INT_INTERVAL_PER_SECOND", {min, max});
}

}  // namespace

Engine::Markup AttributeText(const AttributeDescriptor& attribute) {
    // The placeholder of these texts has a fixed number of decimals, and is replaced as a whole.
    const auto withUnit = [&](const char* key) {
        const std::string number = FloatText(attribute.minValue, attribute.decimalPlacesToDraw);
        // Translates without arguments, so that the placeholder is still in the text when it is
        // searched for.
        return Engine::Markup{Engine::Replace(LocalizationManager::Instance().Translate(key).text, "{0:0.0}", number)};
    };
    switch (attribute.fieldUnit) {
        case AttributeFieldUnit::INT:
            return {(attribute.doesShowPlusSign ? "+" : "") +
                    FormatUtils::FormatNumber(Engine::ToInt(attribute.minValue))};
        case AttributeFieldUnit::FLOAT:
            return {FloatText(attribute.minValue, attribute.decimalPlacesToDraw)};
        case AttributeFieldUnit::PERCENT:
            return withUnit("UI_ATTRIBUTES_PERCENT_%.1f");
        case AttributeFieldUnit::SECOND:
            return withUnit("UI_ATTRIBUTES_X_SECOND");
        case AttributeFieldUnit::PER_SECOND:
            return withUnit("UI_ATTRIBUTES_X_PER_SECOND");
        case AttributeFieldUnit::RANGE:
            return RangeText(attribute);
        case AttributeFieldUnit::DAMAGE:
            // The rate is shown only if the descriptor asks for it; otherwise damage reads like
            // any other range.
            return attribute.useInterval ? RangePerSecondText(attribute) : RangeText(attribute);
    }
    // Reached by a unit that has no case above, which gives an empty text.
    return {};
}

}  // namespace Qarn
