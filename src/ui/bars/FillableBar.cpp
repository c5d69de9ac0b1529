#include "ui/bars/FillableBar.h"

#include <fmt/format.h>

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

namespace Qarn {

void FillableBar::UpdateBar(std::int32_t newValue, std::int32_t newMaxValue) {
    maxValue_ = newMaxValue;
    if (newMaxValue < 1) return barText_->SetText(fmt::format("{}", newValue));
    fillBar_->SetFillAmount(static_cast<float>(newValue) / static_cast<float>(newMaxValue));
    barText_->SetText(fmt::format("{} / {}", newValue, newMaxValue));
}

void FillableBar::Fields(Engine::FieldReader& f) { f("barText", barText_)("fillBar", fillBar_); }

}  // namespace Qarn
