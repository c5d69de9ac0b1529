#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "battle/states/BattleResultController.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"

namespace Qarn {

class FloatingValue;
struct Hint;
struct UnitType;

// Component of screens/Battle/Result, which shows over the battlefield how the battle ended, and what it has brought.
// The player has everything already, so the screen can be left at any time.
class BattleResultOverlay final : public Engine::Component {
public:
    // The player has confirmed another try, and has seen what it costs. Nobody is asked to pay once the event is over.
    Engine::Event<> AgainClicked;
    Engine::Event<> LeaveClicked;

    // `restartCost` is in energy. The heroes cheer after a victory, as far as there are large figures of them; the
    // first one is the avatar. The bars of the top panel have to be frozen since before the player got the rewards.
    void Show(const BattleResult& result, std::int32_t restartCost, std::span<const UnitType* const> heroes);
    // Tells the player after a defeat what could help.
    void ShowAdvice(const Hint& hint);
    // Lets the first of them cheer after a defeat of whom there is a large figure.
    void ShowWinner(std::span<const UnitType* const> enemies);
    // Shows what the player has and can do now. To be called again when the player comes back from another screen.
    void Refresh();

    // The buttons
    void Again();
    void Leave();
    void UpgradeCards();

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::SceneObject& Buttons() const;
    void PrepareButtons();
    // A battle for the clan has two swords instead of stars, and shows below them what it has done.
    void MakeRoomForTasks();
    void PrepareFigures(std::span<const UnitType* const> heroes);
    void AddRewards();
    // That of the battle and that among the rewards.
    std::int32_t Gold() const;

    Engine::Sequence Victory();
    Engine::Sequence Defeat();
    void DropShield();
    void ShowRibbon();
    void LandStar(std::int32_t index);
    void Cheer(std::string_view figure);
    void ShowReward(std::size_t index);
    void CountUp();
    void ShowButtons();
    // Shakes the picture. 1 is a heavy blow.
    void Hit(float strength);
    // Plays an animation, or jumps to its end if the player has tapped.
    void Play(const Engine::Tween& tween) const;
    void FinishShowing();

    BattleResult result_;
    std::int32_t restartCost_ = 0;
    Engine::Sequence show_;
    bool isFinishing_ = false, isLeaving_ = false;
    float shaking_ = 0;
    Engine::Vec2 stagePosition_{0, 0};  // while nothing shakes it
    Engine::TemplateOf<FloatingValue> floatingValuePrefab_;
};

}  // namespace Qarn
