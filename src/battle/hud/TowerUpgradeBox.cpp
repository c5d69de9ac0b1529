#include "battle/hud/TowerUpgradeBox.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/hub/FightController.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/towers/TowerModel.h"
#include "battle/towers/TowersController.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Rect, Engine::Vec2;

ENGINE_COMPONENT(TowerUpgradeBox);

void TowerUpgradeBox::Init(FightController& fight, TowerModel& tower) {
    fight_ = &fight;
    towerModel_ = &tower;
    const auto& upgrades = tower.Type().upgrades;
    for (std::size_t i = 0; i < upgrades.size(); ++i) {
        if (upgrades[i].levels.empty()) continue;
        auto& button = Instantiate(towerUpgradeButtonTemplate_, towerUpgradeButtonsParent_.Get());
        button.Init(upgrades[i], i);
        button.SetRank(tower.GetUpgradeRank(i));
        button.Clicked.Add(this, &TowerUpgradeBox::HandleTowerUpgradeButtonClicked);
        upgradeButtons_.push_back(&button);
    }
    HideParchment();
    UpdateTick();
}

void TowerUpgradeBox::UpdateTick() {
    for (TowerUpgradeButton* button : upgradeButtons_) button->UpdateWithCurrentMana(fight_->CurrentMana());
    if (confirmStateUpgradeButton_) ShowPrompt();
}

void TowerUpgradeBox::EnsureOnScreenPoint(const Rect& tower, const Rect& area) {
    constexpr float Distance = 40;     // from the tower, for the arrow
    constexpr float FullHeight = 500;  // with the text, so that the box doesn't change sides when it appears
    Engine::Layout::ArrangeNow(Object());
    Engine::RectTransform& rect = Object().GetRectTransform();
    const Vec2 half = rect.Size() / 2.0f;
    const float height = std::max(2 * half.y, FullHeight);
    const bool isBelow = tower.min.y - Distance - height >= area.min.y;
    const bool isAbove = !isBelow && tower.max.y + Distance + height <= area.max.y;

    Vec2 position = tower.Center();
    if (isBelow) {
        position.y = tower.min.y - Distance - half.y;
    } else if (isAbove) {
        position.y = tower.max.y + Distance + half.y;
    } else {
        const bool isRight = tower.max.x + Distance + 2 * half.x <= area.max.x;
        position.x = isRight ? tower.max.x + Distance + half.x : tower.min.x - Distance - half.x;
    }
    const Vec2 low = area.min + half;
    position = glm::clamp(position, low, glm::max(low, area.max - half));
    rect.SetAnchoredPosition(position);

    const float reach = std::max(half.x - 70, 0.0f);  // the arrow doesn't leave the straight edge of the box
    const float arrowX = std::clamp(tower.Center().x - position.x, -reach, reach);
    for (Engine::RectTransform* arrow : {backgroundArrowTop_.Get(), backgroundArrowBottom_.Get()}) {
        arrow->SetAnchoredPosition({arrowX, arrow->AnchoredPosition().y});
    }
    backgroundArrowTop_->Object().SetActive(isBelow);
    backgroundArrowBottom_->Object().SetActive(isAbove);
}

void TowerUpgradeBox::HandleTowerUpgradeButtonClicked(TowerUpgradeButton& button) {
    const bool isConfirmed = button.GetConfirmState();
    for (TowerUpgradeButton* other : upgradeButtons_) other->SetConfirmState(false);
    HideParchment();
    if (isConfirmed) {
        fight_->TowersController().PerformUpgrade(*towerModel_, button.UpgradeIndex());
        button.SetRank(towerModel_->GetUpgradeRank(button.UpgradeIndex()));
        fight_->RangeCirclesController().ShowRange(towerModel_->MinRange(), towerModel_->MaxRange(),
                                                   towerModel_->LevelPosition());
        GlobalNotifier::Instance().Trigger(TowerUpgradeConfirmedEvent());
    } else {
        button.SetConfirmState(true);
        ShowParchment(button);
        GlobalNotifier::Instance().Trigger(TowerUpgradeSelectedEvent());
    }
}

void TowerUpgradeBox::ShowParchment(TowerUpgradeButton& button) {
    if (button.IsComplete()) return;
    confirmStateUpgradeButton_ = &button;
    const TowerUpgrade& upgrade = button.Upgrade();
    const TowerUpgradeLevel& level = upgrade.levels[static_cast<std::size_t>(button.Rank())];
    upgradeTitle_->SetKey({upgrade.titleKey});
    upgradeDescription_->SetMarkup(
        level.GetLocalizedStringToShow(upgrade.textTypeForShow, upgrade.towerSlugUpgradeIndexForShow).text);
    upgradeInfoRoot_->SetActive(true);
    ShowPrompt();
    PreviewRange();
}

void TowerUpgradeBox::HideParchment() {
    confirmStateUpgradeButton_ = nullptr;
    upgradeInfoRoot_->SetActive(false);
    fight_->RangeCirclesController().HideOldUpgradeRangeCircle();
}

void TowerUpgradeBox::ShowPrompt() {
    const char* key =
        confirmStateUpgradeButton_->Enabled() ? "UI_TOWERUPGRADEBOX_TAP_CONFIRM" : "UI_TOWERUPGRADEBOX_NO_MANA";
    if (promptText_->Key().name != key) promptText_->SetKey({key});
}

void TowerUpgradeBox::PreviewRange() {
    const TowerUpgrade& upgrade = confirmStateUpgradeButton_->Upgrade();
    const TowerUpgradeLevel& level = upgrade.levels[static_cast<std::size_t>(confirmStateUpgradeButton_->Rank())];
    const auto preview = [this](float from, float to) {
        fight_->RangeCirclesController().ShowTowerUpgradeRange(from, to, towerModel_->LevelPosition());
    };
    if (upgrade.textTypeForShow == TowerUpgradeTextType::RANGE_MIN) {
        preview(towerModel_->MinRange(), level.rangeMin.value_or(towerModel_->MinRange()));
    } else if (upgrade.textTypeForShow == TowerUpgradeTextType::RANGE_MAX) {
        preview(towerModel_->MaxRange(), level.rangeMax.value_or(towerModel_->MaxRange()));
    }
}

void TowerUpgradeBox::Remove(bool animated) {
    if (animated) {
        fadingAnimator_->Play("TowerUpgradeBoxClose");
    } else {
        Destroy();
    }
}

void TowerUpgradeBox::Fields(Engine::FieldReader& f) {
    f("towerUpgradeButtonTemplate", towerUpgradeButtonTemplate_);
    f("towerUpgradeButtonsParent", towerUpgradeButtonsParent_)("upgradeInfoRoot", upgradeInfoRoot_);
    f("upgradeTitle", upgradeTitle_)("upgradeDescription", upgradeDescription_)("promptText", promptText_);
    f("backgroundArrowTop", backgroundArrowTop_)("backgroundArrowBottom", backgroundArrowBottom_);
    f("fadingAnimator", fadingAnimator_);
    f.Operation("Destroy", &TowerUpgradeBox::Destroy);
}

}  // namespace Qarn
