#pragma once

#include "battle/units/views/BaseUnitView.h"
#include "battle/units/views/UnitHpBar.h"
#include "engine/draw/RendererGroup.h"
#include "engine/templates/Template.h"

namespace Qarn {

class AliveEffect;
class HeroMarker;
class UnitSelectedHighlight;

// A unit in a battle: its figure with its health bar, shield, marks and effects.
class UnitView final : public BaseUnitView {
public:
    // Sorting orders inside the view. The figure has 0, and effects lie over it.
    static constexpr int HERO_MARKER_SORTING_ORDER = -1;
    static constexpr int EFFECTS_START_SORTING_ORDER = 3;

    void Init(const UnitType& type);
    // The same without marks, for a unit of the bestiary.
    void InitBase(const UnitType& type);
    using BaseUnitView::InitIdle;
    void InitIdle(const UnitType& type, bool isWorldSpace) { InitIdle(type, true, isWorldSpace); }

    // The parent of the effects that move with the unit.
    Engine::SceneObject& EffectsRoot() const { return *effectsRoot_; }
    int SortingOrder() const { return sortingGroup_->SortingOrder(); }
    void SetRenderersSortingOrder(int order) { sortingGroup_->SetSortingOrder(order); }

    // --- The figure
    // Called once, at the end of the current animation.
    void SetAnimationFinishedCallback(Engine::Delegate<void()> callback) {
        animationFinishedCallback_ = std::move(callback);
    }
    void PlayWalkAnimation(const UnitType& type);
    void SetCharacterSpeed(float speed) { animatable_.SetAnimationSpeed(speed); }
    // Hides the figure, but not its effects.
    void SetCharacterActive(bool active) { characterRoot_->SetActive(active); }

    // --- The health bar
    bool HpBarVisible() const { return hpBar_->Object().IsActive(); }
    void SetHpBarValue(float fraction) { hpBar_->SetValue(fraction); }
    void FadeoutHpBar(float duration) { hpBar_->Fadeout(duration); }

    // --- Marks. The highlights lie below the unit.
    void CreateHeroMarker(const std::string& spriteName);
    void SetHeroMarkerVisible(bool visible);
    void ShowHeroSelectedHighlight(float effectScale, const Engine::Vec2& center);
    void ShowEnemySelectedHighlight(float effectScale);
    void ConfirmEnemySelectedHighlight();
    void HideUnitSelectedHighlight();
    bool IsHighlightingAsEnemy() const { return isHighlightingAsEnemy_; }

    // --- Effects
    // Returns a new object, which the caller has to initialise.
    AliveEffect& CreateAliveEffect();
    // The shield shows how many hits it can still take.
    void InitShield(const UnitType& type, std::int32_t shieldCount);
    void ShieldAnimate(std::int32_t count, const std::vector<std::string>& animationNames);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void RunAnimationFinishedCallback();
    UnitSelectedHighlight& SelectedHighlight(const Engine::TemplateOf<UnitSelectedHighlight>& prefab);

    Engine::Ref<Engine::SortingGroup> sortingGroup_;
    Engine::Ref<UnitHpBar> hpBar_;
    Engine::Ref<Engine::SceneObject> effectsRoot_, shieldRoot_;
    Engine::Ref<Engine::SortingGroup> shieldSortingGroup_;
    Engine::TemplateOf<HeroMarker> heroMarkerPrefab_;
    Engine::TemplateOf<AliveEffect> aliveEffectPrefab_;
    Engine::TemplateOf<UnitSelectedHighlight> heroSelectedHighlightPrefab_, enemySelectedHighlightPrefab_;

    Engine::Delegate<void()> animationFinishedCallback_;
    // These are created when they are first needed.
    Engine::Ref<HeroMarker> heroMarker_;
    Engine::Ref<UnitSelectedHighlight> selectedHighlight_;
    Qarn::Animatable shield_;
    bool isHighlightingAsEnemy_ = false;
};

}  // namespace Qarn
