/*
 * Registers the battle's bars and keeps the mana bar up to date through events. ManaBar remembers
 * the last total, so it can tell spending from earning and float the loss over the bar.
 */
#include "battle/hud/BattleBars.h"

#include "engine/templates/FieldReader.h"
#include "ui/bars/FloatingValue.h"

namespace Qarn {

ENGINE_COMPONENT(LifeBar);
ENGINE_COMPONENT(WaveBar);
ENGINE_COMPONENT(ManaBar);

void ManaBar::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &ManaBar::HandleManaUpdated);
}

void ManaBar::Init(std::int32_t mana) {
    mana_ = mana;
    UpdateBar(mana);
}

void ManaBar::HandleManaUpdated(const ManaUpdatedEvent& event) {
    // The event brings the total, so this must precede the assignment: from 50 to 30 the change is
    // -20.
    const std::int32_t change = event.NewValue() - mana_;
    mana_ = event.NewValue();
    UpdateBar(mana_, 0, true);
    if (change >= 0) return;
    Instantiate(floatingValuePrefab_, &Object()).Init(change, FloatingValueType::SPENT_MANA, FLOATING_VALUE_OFFSET);
}

void ManaBar::Fields(Engine::FieldReader& f) {
    FillableBar::Fields(f);
    f("floatingValuePrefab", floatingValuePrefab_);
}

}  // namespace Qarn
