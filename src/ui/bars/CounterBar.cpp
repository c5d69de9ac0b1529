/*
 * Shows a whole number in a label, at once or through a tween that passes each step to Show, which
 * keeps shownValue_ in line with the text.
 */
#include "ui/bars/CounterBar.h"

#include <fmt/format.h>

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"

namespace Qarn {

void CounterBar::UpdateBar(std::int32_t newValue, bool animate) {
    // Otherwise the old count would go on writing its values. The new one starts from the value
    // shown: stopped at 160, it goes on from 160.
    activeTween_.Kill();
    if (!animate) return Show(newValue);
    activeTween_ = Engine::Tween::To([this] { return shownValue_; }, [this](std::int32_t value) { Show(value); },
                                     newValue, TWEEN_DURATION)
                       .SetTarget(*this)
                       .SetEase(Engine::Ease::OutQuart);
}

void CounterBar::Show(std::int32_t value) {
    shownValue_ = value;
    barText_->SetText(fmt::format("{}", value));
}

void CounterBar::Fields(Engine::FieldReader& f) { f("barText", barText_); }

}  // namespace Qarn
