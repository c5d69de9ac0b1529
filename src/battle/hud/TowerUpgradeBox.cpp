#include "battle/hud/TowerUpgradeBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>

#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/towers/TowerModel.h"
#include "battle/towers/TowersController.h"
#include "combat/BattleEvents.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Rect, Engine::Vec2;

ENGINE_COMPONENT(TowerUpgradeBox);

namespace {

// Makes "Damage: 8–12 → 12–17" of "Damage: 8–12" and "Damage: 12–17", which only differ in their numbers.
std::string TellChange(std::string_view before, std::string_view after) {
    constexpr std::string_view Digits = "0123456789";
    const std::size_t end = before.find_last_of(Digits), begin = after.find_first_of(Digits);
    if (end == before.npos || begin == after.npos) return std::string(after);
    return fmt::format("{} → {}", before.substr(0, end + 1), after.substr(begin));
}

}  // namespace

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
    Engine::Layout::ArrangeNow(Object());
}

void TowerUpgradeBox::UpdateTick() {
    const std::int32_t mana = fight_->ManaController().CurrentMana();
    for (TowerUpgradeButton* button : upgradeButtons_) {
        UpdateRank(*button);
        button->UpdateWithCurrentMana(mana);
    }
    if (confirmStateUpgradeButton_) ShowPrompt();
}

void TowerUpgradeBox::UpdateRank(TowerUpgradeButton& button) {
    const std::int32_t rank = towerModel_->GetUpgradeRank(button.UpgradeIndex());
    if (rank == button.Rank()) return;
    button.SetRank(rank);
    fight_->RangeCirclesController().ShowRange(towerModel_->MinRange(), towerModel_->MaxRange(),
                                               towerModel_->LevelPosition());
    if (&button != confirmStateUpgradeButton_) return;
    button.SetConfirmState(false);
    HideParchment();
    Engine::Layout::ArrangeNow(Object());
}

void TowerUpgradeBox::EnsureOnScreenPoint(const Rect& tower, const Rect& area) {
    constexpr float Distance = 40;                          // from the tower, for the arrow
    constexpr float ButtonsHeight = 292, FullHeight = 500;  // without and with the text
    Engine::RectTransform& rect = Object().GetRectTransform();
    const Vec2 size = rect.Size(), half = size / 2.0f;
    const float height = std::max(size.y, FullHeight);
    const bool isBelow = tower.min.y - Distance - height >= area.min.y;
    const bool isRight = tower.max.x + Distance + size.x <= area.max.x;

    // The middle of the upper edge.
    Vec2 top = tower.Center() + Vec2(0, ButtonsHeight / 2);
    if (isBelow) {
        top.y = tower.min.y - Distance;
    } else {
        top.x = isRight ? tower.max.x + Distance + half.x : tower.min.x - Distance - half.x;
    }
    const Vec2 low = area.min + Vec2(half.x, height);
    top = glm::clamp(top, low, glm::max(low, area.max - Vec2(half.x, 0)));
    const Vec2 position = top - Vec2(0, half.y);
    rect.SetAnchoredPosition(position);
    PlaceArrow(tower.Center() - position, isBelow);
}

void TowerUpgradeBox::PlaceArrow(const Vec2& target, bool isAtTop) {
    constexpr float Height = 12;  // of its centre, above the edge
    constexpr float Corner = 70;  // the arrow doesn't leave the straight part of the edge
    const Vec2 half = Object().GetRectTransform().Size() / 2.0f, reach = half - Corner;
    if (isAtTop) {
        backgroundArrow_->SetAnchoredPosition({std::clamp(target.x, -reach.x, reach.x), half.y + Height});
        backgroundArrow_->Object().SetLocalRotation(Engine::RotationFromDegrees(180));
    } else {
        const float side = target.x < 0 ? -1 : 1;
        backgroundArrow_->SetAnchoredPosition({side * (half.x + Height), std::clamp(target.y, -reach.y, reach.y)});
        backgroundArrow_->Object().SetLocalRotation(Engine::RotationFromDegrees(side * 90));
    }
}

void TowerUpgradeBox::HandleTowerUpgradeButtonClicked(TowerUpgradeButton& button) {
    const bool isConfirmed = button.GetConfirmState();
    for (TowerUpgradeButton* other : upgradeButtons_) other->SetConfirmState(false);
    HideParchment();
    if (isConfirmed) {
        fight_->TowersController().PerformUpgrade(*towerModel_, button.UpgradeIndex());
        UpdateRank(button);
        GlobalNotifier::Instance().Trigger(TowerUpgradeConfirmedEvent());
    } else {
        button.SetConfirmState(true);
        ShowParchment(button);
        GlobalNotifier::Instance().Trigger(TowerUpgradeSelectedEvent());
    }
    Engine::Layout::ArrangeNow(Object());  // the box is placed before the next layout, and needs its new size
}

void TowerUpgradeBox::ShowParchment(TowerUpgradeButton& button) {
    confirmStateUpgradeButton_ = &button;
    const TowerUpgrade& upgrade = button.Upgrade();
    const TowerUpgradeLevel& level = upgrade.levels[static_cast<std::size_t>(button.Rank())];
    upgradeTitle_->SetKey({upgrade.titleKey});
    const auto tell = [&upgrade](const TowerUpgradeLevel& values) {
        return values.GetLocalizedStringToShow(upgrade.textTypeForShow, upgrade.towerSlugUpgradeIndexForShow).text;
    };
    upgradeDescription_->SetMarkup(TellChange(tell(towerModel_->CurrentValues()), tell(level)));
    upgradeInfoRoot_->SetActive(true);
    ShowPrompt();
    PreviewRange(upgrade, level);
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

void TowerUpgradeBox::PreviewRange(const TowerUpgrade& upgrade, const TowerUpgradeLevel& level) {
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
    f("backgroundArrow", backgroundArrow_)("fadingAnimator", fadingAnimator_);
    f.Operation("Destroy", &TowerUpgradeBox::Destroy);
}

}  // namespace Qarn
