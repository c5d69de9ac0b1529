#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/Color.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Touch.h"

namespace Engine {

struct TapSound {
    std::string name;  // none if empty
    float pitch = 1, volume = 1;
};

// Base of what the player taps. It can be switched off, and looks different then, and while a finger is on it.
class Control : public TouchTarget {
public:
    static constexpr bool NeedsRect = true;

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether it would react now: also if it is in a group, or in several.
    bool Reacts() const;
    // As if the player had tapped it.
    void Tap();

    // In place of the one that data names.
    void SetSound(TapSound sound) { sound_ = std::move(sound); }
    // Plays the sound of whatever is tapped.
    static inline std::function<void(const TapSound& sound)> PlaySound;

    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnLose(Touch& touch) override;
    void Fields(FieldReader& f) override;

protected:
    virtual void OnTap() = 0;

private:
    void BaseOnEnable() override;
    void BaseOnDisable() override;
    bool IsUnder(const Touch& touch) const;
    void SetPressed(bool pressed);
    void ShowState();

    bool interactable_ = true;
    Color pressedTint_, disabledTint_{0.6f, 0.6f, 0.6f, 1};
    Sprite pressedSprite_, disabledSprite_;
    float pressedScale_ = 0.95f;
    TapSound sound_;

    const Touch* touch_ = nullptr;
    bool pressed_ = false;
    Vec3 normalScale_{1, 1, 1};
};

}  // namespace Engine
