#include "localization/FormatUtils.h"

#include "localization/LocalizationManager.h"

namespace Qarn {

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
    for (const auto& [amount, smallerAmount, both, single] : units) {
        if (amount < 1) continue;
        if (smallerAmount < 1 || singleUnit) return texts.Translate(single, {amount});
        return texts.Translate(both, {amount, smallerAmount});
    }
    return texts.Translate("UI_CONFIG_TIME_SECONDS", {span.Seconds()});
}

}  // namespace Qarn
