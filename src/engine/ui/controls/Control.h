#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/Color.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Touch.h"
#include "engine/tween/Tween.h"

namespace Engine {

// The sound of a tapped control.
struct TapSound {
    std::string name;  // no sound if empty
    float pitch = 1, volume = 1;
};

// Base class of all that can be tapped. It changes its look while it is pressed or disabled.
class Control : public TouchTarget {
public:
    static constexpr bool NeedsRect = true;
    // Smaller controls can also be touched beside them, in an area of this width and height. That is 8 mm on a phone.
    static constexpr float MinTouchSize = 187;

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether it can be tapped now. False also if a CanvasGroup on a parent disables it.
    bool Reacts() const;
    // Shows it as if it were disabled. It still reacts, so that a tap can tell what is missing.
    void SetGrey(bool grey);
    // Does the same as a tap of the player.
    void Tap();

    // Replaces the sound that the template sets.
    void SetSound(TapSound sound) { sound_ = std::move(sound); }
    // Plays the sound of any tapped control. Set by the game.
    static inline std::function<void(const TapSound& sound)> PlaySound;

    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnCancel(Touch& touch) override;
    void Fields(FieldReader& f) override;

protected:
    virtual void OnTap() = 0;

private:
    void BaseOnEnable() override;
    void BaseOnDisable() override;
    bool IsUnder(const Touch& touch) const;
    void SetPressed(bool pressed);
    void ShowState();

    bool interactable_ = true, grey_ = false;
    Color pressedTint_, disabledTint_{0.6f, 0.6f, 0.6f, 1};
    Sprite pressedSprite_, disabledSprite_;
    float pressedScale_ = 0.92f;
    TapSound sound_;

    const Touch* touch_ = nullptr;
    bool pressed_ = false;
    Vec3 normalScale_{1, 1, 1};
    Tween scaling_;
};

}  // namespace Engine
