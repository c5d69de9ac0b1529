/*
 * Reads four whole numbers from a row and hands them to the FlashController when the action runs.
 */
#include "battle/effects/FlashController.h"
#include "battle/hub/FightController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Lets the whole screen flash.
class ActionFlash final : public ActionKind<ActionFlash> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        // The order of this list is the order of the columns: 5, 2, 3, 1 gives intensity_ 5,
        // varIntensity_ 2, count_ 3 and varCount_ 1.
        for (std::int32_t* value : {&intensity_, &varIntensity_, &count_, &varCount_}) *value = row.Int();
    }

    void Execute(FightController& fight) override {
        fight.FlashController().DoFlash(intensity_, varIntensity_, count_, varCount_);
    }

private:
    std::int32_t intensity_ = 0, varIntensity_ = 0;
    std::int32_t count_ = 0, varCount_ = 0;
};

const BattleActionPart<ActionFlash, Constants::BattleActionNames::FLASH_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
