/*
 * Runs the course of a popup that hands over rewards. AddReward puts invisible objects into a
 * grid, and ShowRewards arranges them and builds one sequence that reveals them and then the claim
 * button. The running sequence is kept in showing_, so that FinishShowing can complete it early.
 * The resource bars are frozen from Open on, and either the flight started by Close or
 * HandlePopupClosed thaws them.
 */
#include "ui/rewards/RewardsPopup.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Numbers.h"
#include "engine/input/Gestures.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"
#include "ui/cards/CardView.h"
#include "ui/cards/RewardCardView.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/rewards/RewardFlight.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::SceneObject, Engine::Sequence;

namespace {

constexpr float LongestShow = 1.5f;  // however many rewards there are
constexpr Engine::Vec2 CellOfItem{300, 330}, CellOfCard{316, 480};
constexpr float Spacing = 28;

// The fewer rewards there are, the larger they are shown.
float ScaleOf(std::size_t count) { return count == 1 ? 1.4f : count <= 3 ? 1.2f : 1; }

const FuseEvolveCardDescriptor* FindCard(const RewardItem& reward) {
    const auto* ident = std::get_if<FuseEvolveCardIdent>(&reward.id);
    return ident ? CardLibrary().GetCardDescriptor(*ident) : nullptr;
}

}  // namespace

void RewardsPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { FinishShowing(); });
    // The button stays away until the sequence of ShowRewards activates it, so the popup can't be
    // claimed before.
    Part("Claim").SetActive(false);
    Part<Engine::Button>("Claim").Clicked.Add(this, &RewardsPopup::HandleClaimButton);
}

void RewardsPopup::Open() {
    PanelsManager::Instance()->TopPanel().FreezeResourceBars();
    hasFrozenBars_ = true;
    CustomClosablePopup::Open();
}

void RewardsPopup::Close() {
    if (!IsOpen()) return;
    // Clearing the flag hands the thawing over to the flight. Otherwise HandlePopupClosed would
    // thaw the bars itself, before the pictures land.
    hasFrozenBars_ = false;  // they thaw when the rewards have reached them
    // The flight starts from the places of the views, so it has to be set up before the popup
    // closes.
    FlyToResourceBars(Part("Rewards").GetAllInChildren<ResourceItemView>());
    CustomClosablePopup::Close();
}

void RewardsPopup::HandlePopupClosed() {
    // The flag is still set here if the popup went away without Close. Then no flight thaws the
    // bars, and it has to be done here.
    if (std::exchange(hasFrozenBars_, false)) PanelsManager::Instance()->TopPanel().ThawResourceBars();
    CustomClosablePopup::HandlePopupClosed();
}

void RewardsPopup::HandlePopupOpened() {
    CustomClosablePopup::HandlePopupOpened();
    ShowRewards();
}

RewardCardView* RewardsPopup::AddReward(const RewardItem& reward, ResourceItemInteractionType interaction) {
    SceneObject& rewards = Part("Rewards");
    const FuseEvolveCardDescriptor* card = FindCard(reward);
    SceneObject& object = Instantiate(Engine::Template::Require(card ? "ui/RewardCard" : "ui/GainedItem"), &rewards);
    // Invisible until ShowRewards fades it in.
    object.Require<CanvasGroup>().SetAlpha(0);
    if (!card) {
        object.Part<ResourceItemView>("Item").Init(
            reward, {.isShowAmount = true, .enableRedBadge = true, .interactionType = interaction});
        return nullptr;
    }
    // The grid has one cell size for all, so a single card makes the cells of the other rewards
    // larger, too. RemoveRewards sets it back.
    rewards.Require<Engine::Grid>().SetCell(CellOfCard);
    auto& view = object.Require<RewardCardView>();
    view.Draw(Card(*card));
    view.Clicked.Add(this, [](RewardCardView& view) { OpenCardDetailPopup(view.GetCardView().GetCard()); });
    return &view;
}

void RewardsPopup::RemoveRewards() {
    SceneObject& rewards = Part("Rewards");
    Brimwick::Extensions::DestroyChildrenImmediate(rewards);
    rewards.Require<Engine::Grid>().SetCell(CellOfItem);
}

void RewardsPopup::Arrange() {
    auto& grid = Part<Engine::Grid>("Rewards");
    const int count = static_cast<int>(grid.Object().Children().size());
    // Scaling a reward doesn't enlarge its cell, so the spacing makes up for it. A single item of
    // 300 by 330 is shown at 1.4, which adds 120 and 132 to the spacing of 28.
    grid.SetSpacing(grid.Cell() * (ScaleOf(static_cast<std::size_t>(count)) - 1) + Engine::Vec2(Spacing));
    const float width = Part("List").GetRectTransform().Size().x;
    // A row has one gap less than it has cells, hence the extra gap added to the width.
    const int fitting = Engine::ToInt((width + grid.Spacing().x) / (grid.Cell().x + grid.Spacing().x));
    // Rounds up, and then spreads the rewards evenly. If 5 fit and there are 7, that makes 2 rows
    // and 4 columns: 4 and 3 rewards instead of 5 and 2. Without rewards there are 0 rows, and the
    // grid gets one column.
    const int rows = (count + fitting - 1) / std::max(fitting, 1);
    grid.SetColumns(rows > 0 ? (count + rows - 1) / rows : 1);
}

void RewardsPopup::ShowRewards(float longestInterval) {
    Arrange();
    const auto& rewards = Part("Rewards").Children();
    // The button counts as one more entry. With 3 rewards 1.5 / 4 is 0.375, so the default of 0.25
    // holds; with 9 the interval shrinks to 0.15.
    const float interval = std::min(longestInterval, LongestShow / static_cast<float>(rewards.size() + 1));
    const float rewardScale = ScaleOf(rewards.size());
    Sequence sequence;
    float time = 0;
    const auto show = [&](SceneObject& object, float scale) {
        object.SetLocalScale(Engine::Vec3(0.3f));
        sequence.Insert(time, TweenHelper::FadeIn(object.Require<CanvasGroup>()));
        sequence.Insert(time, ScaleTo(object, scale, 0.25f).SetEase(Engine::Ease::OutBack));
        time += interval;
    };
    for (const auto& reward : rewards) {
        // Has to be inserted before show, which moves time on to the next reward.
        sequence.InsertCallback(time, {reward.get(), [this, &object = *reward] { HandleShown(object); }});
        show(*reward, rewardScale);
    }
    SceneObject& claim = Part("Claim");
    sequence.InsertCallback(time, {this, [&claim] { claim.SetActive(true); }});
    // Set now, so that the button is still invisible when the callback activates it, and fades in
    // from there.
    claim.Require<CanvasGroup>().SetAlpha(0);
    show(claim, 1);
    showing_ = sequence;
}

void RewardsPopup::HideRewards(Callback next) {
    Part("Claim").SetActive(false);
    const auto& rewards = Part("Rewards").Children();
    const float interval = LongestShow / static_cast<float>(rewards.size() + 1);
    Sequence sequence;
    float time = 0;
    for (const auto& reward : rewards) {
        sequence.Insert(time, TweenHelper::ScaleFadeOut(reward->Require<CanvasGroup>()));
        time += std::min(interval, DELAY_BETWEEN_REWARD);
    }
    // Appended, so it comes after the last reward is gone. The function may start another
    // sequence, which FinishShowing then completes as well.
    sequence.AppendCallback({this, next});
    showing_ = sequence;
}

// What follows may have to be shown, too.
void RewardsPopup::FinishShowing() {
    // Completing runs the callbacks of the rewards still to come at once. The flag mutes them, or
    // their sounds would play on top of each other; the banners of cards still appear.
    isFinishing_ = true;
    while (showing_.IsAlive()) showing_.Complete();
    isFinishing_ = false;
}

void RewardsPopup::SetClaimButtonTextKey(const char* key) { Part<Engine::Label>("Claim/Content/Text").SetKey({key}); }

void RewardsPopup::HandleShown(const SceneObject& reward) const {
    auto* card = reward.Get<RewardCardView>();
    if (card) card->ShowBanners();
    if (!isFinishing_) PlaySoundOf(card);
}

void RewardsPopup::PlaySoundOf(const RewardCardView* card) const {
    Audio().PlaySfx(card ? card->GetCardView().GetCard().GetCardRaritySFXByIdent() : SFX::GEMS);
}

}  // namespace Qarn
