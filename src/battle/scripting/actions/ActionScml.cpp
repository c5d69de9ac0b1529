/*
 * Spawns decorative animated figures at tagged markers and removes them after a set number of
 * plays. Parse fills a template item, LoadFigures loads the figure that it names, and Execute
 * copies the template for each chosen marker and passes it to Show.
 */
#include "animation/Animatable.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/scripting/HasFigures.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/scene/LevelController.h"

namespace Qarn {

using Engine::Chance;

namespace {

// Puts an animated figure at each marker, or at one of them. Later actions find it by the marker's tag.
class ActionScml final : public ActionKind<ActionScml, ActionOnTags>, public HasFigures {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        item_.type = LevelItemHierarchical::Type::SCML;
        item_.fileName = row.Text();
        item_.scmlEntityName = row.Text();
        item_.scmlAnimName = row.Text();
        times_ = row.Int();
        item_.flipX = row.Int() != 0;
        doesFlipByRandom_ = row.Int() != 0;
    }

    Engine::Promise<> LoadFigures() const override { return Animatable::Load(item_.fileName, item_.scmlEntityName); }

    void Execute(FightController& fight) override {
        for (const LevelItemMarker* marker :
             AllOrOne(fight.Level().GetMarkersWithTags(Tags()), On(), Chance::Generator())) {
            // A copy for each marker keeps the tag, position and flip of one figure out of the
            // next one and out of later runs.
            LevelItemHierarchical item = item_;
            item.tag = marker->tag;
            item.position = marker->GetRandomPosition(Chance::Generator());
            // The random flip replaces the one from the row, with even chances for both sides.
            if (doesFlipByRandom_) item.flipX = Chance::Float() > 0.5f;
            Show(fight, item);
        }
    }

private:
    void Show(FightController& fight, const LevelItemHierarchical& item) const {
        ScmlNode& node = fight.SpawnScmlNode(item);
        fight.LevelController().AddDynamicScmlNode(node);
        // No removal is scheduled here, so the node stays registered with the level controller.
        if (times_ < 1) return;
        if (times_ == 1) node.Animatable().PlayAnimation(item.scmlAnimName, false);
        const float length = node.Animatable().GetAnimationDuration(item.scmlAnimName);
        // An animation of 1.5 seconds with `times_` at 3 is removed after 4.5 seconds. The
        // callback holds references, so the node and the fight have to exist when it runs. The
        // node leaves the controller before its object is destroyed.
        Engine::Tween::Call(length * static_cast<float>(times_), &node, [&node, &fight] {
            fight.LevelController().RemoveDynamicScmlNode(node);
            Destroy(node.Object());
        });
    }

    LevelItemHierarchical item_;
    std::int32_t times_ = 0;  // how often the animation is played; 0 for as long as the battle
    bool doesFlipByRandom_ = false;
};

const BattleActionPart<ActionScml, Constants::BattleActionNames::SCML_BATTLE_ACTION_NAME> part;
const BattleActionPart<ActionScml, Constants::BattleActionNames::WENDLE_BATTLE_ACTION_NAME> partOfOldFiles;

}  // namespace
}  // namespace Qarn
