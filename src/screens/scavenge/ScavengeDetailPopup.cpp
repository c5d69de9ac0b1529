/*
 * Lets the player search one place for energy, and pay gems to search it again once the tries are
 * used up. Init fills in what stays the same for the place; Draw shows what depends on its state,
 * and runs once a second and after each search or reset. A search takes effect at once, but its
 * loot is announced only when the tween falling_ ends. Until then a tap on any of the popup's
 * buttons, or a call of Close, just ends that wait, and the resource bars stay frozen so that they
 * don't give the result away.
 */
#include "screens/scavenge/ScavengeDetailPopup.h"

#include <fmt/format.h>

#include <array>

#include "audio/AudioManager.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/FormatUtils.h"
#include "framework/Logging.h"
#include "localization/FormatUtils.h"
#include "map/ScavengeLook.h"
#include "map/ScavengeManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/BurstingItem.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label, Engine::Sprite;
using UI::TextMessageConfig;

ENGINE_COMPONENT(ScavengeDetailPopup);

void ScavengeDetailPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    PayOnSecondTap(Part<Button>("Reset"), [this] { return OfferReset(); });
    // At the time of the daily reset, the place can be searched again.
    UI::EachSecond(*this, [this] {
        // The timer is set up in OnCreate, so it may tick before Init has set the place.
        if (!level_) return;
        ScavengeManager::ResetIfDue();
        Draw();
    });
}

// --- What the player sees

void ScavengeDetailPopup::Init(const GameConfigs::LibScavengeLevel& level) {
    // Only the address is kept, so the level must outlive the popup.
    level_ = &level;
    const ScavengeLook look = LookOf(level);
    Part<Label>("Title").SetKey({look.titleKey});
    Part<Image>("Place").SetColor(look.sky);
    Part<Image>("Landmark").SetSprite(Sprite::Find(look.landmark));
    Part<Image>("Find").SetSprite(Sprite::Find(level.picture));
    Part<Label>("EnergyPrice/Number").SetText(fmt::to_string(level.energyCost));
    // Rows and branches are paired by index, so the order of these names must follow the order of
    // the branches in the reward tree.
    constexpr std::array Rows{"Primary", "Secondary", "Rare"};
    const auto& branches = level.rewardTree.Branches();
    Brimwick::Logging::Assert(branches.size() >= Rows.size(),
                              "Not support less than 3 type of loot in reward tree list");
    for (std::size_t i = 0; i < Rows.size(); ++i) {
        // The loop checks the size by itself and doesn't lean on the assertion: with two branches
        // the row Rare is hidden and branches[2] is never read. A fourth branch would not be
        // shown.
        Part(Rows[i]).SetActive(i < branches.size());
        if (i < branches.size()) SetLootRow(Part(Rows[i]), branches[i]);
    }
    Draw();
}

// Items are added without clearing the row, so a second call for the same row would show them
// twice. The only chance written out is the weight of the whole branch; those of the single
// rewards are not drawn.
void ScavengeDetailPopup::SetLootRow(const Engine::SceneObject& row,
                                     const GameConfigs::LibRewardItemBranch& branch) const {
    row.Part<Label>("Chance").SetKey({"UI_SCAVENGE_CHANCE"}, {branch.Weight()});
    for (const auto& [chance, reward] : ScavengeRewardDrawMechanism::UnrollCollapseSortRewards(branch)) {
        AddItem(row.Part("Loot"), reward,
                {.targetSize = Engine::Vec2(150), .interactionType = ResourceItemInteractionType::TOOL_TIP});
    }
}

// Open shows Scavenge alone. Spent shows it grey, Resettable shows Reset and VipLocked shows Vip,
// each of them together with the time until the daily reset.
void ScavengeDetailPopup::Draw() const {
    const ScavengeState state = ScavengeManager::GetState(*level_);
    Part("Scavenge").SetActive(state == ScavengeState::Open || state == ScavengeState::Spent);
    Part<Button>("Scavenge").SetGrey(state != ScavengeState::Open);
    Part("Reset").SetActive(state == ScavengeState::Resettable);
    Part("Vip").SetActive(state == ScavengeState::VipLocked);
    Part("Next").SetActive(state != ScavengeState::Open);
    Part<Label>("Next").SetKey({"UI_SCAVENGE_NEXT"}, {FormatUtils::FormatTimeSpan(ScavengeManager::TimeUntilReset())});
    const std::int32_t maximum = Configuration().ScavengeLevelData().MaximumPlayTimes();
    Part<Label>("Times").SetText(
        Brimwick::FormatUtils::SlashFormat(ScavengeManager::GetPlaysLeft(*level_), maximum, true));
    Part<Label>("GemPrice/Number").SetText(FormatUtils::FormatNumber(ScavengeManager::GetResetCost()));
    Part<Label>("Vip/Content/Text").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {ScavengeManager::GetVipLevelForNextReset()});
}

// --- Searching

void ScavengeDetailPopup::Scavenge() {
    if (falling_.IsAlive()) return falling_.Complete();
    if (!IsOpen() || !AccountManager::CanChangePlayerSave()) return;
    // Comes before the tries are counted, so that a tap just after the daily reset isn't refused
    // because of yesterday's searches, even if the timer hasn't ticked yet.
    ScavengeManager::ResetIfDue();
    if (ScavengeManager::GetPlaysLeft(*level_) <= 0) {
        Audio().PlaySfx(SFX::BUTTON1);
        UI::OpenTextMessagePopup(
            TextMessageConfig{{"UI_SCAVENGE_NO_SCAVENGES_LEFT_TITLE"}, {"UI_SCAVENGE_NO_SCAVENGES_LEFT_TEXT"}});
    } else if (!PlayerSave().IsEnoughCurrency(CurrencyType::Energy, level_->energyCost)) {
        // Scavenge itself is handed over as the callback, so going on from there passes through
        // all the checks above once more.
        OpenNotEnoughEnergyPopup({this, &ScavengeDetailPopup::Scavenge});
    } else {
        // The order counts here. The bars are frozen before the search changes the save, and
        // ShowLoot sets falling_ before Draw may put Reset or Vip where Scavenge was, so that a
        // hasty second tap finds the tween alive.
        const GlobalNotifier::Hold hold;
        PanelsManager::Instance()->TopPanel().FreezeResourceBars();  // until the player sees what they have found
        ShowLoot(ScavengeManager::Scavenge(*level_));
        Draw();
    }
}

// What lies there shakes, and the loot falls out of it.
void ScavengeDetailPopup::ShowLoot(const RewardItemList& loot) {
    // Five turns of 0.08 seconds take 0.4 seconds, well within the 0.9 seconds of waiting. The
    // last angle is 0, which leaves the picture upright.
    constexpr float Duration = 0.9f, Swing = 0.08f;
    Engine::SceneObject& find = Part("Find");
    Engine::Sequence shaking;
    for (const float angle : {-5, 5, -3, 3, 0}) shaking.Append(RotateLocalTo(find, angle, Swing));
    BurstInto(loot, Part("Falling"), Part("Treasure").Position());
    Audio().PlaySfx(SFX::BUILD);
    // The loot is captured by value because the parameter refers to a temporary of Scavenge, which
    // is gone long before the tween ends.
    falling_ = Engine::Tween::Call(Duration, this,
                                   [loot] { ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(loot); });
}

std::optional<Purchase> ScavengeDetailPopup::OfferReset() {
    if (falling_.IsAlive()) {  // the tap was meant for Scavenge, whose place this button has taken
        falling_.Complete();
        return {};
    }
    // If the daily reset has come since the last tick, the place is open again. Draw then shows
    // that, and the check below returns no purchase, so the player doesn't pay for what they have
    // just got for free.
    ScavengeManager::ResetIfDue();
    Draw();
    if (ScavengeManager::GetState(*level_) != ScavengeState::Resettable) return {};
    return Purchase{.price = {RewardItemType::GEMS, ScavengeManager::GetResetCost(), {}},
                    .logContext = "ResetScavenge",
                    .onSucceeded = [this] {
                        ScavengeManager::Reset(*level_);
                        Draw();
                    }};
}

void ScavengeDetailPopup::TellVipLevel() {
    // Its button appears below the finger that has just tapped on Scavenge.
    if (falling_.IsAlive()) return falling_.Complete();
    UI::OpenTextMessagePopup(
        TextMessageConfig{{"UI_SCAVENGE_SCAVENGERESET"},
                          {"UI_VIP_LEVEL_REQUIRED_TO_UNLOCK_FEATURE", {ScavengeManager::GetVipLevelForNextReset()}}});
}

// --- The popup

void ScavengeDetailPopup::Close() { falling_.IsAlive() ? falling_.Complete() : CustomClosablePopup::Close(); }

void ScavengeDetailPopup::HandlePopupClosed() {
    // The wait is killed and not completed, so that the loot popup doesn't open over another
    // screen. Its callback won't run then, which is why the bars have to be thawed here.
    if (falling_.IsAlive()) {  // the screen was left meanwhile
        falling_.Kill();
        PanelsManager::Instance()->TopPanel().ThawResourceBars();
    }
    CustomClosablePopup::HandlePopupClosed();
}

void ScavengeDetailPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    // Templates refer to these operations by name, so the strings must change together with them.
    f.Operation("Scavenge", &ScavengeDetailPopup::Scavenge);
    f.Operation("TellVipLevel", &ScavengeDetailPopup::TellVipLevel);
}

ScavengeDetailPopup& OpenScavengeDetailPopup(const GameConfigs::LibScavengeLevel& level) {
    return UI::OpenPopup<ScavengeDetailPopup>(level);
}

}  // namespace Qarn
