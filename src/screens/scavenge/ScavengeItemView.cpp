/*
 * Draws one place in the list of places. Init sets its fixed look and Draw the parts that follow
 * its state, while the loot is drawn separately: normally the likeliest rewards, or the wanted
 * ones while the place is highlighted. Since Draw leaves the loot alone, redrawing every second
 * doesn't undo a highlight.
 */
#include "screens/scavenge/ScavengeItemView.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/FormatUtils.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "map/ScavengeGameStateData.h"
#include "map/ScavengeLook.h"
#include "map/ScavengeManager.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Image, Engine::Label;

ENGINE_COMPONENT(ScavengeItemView);

void ScavengeItemView::Init(const GameConfigs::LibScavengeLevel& level) {
    level_ = &level;
    // Each call of Init adds another handler, so a view should be initialised once. The handler
    // reads level_ when tapped, so the level must outlive the view.
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { ScavengeItemClicked(*level_); });
    const ScavengeLook look = LookOf(level);
    Part<Image>("Place").SetColor(look.sky);
    Part<Image>("Landmark").SetSprite(Engine::Sprite::Find(look.landmark));
    Part<Label>("Title").SetKey({look.titleKey});
    Part<Label>("Energy/Number").SetText(fmt::to_string(level.energyCost));
    DrawLoot(MostLikelyLoot());
}

// The second reward is shown, too, if it is nearly as likely as the first.
RewardItemList ScavengeItemView::MostLikelyLoot() const {
    constexpr double NearlyAsLikely = 0.75;
    // The first entry is taken as the likeliest, so the list must be sorted by falling
    // probability.
    const auto& rewards = level_->rewardTreeList;
    RewardItemList loot;
    if (!rewards.empty()) loot.push_back(rewards[0].item);
    // With 0.4 for the first, the second must exceed 0.3: 0.35 is shown and 0.25 is not. A third
    // reward is never considered.
    if (rewards.size() > 1 && rewards[1].probability > NearlyAsLikely * rewards[0].probability) {
        loot.push_back(rewards[1].item);
    }
    return loot;
}

void ScavengeItemView::DrawLoot(const RewardItemList& loot) const {
    const Engine::Vec2 size(loot.size() > 1 ? 120 : 150);
    Brimwick::Extensions::DestroyChildrenImmediate(Part("Loot"));
    for (const RewardItem& reward : loot) AddItem(Part("Loot"), reward, {.targetSize = size});
}

void ScavengeItemView::Draw() const {
    const ScavengeState state = ScavengeManager::GetState(*level_);
    Part("Lock").SetActive(state == ScavengeState::Locked);
    // Spent keeps the price and the tries visible, but under the shade that covers every state
    // except Open.
    const bool isForEnergy = state == ScavengeState::Open || state == ScavengeState::Spent;
    Part("Energy").SetActive(isForEnergy);
    Part("Times").SetActive(isForEnergy);
    Part("Next").SetActive(state == ScavengeState::VipLocked);
    Part("Reset").SetActive(state == ScavengeState::Resettable);
    Part("Vip").SetActive(state == ScavengeState::VipLocked);
    Part("Shade").SetActive(state != ScavengeState::Open);
    const std::int32_t maximum = Configuration().ScavengeLevelData().MaximumPlayTimes();
    Part<Label>("Times/Number")
        .SetText(Brimwick::FormatUtils::SlashFormat(ScavengeManager::GetPlaysLeft(*level_), maximum, true));
    Part<Label>("Next/Number").SetMarkup(FormatUtils::FormatTimeSpan(ScavengeManager::TimeUntilReset(), true).text);
    Part<Label>("Reset/Number").SetText(FormatUtils::FormatNumber(ScavengeManager::GetResetCost()));
}

// Searches all rewards of the place, while Shows looks only at those pictured without a highlight.
// What Shows finds, Has finds too.
bool ScavengeItemView::Has(const ScavengeGameStateData& wanted) const {
    return std::ranges::any_of(level_->rewardTreeList,
                               [&](const UnrollItemDouble& reward) { return wanted.IsWanted(reward.item); });
}

bool ScavengeItemView::Shows(const ScavengeGameStateData& wanted) const {
    return std::ranges::any_of(MostLikelyLoot(), [&](const RewardItem& reward) { return wanted.IsWanted(reward); });
}

void ScavengeItemView::CreateHighlight(const ScavengeGameStateData& wanted) const {
    Part("Highlight").SetActive(true);
    // All wanted rewards replace the usual pictures, including unlikely ones. If none fitted, the
    // loot would be left empty, so Shows or Has should be asked first.
    RewardItemList loot;
    for (const UnrollItemDouble& reward : level_->rewardTreeList) {
        if (wanted.IsWanted(reward.item)) loot.push_back(reward.item);
    }
    DrawLoot(loot);
}

void ScavengeItemView::CleanHighlight() const {
    // The list calls this for each place when it is hidden; those without a highlight needn't have
    // their loot rebuilt.
    if (!Part("Highlight").IsActiveSelf()) return;
    Part("Highlight").SetActive(false);
    DrawLoot(MostLikelyLoot());
}

}  // namespace Qarn
