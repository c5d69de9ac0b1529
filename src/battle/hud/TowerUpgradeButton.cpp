/*
 * Keeps an upgrade button in step with the tower's rank and the player's mana. Init binds the
 * upgrade and has to come first, because the rank text, the price and the test for completeness
 * all read its levels. SetRank then stores the price that UpdateWithCurrentMana compares with the
 * mana, so after a new rank the colours and Enabled are right again once the mana has been passed
 * in. A tap is passed on through Clicked with the button itself, and the listener decides what it
 * means.
 */
#include "battle/hud/TowerUpgradeButton.h"

#include <fmt/format.h>

#include "combat/towers/TowerUpgrade.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/FormatUtils.h"

namespace Qarn {

using Engine::Color;

ENGINE_COMPONENT(TowerUpgradeButton);

void TowerUpgradeButton::OnCreate() {
    button_->Clicked.Add(this, [this] { Clicked(*this); });
}

void TowerUpgradeButton::Init(const TowerUpgrade& upgrade, std::size_t upgradeIndex) {
    upgrade_ = &upgrade;
    upgradeIndex_ = upgradeIndex;
    icon_->SetSprite(iconSpriteSheet_->GetSprite(upgrade.iconSpriteName));
}

// With three levels, ranks 0 to 2 leave something to buy, and rank 3 is complete.
bool TowerUpgradeButton::IsComplete() const { return static_cast<std::size_t>(rank_) >= upgrade_->levels.size(); }

void TowerUpgradeButton::SetRank(std::int32_t rank) {
    rank_ = rank;
    rankText_->SetText(Brimwick::FormatUtils::SlashFormat(rank, upgrade_->levels.size(), false));
    costIcon_->SetActive(!IsComplete());
    if (IsComplete()) {
        button_->SetInteractable(false);
        costText_->SetKey({"UI_TOWERUPGRADEBUTTON_MAX"});
    } else {
        // The rank is also the index of the next level: at rank 1 the price is that of levels[1],
        // the second one.
        cost_ = upgrade_->levels[static_cast<std::size_t>(rank)].cost;
        costText_->SetText(fmt::format("{}", cost_));
    }
}

void TowerUpgradeButton::UpdateWithCurrentMana(std::int32_t mana) {
    isEnabled_ = mana >= cost_;
    if (!isEnabled_) SetConfirmState(false);
    constexpr Color White{1, 1, 1, 1};
    // A complete upgrade keeps its last price in cost_, so the mana alone doesn't tell whether
    // there is something left to buy.
    const bool canBuy = isEnabled_ && !IsComplete();
    icon_->SetColor(canBuy ? White : IconDisabledColor);
    costText_->SetColor(canBuy ? White : CostTextDisabledColor);
}

void TowerUpgradeButton::SetConfirmState(bool value) {
    isConfirmState_ = value;
    confirmImage_->SetActive(value);
}

void TowerUpgradeButton::Fields(Engine::FieldReader& f) {
    f("iconSpriteSheet", iconSpriteSheet_)("button", button_)("icon", icon_);
    f("costIcon", costIcon_)("costText", costText_)("rankText", rankText_)("confirmImage", confirmImage_);
}

}  // namespace Qarn
