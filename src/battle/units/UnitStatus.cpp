/*
 * Changes a unit's states and keeps its looks in step with them. Two factors decide how opaque it
 * appears, its own opacity and the fade beside the battlefield, and both reach the view and the
 * shadow through SetAlpha. Freezing breaks off movement and animations, and a pair of timers
 * drives periodic invisibility. Several of the visual steps skip a unit without a view.
 */
#include <algorithm>
#include <utility>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/views/UnitView.h"
#include "engine/base/Chance.h"
#include "engine/tween/ObjectTweens.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/SpriteNode.h"
#include "shell/GameManager.h"
#include "spells/FlareData.h"
#include "spells/effects/AliveEffect.h"
#include "spells/effects/EffectManager.h"

// States of a unit, and what is shown on it.
namespace Qarn {

// Stores the alpha without the edge factor, so that UpdateEdgeOpacity can apply it again when that
// factor changes. An alpha of 0.125 at an edge opacity of 0.5 is shown as 0.0625.
void UnitModel::SetAlpha(float alpha) {
    opacity_ = alpha;
    if (view_) view_->Animatable().SetRenderersAlpha(alpha * edgeOpacity_);
    SetShadowAlpha(alpha);
}

void UnitModel::SetShadowAlpha(float alpha) {
    if (!shadowNode_) return;
    Engine::Color color = fight_.Level().ShadowColor();
    color.a *= alpha * edgeOpacity_;
    shadowNode_->Renderer().SetColor(color);
}

// Wide screens show how the roads go on beside the battlefield. Who comes or leaves there fades within some steps.
void UnitModel::UpdateEdgeOpacity() {
    constexpr float FADE_DISTANCE = 40;
    // Negative inside the field, otherwise the distance past the edge. With a width of 1000, x =
    // 1020 gives 20 and an opacity of 0.5; x = 500 gives -500, which ends up clamped to 1.
    const float outside = std::max(-levelPosition_.x, levelPosition_.x - fight_.LevelController().battlefield.x);
    const float opacity = std::clamp(1 - outside / FADE_DISTANCE, 0.0f, 1.0f);
    // Stores the new factor before SetAlpha reads it, and leaves the renderers alone while it
    // stays the same.
    if (opacity == std::exchange(edgeOpacity_, opacity)) return;
    SetAlpha(opacity_);
}

void UnitModel::SetFrozen(bool frozen) {
    if (Dead() || frozen == frozen_) return;
    frozen_ = frozen;
    if (!frozen) return fight_.BattleEnded() ? IdleState() : AttackOrNoOpponent();
    // An enemy keeps its opponent, who goes on hitting it.
    if (UnitModel* opponent = opponent_; opponent && allegiance_ == Allegiance::DEFENDER) {
        // The local copy stays usable whatever Disengage does to opponent_. The opponent is only
        // released if it was fighting this unit and not another.
        Disengage();
        if (opponent->opponent_ == this && !fight_.BattleEnded()) opponent->NoOpponent();
    }
    StopMovement();
    StopAnimations();
}

// --- Invisibility

void UnitModel::MakeInvisible() {
    constexpr float INVISIBLE_OPACITY = 0.125f;
    constexpr float MAKE_INVISIBLE_DURATION = 16384;  // until it is replaced by the other effect
    invisible_ = true;
    SetAlpha(INVISIBLE_OPACITY);
    fight_.EffectPlayer().PlayEffect(*this, "make_invisible", MAKE_INVISIBLE_DURATION);
}

// Leaves visibleTimer_ alone, so a periodic unit whose pause has run out hides again once no
// circle reveals it. Only an invisible phase that runs its full time starts a new pause.
void UnitModel::UnmakeInvisible() {
    invisible_ = false;
    invisibleTimer_ = 0;
    SetAlpha(1);
    fight_.EffectPlayer().PlayEffect(*this, "unmake_invisible");
}

void UnitModel::UpdateInvisibility(float dt) {
    const bool canHide = type_->invisible || type_->invisiblePeriodic;
    // A unit whose type can't hide still passes while it is invisible, so that it can be revealed.
    if (Dead() || (!invisible_ && !canHide)) return;
    // Defenders are only seen by those who can see all that is invisible.
    const bool isRevealed =
        allegiance_ == Allegiance::ENEMY && fight_.RevealCirclesController().RevealInvisible(levelPosition_);
    if (!invisible_) {
        if (!type_->invisible) {
            // The pause runs down even inside a reveal circle. With 0.05 left and a dt of 0.1, an
            // unrevealed unit hides in this same step.
            if (visibleTimer_ > 0) visibleTimer_ -= dt;
            if (visibleTimer_ > 0) return;
        }
        if (isRevealed) return;
        MakeInvisible();
        invisibleTimer_ = type_->invisiblePeriodicDurationOn;
    } else if (isRevealed) {
        UnmakeInvisible();
    } else if (!type_->invisible && invisibleTimer_ > 0) {
        invisibleTimer_ -= dt;
        if (invisibleTimer_ > 0) return;
        UnmakeInvisible();
        visibleTimer_ = type_->invisiblePeriodicDurationOff;
    }
}

// --- What is shown on the unit

void UnitModel::Minimize(float duration) {
    constexpr float SMALL = 0.75f, SCALE_TIME = 1.5f;
    minimizeTween_.Kill();
    if (!view_ || Dead()) return;
    Engine::SceneObject& object = view_->Object();
    const auto scaleTo = [&](const Engine::Vec3& scale) {
        return Engine::ScaleTo(object, scale, SCALE_TIME).SetEase(Engine::Ease::OutElastic);
    };
    Engine::Sequence sequence;
    sequence.Append(scaleTo(SMALL * object.LocalScale()));
    // Growing back starts no sooner than the shrinking ends: at 5 for a duration of 5, but at 1.5
    // for a duration of 1.
    sequence.Insert(std::max(duration, SCALE_TIME), scaleTo(Engine::Vec3(1)));
    minimizeTween_ = sequence.SetTarget(*this);
}

void UnitModel::AddTargetedIcon(const TowerModel& tower, const std::string& effectName) {
    constexpr int SPREAD = 10;  // so that the icons of several towers don't hide each other
    constexpr float BELOW_HP_BAR = 20;
    const auto isOfTower = [&](const auto& targeter) { return targeter.first == &tower; };
    if (std::ranges::any_of(targeters_, isOfTower)) return;
    const Engine::Vec2 offset(Engine::Chance::Range(-SPREAD, SPREAD),
                              type_->hpBarOffsetY - BELOW_HP_BAR + Engine::Chance::Range(-SPREAD, SPREAD));
    targeters_.emplace_back(&tower, fight_.EffectPlayer().PlayEffect(*this, effectName, offset, false));
}

void UnitModel::RemoveTargetedIcon(const TowerModel& tower) {
    const auto icon = std::ranges::find_if(targeters_, [&](const auto& other) { return other.first == &tower; });
    if (icon == targeters_.end()) return;
    // Copied first, because erase invalidates the iterator that leads to the effect.
    const Engine::Ref<IEffect> effect = icon->second;
    targeters_.erase(icon);
    if (effect) fight_.EffectPlayer().CompleteSpecificAttachedEffect(*effect);
}

void UnitModel::SetupAliveEffect() {
    const EffectData* effect = GameManager::Instance()->EffectManager()->GetEffectData(type_->aliveEffectName);
    if (!effect) return;
    aliveEffect_ = &view_->CreateAliveEffect();
    aliveEffect_->Init(*effect, type_->offset + type_->aliveEffectOffset, effect->z);
    aliveEffect_->StartAnimation();
}

// Gives null by day, for a disabled setup or without a view, so callers must check the result.
// Otherwise the fight and the caller both get the flare.
std::shared_ptr<FlareData> UnitModel::AddFlare(const FlareSetup& setup) {
    if (!setup.enabled || !view_ || !fight_.LevelController().IsNight()) return nullptr;
    auto flare = std::make_shared<FlareData>(setup, view_->Object());
    fight_.AddFlare(flare);
    return flare;
}

void UnitModel::InitFlare() {
    flareAlive_ = AddFlare(type_->flareAlive);
    if (flareAlive_) flareAlive_->SetAlways();
}

}  // namespace Qarn
