#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "combat/BattleEvents.h"
#include "engine/clips/Animator.h"
#include "engine/draw/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/events/Slot.h"
#include "shell/input/EscManager.h"

namespace Engine {
class Button;
class Toggle;
}  // namespace Engine

namespace Qarn {

class BattleCard;
class BattleCardBar;
class BattleCardController;
class BattlePausePanel;
class CallWaveButton;
class FightController;
class FloatingValue;
class HeroIcon;
class LifeBar;
class LocRichText;
class ManaBar;
class ManaReward;
class TowerModel;
class TowerUpgradeBoxController;
class UnitModel;
class WaveBar;

// Component at the root of the UI of a battle. It shows what the controllers of the fight say, and passes on what the
// player taps. Cards and hero icons don't take touches themselves: BattleTouchHandler asks for them.
class BattleOverlay final : public Engine::Component, public IEscProcessor {
    using Vec2 = Engine::Vec2;

public:
    // The part of the screen that marks at its edges keep free.
    static constexpr float SCREEN_INDICATOR_OFFSET_FACTOR = 0.078125f;

    void Init(FightController& fight);

    // --- For touches. Points are in pixels of the screen.
    const BattleCard* CardAt(const Vec2& screenPoint) const;
    Engine::SceneObject& ViewOf(const BattleCard& card) const;
    // Whether the point is on a card or between them.
    bool IsOnCardBar(const Vec2& screenPoint) const { return battleCards_->ContainsPoint(ToUiWorld(screenPoint)); }
    HeroIcon* HeroIconAt(const Vec2& screenPoint) const;
    void SelectHeroIcon(const UnitModel& hero);
    void ShowWhyNotCastable(const BattleCard& card);
    // The player has dropped the card where it can't be used.
    void ShowWhyNotHere(const BattleCard& card);
    // Shows the stats of a card until the finger is lifted.
    void ShowCardDetails(const BattleCard& card);
    void ShowTowerUpgradeBox(TowerModel& tower);

    // Returns where the player sees a point of the level, in the world of the UI.
    Vec2 LevelToUi(const Vec2& levelPoint) const;

    // Where a mark at the edge of the screen is, in the world of the UI, and the direction to what it stands for.
    struct EdgeMark {
        Vec2 position;
        float angle;  // degrees
    };
    // Returns the place for a mark that stands for a point of the level, or none if the player sees the point.
    std::optional<EdgeMark> CheckPointOnUIAndReturnPoint(const Vec2& levelPoint) const;

    void SetAutomatonOn();
    void SetAutomatonOff();
    void SetFastForwardOff();
    // The highest speed that the player may use.
    void SetFastForwardOn();
    BattlePausePanel& PausePanel() const { return *pausePanel_; }
    void HandleEscKey() override;

    void OnUpdate(float dt) override;
    void OnAppPause(bool paused) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void InitAndShow();
    void Hide();
    // Hides what the player can use while there is no fight, and while a scene plays.
    void UpdateVisibility();
    void CloseContext();

    void HandleWaveUpdated(const WaveUpdatedEvent& event);
    void HandleLifeUpdated(const LifeUpdatedEvent& event);
    void ShowManaReward(const UnitModel& enemy, std::int32_t mana);
    void ShowLastBlow(const UnitModel& enemy);
    // At a desk, digits take cards, and the space bar calls waves.
    void HandleKeys();
    void TakeCard(const BattleCard& card);
    void UpdateHeroIcons();
    void UpdateCallWaveButton();
    void CallWave();
    void ShowBonusMana(std::int32_t mana);
    void UpdateSpeed();
    // Tells the player which VIP level opens the highest speed.
    void ExplainLockedSpeed();
    void ShowPausePanel();
    void HandlePausePanelClosed();
    // Tells the player what can't be done.
    void ShowMessage(const char* key, float argument = 0);
    Vec2 ToUiWorld(const Vec2& screenPoint) const { return uiCamera_->ScreenToWorld(screenPoint); }

    Engine::Ref<Engine::Camera> battleCamera_, uiCamera_;
    Engine::Ref<Engine::SceneObject> hud_;  // all that is hidden when there is no fight
    bool isShown_ = false;
    Engine::Ref<Engine::RectTransform> topPanel_, battleCards_;
    Engine::Ref<LifeBar> lifeBar_;
    Engine::Ref<WaveBar> waveBar_;
    Engine::Ref<ManaBar> manaBar_;
    Engine::Ref<BattleCardBar> cardBar_;
    Engine::Ref<Engine::Toggle> automatonToggle_, fastForward2xToggle_, fastForward4xToggle_;
    Engine::Ref<Engine::Button> fastForward4xLocked_;  // instead of the toggle, for players without the VIP level
    Engine::Ref<Engine::Button> pauseButton_;
    Engine::Ref<BattlePausePanel> pausePanel_;
    Engine::Ref<TowerUpgradeBoxController> towerUpgradeBoxController_;

    Engine::TemplateOf<HeroIcon> heroIconPrefab_;
    Engine::Ref<Engine::SceneObject> heroIconsParent_;
    std::vector<HeroIcon*> heroIcons_;

    Engine::TemplateOf<CallWaveButton> callWaveButtonPrefab_;
    Engine::Ref<Engine::SceneObject> callWaveButtonParent_;
    Engine::Ref<CallWaveButton> activeCallWaveButton_;
    std::int32_t callWaveIndex_ = 0;
    float callWaveSeconds_ = 0;  // from when the button appeared until the wave comes by itself
    Engine::TemplateOf<FloatingValue> floatingValuePrefab_;

    Engine::TemplateOf<ManaReward> manaRewardPrefab_;
    Engine::Ref<Engine::SceneObject> manaRewardsParent_;

    Engine::Ref<Engine::Animator> dangerAnimator_, bannerAnimator_;
    Engine::Ref<LocRichText> banner_;
    Engine::Ref<LocRichText> message_;
    Engine::Ref<Engine::Animator> messageAnimator_;

    Engine::Ref<FightController> fight_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
