#include "battle/hud/BattleBars.h"

#include "engine/templates/FieldReader.h"
#include "shell/GlobalNotifier.h"
#include "ui/bars/FloatingValue.h"

namespace Qarn {

ENGINE_COMPONENT(LifeBar);
ENGINE_COMPONENT(WaveBar);
ENGINE_COMPONENT(ManaBar);

using Brimwick::Events::Slot;

void LifeBar::OnCreate() {
    evtSlot_ = Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &LifeBar::HandleLifeUpdated);
}

void LifeBar::HandleLifeUpdated(const LifeUpdatedEvent& event) { UpdateBar(event.NewValue(), MaxValue()); }

void WaveBar::OnCreate() {
    evtSlot_ = Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &WaveBar::HandleWaveUpdated);
}

void WaveBar::HandleWaveUpdated(const WaveUpdatedEvent& event) { UpdateBar(event.NewValue(), MaxValue()); }

void ManaBar::OnCreate() {
    evtSlot_ = Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &ManaBar::HandleManaUpdated);
}

void ManaBar::Init(std::int32_t mana) {
    mana_ = mana;
    UpdateBar(mana);
}

void ManaBar::HandleManaUpdated(const ManaUpdatedEvent& event) {
    const std::int32_t change = event.NewValue() - mana_;
    mana_ = event.NewValue();
    UpdateBar(mana_, true);
    if (change >= 0) return;
    Instantiate(floatingValuePrefab_, &Object()).Init(change, FloatingValueType::SPENT_MANA, FLOATING_VALUE_OFFSET);
}

void ManaBar::Fields(Engine::FieldReader& f) {
    CounterBar::Fields(f);
    f("floatingValuePrefab", floatingValuePrefab_);
}

}  // namespace Qarn
