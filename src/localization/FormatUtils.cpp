/*
 * Puts a language's separators into numbers and chooses the translated pattern for a duration.
 * FormatNumber expects plain digits, with an optional minus in front and a point before decimals,
 * and doesn't round.
 */
#include "localization/FormatUtils.h"

#include <algorithm>

#include "localization/LocalizationManager.h"

namespace Qarn {

namespace {

struct NumberStyle {
    std::string_view groups, decimals;  // what stands between groups of three digits, and before decimals
    // With 4, "1250" stays whole, while "12500" becomes "12.500".
    std::size_t ungroupedDigits = 3;    // so many stay together
};

NumberStyle StyleOf(GameLanguage language) {
    // An ordinary space would let a line break split the number.
    constexpr std::string_view NoBreakSpace = "\u00A0";
    switch (language) {
        case GameLanguage::French:
        case GameLanguage::Russian:
            return {NoBreakSpace, ","};
        case GameLanguage::German:
        case GameLanguage::Indonesian:
        case GameLanguage::Italian:
        case GameLanguage::PortugueseBrazil:
        case GameLanguage::Turkish:
        case GameLanguage::Vietnamese:
            return {".", ","};
        case GameLanguage::Spanish:
            return {".", ",", 4};
        default:
            return {",", "."};
    }
}

}  // namespace

std::string FormatUtils::FormatNumber(const Engine::FormatArgument& number) {
    return FormatNumber(number.ToText(), LocalizationManager::Instance().GetCurrentLanguage());
}

std::string FormatUtils::FormatNumber(std::string_view number, GameLanguage language) {
    const NumberStyle style = StyleOf(language);
    // Without decimals, `point` is the end of the text, and the loop below covers the whole
    // number.
    const std::size_t first = number.starts_with('-') ? 1 : 0, point = std::min(number.find('.'), number.size());
    std::string text;
    for (std::size_t i = 0; i < point; ++i) {
        // A separator goes where the digits left before the point are a multiple of three: in
        // "-1250.5", before the 2. The check against `first` prevents one right at the start, as
        // in "-.125.000".
        if (i > first && (point - i) % 3 == 0 && point - first > style.ungroupedDigits) text += style.groups;
        text += number[i];
    }
    if (point == number.size()) return text;
    return text.append(style.decimals).append(number.substr(point + 1));
}

Engine::Markup FormatUtils::FormatTimeSpan(Engine::TimeSpan span, bool singleUnit) {
    const struct {
        std::int32_t amount, smallerAmount;
        const char *both, *single;
    } units[] = {
        {span.Days(), span.Hours(), "UI_CONFIG_TIME_DAYS_HOURS", "UI_CONFIG_TIME_DAYS"},
        {span.Hours(), span.Minutes(), "UI_CONFIG_TIME_HOURS_MINUTES", "UI_CONFIG_TIME_HOURS"},
        {span.Minutes(), span.Seconds(), "UI_CONFIG_TIME_MINUTES_SECONDS", "UI_CONFIG_TIME_MINUTES"},
    };
    const LocalizationManager& texts = LocalizationManager::Instance();
    // Goes from large to small and stops at the first unit that isn't zero. 2 days, 0 hours and 30
    // minutes give just the days, since the minutes aren't looked at. Spans below a minute, and
    // negative ones, end up as seconds.
    for (const auto& [amount, smallerAmount, both, single] : units) {
        if (amount < 1) continue;
        if (smallerAmount < 1 || singleUnit) return texts.Translate(single, {amount});
        return texts.Translate(both, {amount, smallerAmount});
    }
    return texts.Translate("UI_CONFIG_TIME_SECONDS", {span.Seconds()});
}

}  // namespace Qarn
