#pragma once

#include "cards/CurrencyType.h"
#include "ui/bars/PlayerBar.h"

namespace Qarn {

// Component of a bar that shows how much of a currency the player has. For energy and battle tickets it also shows the
// amount up to which they regenerate, and when the next one comes.
class CurrencyBar final : public PlayerBar {
public:
    CurrencyType Currency() const { return currency_; }

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    bool Regenerates() const { return currency_ == CurrencyType::Energy || currency_ == CurrencyType::BattleTicket; }
    void Redraw(bool animate) override;

    CurrencyType currency_ = CurrencyType::Gold;
    Engine::Ref<Engine::Label> timerText_;  // may be null
};

}  // namespace Qarn
