/*
 * Fills in one badge: the sprite of the affinity, an arrow for stronger or weaker, and the change
 * in damage as a coloured percentage.
 */
#include "cards/affinity/LevelAffinityFactorView.h"

#include <fmt/format.h>

#include <cmath>

#include "cards/affinity/AffinityDescriptor.h"
#include "engine/base/Numbers.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

namespace Qarn {

ENGINE_COMPONENT(LevelAffinityFactorView);

void LevelAffinityFactorView::Draw(AffinityDomain domain, float factor) {
    // A factor of exactly 1 would show as weaker. LevelAffinityFactorsView leaves those out.
    const bool isStronger = factor > 1;
    affinityImage_->SetSprite(spriteSheet_->GetSprite(GetAffinityDescriptor(domain).iconName));
    arrowImage_->SetSprite(spriteSheet_->GetSprite(isStronger ? "menu_buff" : "menu_debuff"));
    if (!affinityFactorText_) return;
    // A factor of 1.2 gives "+20%" and 0.8 gives "-20%", whose minus comes from the number itself.
    // Rounding is needed because such factors aren't exact as floats.
    const int percent = Engine::ToInt(std::round((factor - 1) * 100));
    affinityFactorText_->SetText(fmt::format("{}{}%", isStronger ? "+" : "", percent));
    affinityFactorText_->SetColor(isStronger ? enhancedAffinityFactorColor_ : weakenedAffinityFactorColor_);
}

void LevelAffinityFactorView::Fields(Engine::FieldReader& f) {
    f("affinityImage", affinityImage_)("arrowImage", arrowImage_)("affinityFactorText", affinityFactorText_);
    f("spriteSheet", spriteSheet_)("enhancedAffinityFactorColor", enhancedAffinityFactorColor_);
    f("weakenedAffinityFactorColor", weakenedAffinityFactorColor_);
}

}  // namespace Qarn
