#pragma once

#include "levels/actions/BattleAction.h"

namespace Qarn {

// Base of an action that changes something to a value, within a time.
class ActionRamp : public BattleAction {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        value_ = row.Float();
        duration_ = row.Float();
    }

protected:
    float Value() const { return value_; }
    float Duration() const { return duration_; }  // in seconds

private:
    float value_ = 0, duration_ = 0;
};

}  // namespace Qarn
