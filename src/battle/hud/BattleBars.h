// Components that show the player's lives, the current wave, and the mana of a battle.
#pragma once

#include "combat/BattleEvents.h"
#include "engine/base/Vectors.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "shell/GlobalNotifier.h"
#include "ui/bars/FillableBar.h"

namespace Qarn {

class FloatingValue;

// A bar that shows the new value of each event. Its maximum stays the same during a battle.
template <class UpdatedEvent>
class BattleBar : public FillableBar {
public:
    void OnCreate() override {
        evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
        evtSlot_.SubscribeOn(this, &BattleBar::HandleUpdated);
    }

private:
    void HandleUpdated(const UpdatedEvent& event) { UpdateBar(event.NewValue(), MaxValue()); }

    Brimwick::Events::Slot evtSlot_;
};

class LifeBar final : public BattleBar<LifeUpdatedEvent> {};
class WaveBar final : public BattleBar<WaveUpdatedEvent> {};

// Mana that the player spends falls out of the bar.
class ManaBar final : public FillableBar {
public:
    static constexpr Engine::Vec2 FLOATING_VALUE_OFFSET{0, 150};

    // Sets the amount at the beginning of a battle.
    void Init(std::int32_t mana);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleManaUpdated(const ManaUpdatedEvent& event);

    Brimwick::Events::Slot evtSlot_;
    Engine::TemplateOf<FloatingValue> floatingValuePrefab_;
    std::int32_t mana_ = 0;
};

}  // namespace Qarn
