#include "battle/hud/HeroIcon.h"

#include <algorithm>

#include "battle/units/UnitModel.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"

namespace Qarn {

ENGINE_COMPONENT(HeroIcon);

void HeroIcon::Init(UnitModel& hero) {
    hero_ = &hero;
    if (!hero.Type().battleIcon.empty()) icon_->SetSprite(heroIconSpriteSheet_->GetSprite(hero.Type().battleIcon));
    UpdateIcon();
}

void HeroIcon::UpdateIcon() {
    if (hero_->Dead() != isDead_) {
        isDead_ = !isDead_;
        respawnInfo_->SetActive(isDead_);
        statusBarFill_->SetSprite(isDead_ ? respawnFillSprite_ : healthFillSprite_);
        animator_->Play(isDead_ ? "Die" : "Return");
    }
    const float amount = isDead_ ? 1 - hero_->reload / hero_->Type().respawn : hero_->GetCurrentHealthPercentage();
    statusBarFill_->SetFillAmount(std::clamp(amount, 0.0f, 1.0f));
}

void HeroIcon::Select() {
    if (!std::exchange(isSelected_, true)) animator_->Play("Selected");
}

void HeroIcon::Unselect() {
    if (std::exchange(isSelected_, false)) animator_->Play("Normal");
}

void HeroIcon::Fields(Engine::FieldReader& f) {
    f("heroIconSpriteSheet", heroIconSpriteSheet_)("icon", icon_)("statusBarFill", statusBarFill_);
    f("animator", animator_)("respawnInfo", respawnInfo_)("healthFillSprite", healthFillSprite_);
    f("respawnFillSprite", respawnFillSprite_);
}

}  // namespace Qarn
