#include <vector>

#include "battle/hub/FightController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {
namespace {

// Continues with the actions of one of several tags. A tag that is listed twice is twice as likely.
class ActionRandom final : public ActionKind<ActionRandom> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        while (row.HasMoreItems()) tags_.push_back(row.Int());
    }

    void Execute(FightController& fight) override {
        spawnTag = tags_.empty() ? 0 : tags_[fight.Random().Next(static_cast<std::int32_t>(tags_.size()))];
    }

private:
    std::vector<std::int32_t> tags_;
};

const BattleActionPart<ActionRandom, Constants::BattleActionNames::RANDOM_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
