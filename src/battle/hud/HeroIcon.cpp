/*
 * Follows one hero and shows his health while he lives, or the progress of his return while he is
 * dead. Init has to come first, since the other methods use hero_ unchecked. UpdateIcon compares
 * the hero with isDead_ and changes the look only when they differ. TryRevive takes the gems and
 * sets the hero's reload to 0; the icon itself changes at a later UpdateIcon that finds him alive.
 */
#include "battle/hud/HeroIcon.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "animation/SpriterCharmapSupportInSpine.h"
#include "battle/units/UnitModel.h"
#include "engine/Time.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(HeroIcon);

void HeroIcon::Init(UnitModel& hero) {
    hero_ = &hero;
    if (!hero.Type().battleIcon.empty()) icon_->SetSprite(heroIconSpriteSheet_->GetSprite(hero.Type().battleIcon));
    const bool isAvatar = !hero.sourceCard;
    avatar_->Object().SetActive(isAvatar);
    if (isAvatar) {
        for (const std::string& skin : hero.Type().basicMapping) {
            SpriterCharmapSupportInSpine::ApplySkinByName(*avatar_, skin);
        }
    }
    UpdateIcon();
}

void HeroIcon::UpdateIcon() {
    // Runs once for each death or return. A hero who is alive at Init matches the initial false,
    // so no clip is played for him.
    if (hero_->Dead() != isDead_) {
        isDead_ = !isDead_;
        changeTime_ = Engine::Time::RealNow();
        respawnInfo_->SetActive(isDead_);
        // The price needs a save to pay from and a hero who can return, as TryRevive does.
        revivePrice_->SetActive(GameManager::PlayerSave() && !hero_->escaped);
        reviveCostGems_->SetText(fmt::format("{}", gemsReviveCost_));
        statusBarFill_->SetSprite(isDead_ ? respawnFillSprite_ : healthFillSprite_);
        animator_->Play(isDead_ ? "Die" : "Return");
    }
    // A dead hero's bar fills as reload falls: 5 left of a respawn of 20 gives 1 - 5 / 20 = 0.75.
    const float amount = isDead_ ? 1 - hero_->reload / hero_->Type().respawn : hero_->GetCurrentHealthPercentage();
    statusBarFill_->SetFillAmount(std::clamp(amount, 0.0f, 1.0f));
}

void HeroIcon::Select() {
    // Selecting a selected hero again doesn't restart the clip.
    if (!std::exchange(isSelected_, true)) animator_->Play("Selected");
}

void HeroIcon::Unselect() {
    if (std::exchange(isSelected_, false)) animator_->Play("Normal");
}

bool HeroIcon::TryRevive() {
    // Who taps just after the death wanted to choose the hero, not to pay.
    constexpr double ReactionTime = 0.7;
    if (!isDead_ || Engine::Time::RealNow() - changeTime_ < ReactionTime) return false;
    if (hero_->escaped) return false;  // a script has sent him off the field, and he doesn't come back
    PlayerSaveData* save = GameManager::PlayerSave();
    // A successful revive leaves reload at 0, so another tap before the hero is back costs
    // nothing.
    if (!save || hero_->reload <= 0 || !save->IsEnoughCurrency(CurrencyType::Gems, gemsReviveCost_)) return false;
    save->SubtractCurrency(CurrencyType::Gems, gemsReviveCost_, "Revive hero");
    constexpr std::int32_t MaxCost = std::numeric_limits<std::int32_t>::max();
    // The price goes 1, 2, 4 and so on. Above half of the largest number it jumps to that number,
    // since doubling would overflow. The label gets the new price at the next death or return.
    gemsReviveCost_ = gemsReviveCost_ > MaxCost / 2 ? MaxCost : 2 * gemsReviveCost_;
    hero_->reload = 0;
    return true;
}

void HeroIcon::Fields(Engine::FieldReader& f) {
    f("heroIconSpriteSheet", heroIconSpriteSheet_)("icon", icon_)("avatar", avatar_)("statusBarFill", statusBarFill_);
    f("animator", animator_)("respawnInfo", respawnInfo_)("healthFillSprite", healthFillSprite_);
    f("respawnFillSprite", respawnFillSprite_)("revivePrice", revivePrice_)("reviveCostGems", reviveCostGems_);
}

}  // namespace Qarn
