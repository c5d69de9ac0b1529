// Components that show the player's lives, the current wave, and the mana of a battle.
#pragma once

#include "battle/BattleEvents.h"
#include "engine/base/Vectors.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "ui/bars/CounterBar.h"
#include "ui/bars/FillableBar.h"

namespace Qarn {

class FloatingValue;

class LifeBar final : public FillableBar {
public:
    void OnCreate() override;

private:
    void HandleLifeUpdated(const LifeUpdatedEvent& event);

    Brimwick::Events::Slot evtSlot_;
};

class WaveBar final : public FillableBar {
public:
    void OnCreate() override;

private:
    void HandleWaveUpdated(const WaveUpdatedEvent& event);

    Brimwick::Events::Slot evtSlot_;
};

// Mana that the player spends falls out of the bar.
class ManaBar final : public CounterBar {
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
