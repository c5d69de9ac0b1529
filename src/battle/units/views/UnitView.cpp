/*
 * Puts a battle unit together from its figure, health bar, shield, hero marker and selection ring,
 * and passes calls on to them. InitBase sets up the figure and the bar, and Init adds the
 * alternatives and the marker. The marker and the ring are created as children of the view on
 * first use and then kept, so calls that hide them do nothing before that. OnCreate subscribes to
 * the end of animations, which runs a stored callback once.
 */
#include "battle/units/views/UnitView.h"

#include <algorithm>

#include "battle/units/views/HeroMarker.h"
#include "battle/units/views/UnitSelectedHighlight.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "spells/effects/AliveEffect.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(UnitView);

void UnitView::OnCreate() {
    BaseUnitView::OnCreate();
    AnimationFinished.Add(this, &UnitView::RunAnimationFinishedCallback);
}

void UnitView::RunAnimationFinishedCallback() {
    // The callback is taken out before it runs, so that it can set a successor, which would be
    // lost if the field were emptied afterwards.
    const auto callback = std::exchange(animationFinishedCallback_, {});
    if (callback) callback();
}

void UnitView::Init(const UnitType& type) {
    InitBase(type);
    ApplyXalternatives(type);
    CreateHeroMarker(type.heroMarker);
}

void UnitView::InitBase(const UnitType& type) {
    InitIdleWithOffsetSetting(type, UnitOffsetSetting::BASIC, true);
    hpBar_->Init(type.hpBarBackgroundSpriteName, type.hpBarFillSpriteName, type.hpBarOffsetY);
    // A full bar is inactive, so it first appears when the unit has lost health.
    hpBar_->SetValue(1);
}

void UnitView::PlayWalkAnimation(const UnitType& type) {
    // A unit without a walk action keeps its current animation.
    if (const UnitAction* walk = type.GetAction(UnitActionType::WALK, 0)) {
        PlayCharacterAnimation(walk->animationName, true);
    }
}

void UnitView::CreateHeroMarker(const std::string& spriteName) {
    // The first marker stays: a later call with another sprite name changes nothing.
    if (spriteName.empty() || heroMarker_) return;
    heroMarker_ = &Instantiate(heroMarkerPrefab_, &Object());
    heroMarker_->Init(HERO_MARKER_SORTING_ORDER, spriteName);
}

void UnitView::SetHeroMarkerVisible(bool visible) {
    if (heroMarker_) heroMarker_->Object().SetActive(visible);
}

UnitSelectedHighlight& UnitView::SelectedHighlight(const TemplateOf<UnitSelectedHighlight>& prefab) {
    // One ring serves both kinds of highlight. The prefab matters only while there is no ring yet.
    if (!selectedHighlight_) selectedHighlight_ = &Instantiate(prefab, &Object());
    return *selectedHighlight_;
}

void UnitView::ShowHeroSelectedHighlight(float effectScale, const Vec2& center) {
    SelectedHighlight(heroSelectedHighlightPrefab_).ShowAsHeroHighlight(effectScale, center);
}

void UnitView::ShowEnemySelectedHighlight(float effectScale) {
    SelectedHighlight(enemySelectedHighlightPrefab_).ShowAsEnemyHighlight(effectScale);
    isHighlightingAsEnemy_ = true;
}

void UnitView::ConfirmEnemySelectedHighlight() {
    if (selectedHighlight_) selectedHighlight_->ConfirmEnemySelectedHighlight();
    // The flag drops at once, while the ring is still playing its closing animation.
    isHighlightingAsEnemy_ = false;
}

void UnitView::HideUnitSelectedHighlight() {
    if (selectedHighlight_) selectedHighlight_->Hide();
    isHighlightingAsEnemy_ = false;
}

AliveEffect& UnitView::CreateAliveEffect() { return Instantiate(aliveEffectPrefab_, &Object()); }

void UnitView::InitShield(const UnitType& type, std::int32_t shieldCount) {
    if (type.shieldScmlPath.empty() || type.shieldSpriteAnimEntityName.empty()) return;
    shield_.Clear();
    shield_.Init2DEntity(*shieldRoot_, type.shieldScmlPath, type.shieldSpriteAnimEntityName);
    // The place comes from the type's data alone, not from the figure's current position as in
    // UnitUiView.
    const Vec2 position = type.offset + type.shieldOffset;
    shield_.SetAnimationLocalPosition(position.x, position.y, 0);
    shieldSortingGroup_->SetSortingOrder(type.shieldZ);
    ShieldAnimate(shieldCount, type.shieldAnimationNames);
}

void UnitView::ShieldAnimate(std::int32_t count, const std::vector<std::string>& animationNames) {
    // An empty list would make the upper bound -1, below the lower one, which std::clamp doesn't
    // allow.
    if (animationNames.empty()) return;
    const auto last = static_cast<std::int32_t>(animationNames.size()) - 1;
    // The count is the index of the animation: with three of them, 0 plays the first, and 2 or
    // more plays the last.
    shield_.PlayAnimation(animationNames[std::clamp(count, 0, last)], false);
}

void UnitView::Fields(FieldReader& f) {
    BaseUnitView::Fields(f);
    f("sortingGroup", sortingGroup_)("hpBar", hpBar_)("effectsRoot", effectsRoot_);
    f("shieldRoot", shieldRoot_)("shieldSortingGroup", shieldSortingGroup_);
    f("heroMarkerPrefab", heroMarkerPrefab_)("aliveEffectPrefab", aliveEffectPrefab_);
    f("heroSelectedHighlightPrefab", heroSelectedHighlightPrefab_);
    f("enemySelectedHighlightPrefab", enemySelectedHighlightPrefab_);
}

}  // namespace Qarn
