/*
 * Puts frame animations on the level's markers. Parse fills the fields from the row, and Execute
 * then makes one node per chosen marker, sets it up and hands it to the level controller. Nothing
 * is kept between runs, so a second run adds further nodes.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "engine/base/Chance.h"
#include "engine/templates/Template.h"
#include "levels/LevelAssetContainer.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/scene/LevelController.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Chance;

namespace {

// Plays a frame animation at each marker, or at one of them.
class ActionAnim final : public ActionKind<ActionAnim> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        // The reads have to follow the order of the row's columns, after those of the base class.
        // Two swapped reads of the same kind would still compile, but exchange their meanings.
        animationName_ = row.Text();
        animateTimes_ = row.Int();
        applyToAllTags_ = row.Int() != 0;
        flipByRandom_ = row.Int() != 0;
        tags_ = row.Tags();
    }

    void Execute(FightController& fight) override {
        const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
        for (const LevelItemMarker* marker :
             AllOrOne(fight.Level().GetMarkersWithTags(tags_), applyToAllTags_, Chance::Generator())) {
            AnimNode& node = Engine::Instantiate(assets.AnimNodePrefab());
            node.Init(animationName_, animateTimes_);
            node.SetPosition(marker->position);
            // A number is drawn only if flipByRandom_ is set. Then 0.7 mirrors the node, while 0.5
            // leaves it as it is.
            node.SetFlip(flipByRandom_ && Chance::Float() > 0.5f, false);
            fight.LevelController().AttachAnimNode(node);
        }
    }

private:
    std::string animationName_;
    std::int32_t animateTimes_ = 0;  // 0 for as long as the battle
    bool applyToAllTags_ = false;
    bool flipByRandom_ = false;
    Engine::OrderedSet<std::int32_t> tags_;
};

const BattleActionPart<ActionAnim, Constants::BattleActionNames::ANIM_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
