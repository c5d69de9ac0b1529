#pragma once

#include "engine/base/Ref.h"

namespace Engine {
class SceneObject;
}

namespace Qarn {

class FightController;
class TutorialManager;

// Helps beginners who don't know how to go on. If they touch nothing for some seconds, a hand shows what they could do:
// the button that leads to the next battle, a card that they can improve, or what auto-play would do in their place.
// Once the player has beaten the first boss, he never sees it again.
class BeginnerHelp {
public:
    explicit BeginnerHelp(TutorialManager& tutorial) : tutorial_(tutorial) {}

    void Update(float dt);
    // Who follows a hand gets the next one sooner than somebody who knows what to do.
    void HandleTouch();
    // Somebody else has something to show.
    void Hide();

private:
    void Show(Engine::SceneObject* hand);
    Engine::SceneObject* PointTo(const char* id) const;
    Engine::SceneObject* PointToButton() const;
    Engine::SceneObject* PointInBattle(FightController& fight) const;

    TutorialManager& tutorial_;
    float idleSeconds_ = 0;
    bool isFollowing_ = false;
    bool wasRunning_ = false;  // the battle
    Engine::Ref<Engine::SceneObject> hand_;
};

}  // namespace Qarn
