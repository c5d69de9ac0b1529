/*
 * Chooses which tag the script continues with, from the state of the level at the moment of
 * execution. Parse reads a default tag and then any number of cases, each introduced by the word
 * "case". Execute asks the cases in the order of the row and writes the result to `spawnTag`, so
 * an earlier case wins over a later one that holds too.
 */
#include <algorithm>
#include <vector>

#include "battle/hub/FightController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/locations/BattleLocation.h"
#include "levels/scene/LevelController.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// The difficulties have the order of LevelDifficulty.
ENGINE_ENUM(SwitchType, std::int32_t, NEVER, VISIBLE, TRIGGER, DG_NORMAL, DG_HARD, DG_VORREL, DG_NIGHTMARE)

// How many of the things that a case looks at have to be on.
ENGINE_ENUM(QuotaType, std::int32_t, NONE, ANY, SOME, ALL)

struct ActionSwitchCase {
    std::int32_t spawnTag = 0;
    SwitchType test = SwitchType::NEVER;
    QuotaType quota = QuotaType::NONE;
    Engine::OrderedSet<std::int32_t> tags;  // of the sprites or triggers that it looks at

    void Parse(RowReader& row) {
        spawnTag = row.Int();
        test = StringToEnumMapUtils::GetMemberForString<SwitchType>(row.Word());
        quota = StringToEnumMapUtils::GetMemberForString<QuotaType>(row.Word());
        tags = row.Tags();
        // Without 0 in the set, nodes and triggers whose tag is 0 are not counted.
        tags.Remove(0);
    }

    bool Holds(const FightController& fight) const {
        // These record only whether at least one thing was on and at least one was off, which is
        // enough for each quota.
        bool on = false, off = false;
        const auto count = [&](bool isOn) { (isOn ? on : off) = true; };
        switch (test) {
            case SwitchType::NEVER:
                // Nothing is counted, so ANY, SOME and ALL fail but NONE holds. The same happens
                // when no node or trigger has one of the tags.
                break;
            case SwitchType::VISIBLE:
                fight.LevelController().IterateStaticItemsUsing([&](const Node& node) {
                    if (tags.Contains(node.tag)) count(node.Object().IsActive());
                });
                break;
            case SwitchType::TRIGGER:
                for (const TriggerLevelData& trigger : fight.Level().Triggers()) {
                    if (tags.Contains(trigger.tag)) count(fight.BattleTriggersController().TriggerHit(trigger));
                }
                break;
            default: {
                const auto difficulty = static_cast<std::int32_t>(fight.BattleLocation().Difficulty());
                // DG_HARD lies one after DG_NORMAL, so it matches the difficulty with the number
                // 1. Both enums have to keep the same order. Just one thing is counted here, so
                // ANY and ALL mean the same, SOME cannot hold, and NONE means any other
                // difficulty.
                count(static_cast<std::int32_t>(test) - static_cast<std::int32_t>(SwitchType::DG_NORMAL) == difficulty);
            }
        }
        switch (quota) {
            case QuotaType::NONE:
                return !on;
            case QuotaType::ANY:
                return on;
            case QuotaType::SOME:
                return on && off;
            case QuotaType::ALL:
                // Needs at least one thing that is on, so an empty match does not hold.
                return on && !off;
        }
        return false;
    }
};

// Continues with the actions of the first case that holds, or with those of the default tag.
class ActionSwitch final : public ActionKind<ActionSwitch> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        spawnDefault_ = row.Int();
        while (row.HasMoreItems()) {
            const std::string_view word = row.Word();
            if (word == "case") {
                cases_.emplace_back().Parse(row);
            } else {
                // Only the unknown word is skipped; the loop goes on with the item after it.
                Logging::LogErrorFormat("ActionSwitch parsing unknown parameter {0}", word);
            }
        }
    }

    void Execute(FightController& fight) override {
        const auto found = std::ranges::find_if(cases_, [&](const auto& option) { return option.Holds(fight); });
        spawnTag = found == cases_.end() ? spawnDefault_ : found->spawnTag;
    }

private:
    std::int32_t spawnDefault_ = 0;
    std::vector<ActionSwitchCase> cases_;
};

const BattleActionPart<ActionSwitch, Constants::BattleActionNames::SWITCH_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
