/*
 * Shows one reward and turns touches into an event or a popup. Init fills the slot and leaves it
 * deaf to touches until SetInteractive(true). A tap only raises Clicked with the slot itself. The
 * listener decides whether ToggleSelect follows, so a limit on the number of picks can be kept
 * outside.
 */
#include "screens/shop/MultiRewardItemSlot.h"

#include "audio/AudioManager.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::Tween;

ENGINE_COMPONENT(MultiRewardItemSlot);

static constexpr float TOGGLE_ANIMATION_DURATION = 0.125f;

void MultiRewardItemSlot::OnCreate() {
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { Clicked(*this); });
    Object().Require<Engine::LongPressGesture>().LongPressed.Add(
        this, [this](Engine::Gesture&) { Part<ResourceItemView>("Item").OpenDetailedPopup(); });
}

void MultiRewardItemSlot::Init(const RewardItem& reward) {
    const bool isCard = reward.type == RewardItemType::CARD;
    Part<ResourceItemView>("Item").Init(
        reward, {.targetSize = isCard ? Engine::Vec2(252, 336) : Engine::Vec2(226, 226), .isShowAmount = !isCard});
    // A slot begins locked, because tap and long press must not work before its owner allows them.
    SetInteractive(false);
}

void MultiRewardItemSlot::ShowNew() {
    const RewardItem& reward = Part<ResourceItemView>("Item").Item();
    // Rewards other than cards give null here, and so never get the mark.
    const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
    const bool isNew = card && !SavedCards().ContainsCardIdent(*card);
    Part("New").SetActive(isNew);
}

void MultiRewardItemSlot::ToggleSelect() {
    constexpr float TOGGLE_ANIMATION_SCALE = 1.15f;
    selected_ = !selected_;
    Audio().PlaySfx(SFX::BUTTON3);
    Part("Chosen").SetActive(selected_);
    // A quick second tap must stop the running tween first, or two tweens would pull the scale to
    // different sizes.
    toggleTween_.Kill();
    toggleTween_ = Engine::ScaleTo(Object(), selected_ ? TOGGLE_ANIMATION_SCALE : 1, TOGGLE_ANIMATION_DURATION)
                       .SetEase(Engine::Ease::InOutBack);
}

void MultiRewardItemSlot::ChangeColor(bool canPick) {
    colorTween_.Kill();
    // This fades the whole slot to 0.4 and back, in the same time as the scale. It changes neither
    // the selection nor whether the slot can be touched.
    colorTween_ = Tween::To(Object().Require<CanvasGroup>(), &CanvasGroup::Alpha, &CanvasGroup::SetAlpha,
                            canPick ? 1.0f : 0.4f, TOGGLE_ANIMATION_DURATION);
}

void MultiRewardItemSlot::SetInteractive(bool interactive) {
    Object().Require<Engine::TapGesture>().SetEnabled(interactive);
    Object().Require<Engine::LongPressGesture>().SetEnabled(interactive);
}

}  // namespace Qarn
