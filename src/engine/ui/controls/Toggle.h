#pragma once

#include "engine/base/Event.h"
#include "engine/ui/controls/Control.h"

namespace Engine {

// A control that is on or off. A tap switches it.
class Toggle final : public Control {
public:
    // Raised on each change, also if code has made it.
    Event<bool> Changed;

    bool IsOn() const { return on_; }
    SceneObject* Page() const { return page_.Get(); }
    void SetOn(bool on);

    void OnEnable() override { ShowState(); }
    void Fields(FieldReader& f) override;

private:
    void OnTap() override;
    void ShowState() const;
    void SwitchOffOthers() const;

    bool on_ = false;
    Ref<SceneObject> checkmark_;  // active while the toggle is on
    Ref<SceneObject> page_;       // the same, for a tab
};

// Allows at most one toggle on its object and all children to be on.
class ToggleGroup final : public Component {
public:
    // Whether the player can switch the last toggle off.
    bool AllowsNone() const { return allowsNone_; }

    void Fields(FieldReader& f) override;

private:
    bool allowsNone_ = false;
};

}  // namespace Engine
