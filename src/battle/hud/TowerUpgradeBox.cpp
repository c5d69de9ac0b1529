/*
 * Builds a button for each upgrade that has levels and lets the player buy in two taps. The first
 * tap puts a button into its confirm state and opens the parchment with the change, the prompt and
 * a preview of the range; the second has the towers controller perform the upgrade.
 * confirmStateUpgradeButton_ is set exactly while the parchment is open. UpdateTick keeps ranks,
 * mana and prompt current, also when something else has upgraded the tower. Init has to run before
 * the box is ticked or placed.
 */
#include "battle/hud/TowerUpgradeBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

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
    // Cuts after the last digit of the old text and before the first digit of the new one, so a
    // unit appears once: "Delay: 5 s" and "Delay: 4 s" give "Delay: 5 → 4 s".
    const std::size_t end = before.find_last_of(Digits), begin = after.find_first_of(Digits);
    // Without a number on both sides there is nothing to compare, and the new text stands alone.
    if (end == before.npos || begin == after.npos) return std::string(after);
    return fmt::format("{} → {}", before.substr(0, end + 1), after.substr(begin));
}

}  // namespace

void TowerUpgradeBox::Init(FightController& fight, TowerModel& tower) {
    fight_ = &fight;
    towerModel_ = &tower;
    const auto& upgrades = tower.Type().upgrades;
    for (std::size_t i = 0; i < upgrades.size(); ++i) {
        // Skipped upgrades make a button's place in upgradeButtons_ differ from its upgrade's
        // index. That is why the button is given i, and later calls ask it for UpgradeIndex().
        if (upgrades[i].levels.empty()) continue;
        auto& button = Instantiate(towerUpgradeButtonTemplate_, towerUpgradeButtonsParent_.Get());
        button.Init(upgrades[i], i);
        button.SetRank(tower.GetUpgradeRank(i));
        button.Clicked.Add(this, &TowerUpgradeBox::HandleTowerUpgradeButtonClicked);
        upgradeButtons_.push_back(&button);
    }
    range_ = {tower.MinRange(), tower.MaxRange()};
    HideParchment();
    UpdateTick();
    // EnsureOnScreenPoint reads the size of the first button, which the layout has to settle
    // before.
    Engine::Layout::ArrangeNow(Object());
}

void TowerUpgradeBox::UpdateTick() {
    const std::int32_t mana = fight_->ManaController().CurrentMana();
    for (TowerUpgradeButton* button : upgradeButtons_) {
        UpdateRank(*button);
        button->UpdateWithCurrentMana(mana);
    }
    // Tested after the loop, since UpdateRank may just have closed the parchment.
    if (confirmStateUpgradeButton_) ShowPrompt();
}

void TowerUpgradeBox::UpdateRank(TowerUpgradeButton& button) {
    const std::int32_t rank = towerModel_->GetUpgradeRank(button.UpgradeIndex());
    if (rank == button.Rank()) return;
    button.SetRank(rank);
    const Vec2 range(towerModel_->MinRange(), towerModel_->MaxRange());
    // Stores the new range and compares the old one with it, so the circle is drawn again only if
    // the upgrade changed the range.
    if (std::exchange(range_, range) != range) {
        fight_->RangeCirclesController().ShowRange(range.x, range.y, towerModel_->LevelPosition());
    }
    // The explained level has been bought, so its text and preview no longer fit. Other buttons
    // leave the parchment open.
    if (&button != confirmStateUpgradeButton_) return;
    button.SetConfirmState(false);
    HideParchment();
    Engine::Layout::ArrangeNow(Object());
}

void TowerUpgradeBox::EnsureOnScreenPoint(const Rect& tower, const Rect& area) {
    constexpr float Distance = 16, Spacing = 43;  // from the tower, and between two buttons on the same side
    if (upgradeButtons_.empty()) return;
    const Vec2 size = upgradeButtons_[0]->Object().GetRectTransform().Size(), half = size / 2.0f;
    // Both are measured between centres. For a tower 80 wide and buttons 100 wide, nearest is 40 +
    // 16 + 50 = 106 and step is 143.
    const float nearest = tower.Size().x / 2 + Distance + half.x, step = size.x + Spacing;
    const Vec2 low = area.min + Vec2(0, half.y);
    // Keeps the row half a button away from the upper and lower edges. The inner max keeps the
    // upper limit from falling below the lower one in an area that is too small, as clamp needs
    // them in order.
    const Vec2 centre = glm::clamp(tower.Center(), low, glm::max(low, area.max - Vec2(0, half.y)));

    const auto count = static_cast<int>(upgradeButtons_.size());
    const auto widthOf = [&](int buttons) {
        // How far a side reaches from the centre: two buttons of the example take 106 + 143 + 50 =
        // 299. An empty side takes 0 and fits, as the centre lies within the area.
        return buttons ? nearest + static_cast<float>(buttons - 1) * step + half.x : 0;
    };
    // With an odd count the left side gets one more: 3 buttons become 2 and 1.
    int left = (count + 1) / 2;
    if (centre.x - widthOf(left) < area.min.x) left = 0;
    // This already counts the buttons that the line above moved to the right. If they don't fit
    // there either, all go to the left.
    if (centre.x + widthOf(count - left) > area.max.x) left = count;
    for (int i = 0; i < count; ++i) {
        // Three buttons of the example, two of them on the left, stand at -249, -106 and 106.
        const float x = i < left ? -nearest - static_cast<float>(left - 1 - i) * step
                                 : nearest + static_cast<float>(i - left) * step;
        upgradeButtons_[static_cast<std::size_t>(i)]->Object().GetRectTransform().SetAnchoredPosition({x, 0});
    }
    towerUpgradeButtonsParent_->GetRectTransform().SetAnchoredPosition(centre);
}

void TowerUpgradeBox::HandleTowerUpgradeButtonClicked(TowerUpgradeButton& button) {
    // Has to be read before the loop clears the state of all buttons, this one included.
    const bool isConfirmed = button.GetConfirmState();
    for (TowerUpgradeButton* other : upgradeButtons_) other->SetConfirmState(false);
    HideParchment();
    if (isConfirmed) {
        fight_->TowersController().PerformUpgrade(*towerModel_, button.UpgradeIndex());
        // Shows the new rank and range at once instead of at the next tick. If the rank hasn't
        // changed, this does nothing.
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
    // The rank is also the index of the next level: at rank 0 the first level is offered.
    const TowerUpgradeLevel& level = upgrade.levels[static_cast<std::size_t>(button.Rank())];
    upgradeTitle_->SetKey({upgrade.titleKey});
    const auto tell = [&upgrade](const TowerUpgradeLevel& values) {
        return values.GetLocalizedStringToShow(upgrade.textTypeForShow, upgrade.towerSlugUpgradeIndexForShow).text;
    };
    // Both texts come from the same function, so they differ in their values and TellChange can
    // join them.
    upgradeDescription_->SetMarkup(TellChange(tell(towerModel_->CurrentValues()), tell(level)));
    upgradeInfoRoot_->SetActive(true);
    ShowPrompt();
    PreviewRange(upgrade, level);
}

void TowerUpgradeBox::HideParchment() {
    // With the pointer cleared, UpdateTick no longer calls ShowPrompt, which uses it unchecked.
    confirmStateUpgradeButton_ = nullptr;
    upgradeInfoRoot_->SetActive(false);
    fight_->RangeCirclesController().HideOldUpgradeRangeCircle();
}

void TowerUpgradeBox::ShowPrompt() {
    const char* key =
        confirmStateUpgradeButton_->Enabled() ? "UI_TOWERUPGRADEBOX_TAP_CONFIRM" : "UI_TOWERUPGRADEBOX_NO_MANA";
    // Runs at every tick while the parchment is open, so the label is touched only when the key
    // changes.
    if (promptText_->Key().name != key) promptText_->SetKey({key});
}

void TowerUpgradeBox::PreviewRange(const TowerUpgrade& upgrade, const TowerUpgradeLevel& level) {
    const auto preview = [this](float from, float to) {
        fight_->RangeCirclesController().ShowTowerUpgradeRange(from, to, towerModel_->LevelPosition());
    };
    // Only upgrades shown as a range get a preview. A level without a distance of its own previews
    // the current one.
    if (upgrade.textTypeForShow == TowerUpgradeTextType::RANGE_MIN) {
        preview(towerModel_->MinRange(), level.rangeMin.value_or(towerModel_->MinRange()));
    } else if (upgrade.textTypeForShow == TowerUpgradeTextType::RANGE_MAX) {
        preview(towerModel_->MaxRange(), level.rangeMax.value_or(towerModel_->MaxRange()));
    }
}

void TowerUpgradeBox::Remove(bool animated) {
    if (animated) {
        // This only starts the clip. The object exists until Destroy is called.
        fadingAnimator_->Play("TowerUpgradeBoxClose");
    } else {
        Destroy();
    }
}

void TowerUpgradeBox::Fields(Engine::FieldReader& f) {
    f("towerUpgradeButtonTemplate", towerUpgradeButtonTemplate_);
    f("towerUpgradeButtonsParent", towerUpgradeButtonsParent_)("upgradeInfoRoot", upgradeInfoRoot_);
    f("upgradeTitle", upgradeTitle_)("upgradeDescription", upgradeDescription_)("promptText", promptText_);
    f("fadingAnimator", fadingAnimator_);
    f.Operation("Destroy", &TowerUpgradeBox::Destroy);
}

}  // namespace Qarn
