/*
 * Shows an amount as text and as the filled part of a maximum. UpdateBar sets the maximum at once,
 * while the amount goes through Show, either directly or step by step from a tween. The amount is
 * kept as a double, so that the fill moves smoothly between whole numbers.
 */
#include "ui/bars/FillableBar.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "localization/FormatUtils.h"

namespace Qarn {

void FillableBar::UpdateBar(std::int32_t newValue, std::int32_t newMaxValue, bool animate) {
    // The old count must not write over the new value. The next one starts from the value shown.
    counting_.Kill();
    maxValue_ = newMaxValue;
    if (!animate) return Show(newValue);
    counting_ = Engine::Tween::To([this] { return shownValue_; }, [this](double value) { Show(value); }, newValue,
                                  TWEEN_DURATION)
                    .SetTarget(*this)
                    .SetEase(Engine::Ease::OutQuart);
}

void FillableBar::Show(double value) {
    shownValue_ = value;
    // An amount of 25 with a maximum of 20 fills the bar to 1, though the text still gives 25.
    // Without a maximum the fill is left as it was.
    if (maxValue_ > 0) fillBar_->SetFillAmount(std::clamp(static_cast<float>(value / maxValue_), 0.0f, 1.0f));
    if (!barText_) return;
    // Cut off, not rounded: 17.9 is shown as 17.
    const auto number = static_cast<std::int32_t>(value);
    std::string text = FormatUtils::FormatNumber(number);
    if (maxValue_ > 0) text += " / " + FormatUtils::FormatNumber(maxValue_);
    barText_->SetText(std::move(text));
}

void FillableBar::Fields(Engine::FieldReader& f) { f("barText", barText_)("fillBar", fillBar_); }

}  // namespace Qarn
