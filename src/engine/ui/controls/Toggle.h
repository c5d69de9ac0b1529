#pragma once

#include "engine/base/Event.h"
#include "engine/ui/controls/Control.h"

namespace Engine {

// Is on or off; a tap changes it.
class Toggle final : public Control {
public:
    // Whenever it has changed, also if code has done it.
    Event<bool> Changed;

    bool IsOn() const { return on_; }
    void SetOn(bool on);

    void OnEnable() override { ShowMark(); }
    void Fields(FieldReader& f) override;

private:
    void OnTap() override;
    void ShowMark() const;
    void SwitchOffOthers() const;

    bool on_ = false;
    Ref<SceneObject> mark_;  // shown while it is on
    Ref<SceneObject> page_;  // the same, for a tab and what it opens
};

// Of the toggles on its object and below, shown or not, one at most is on.
class ToggleGroup final : public Component {
public:
    // Whether the player can switch off the one that is on.
    bool AllowsNone() const { return allowsNone_; }
    void SetAllowsNone(bool allows) { allowsNone_ = allows; }

    void Fields(FieldReader& f) override;

private:
    bool allowsNone_ = false;
};

}  // namespace Engine
