/*
 * Adds flares to the fight at tagged markers. Parse reads a setup that all flares of the action
 * share, and Execute makes a new FlareData from it for each chosen marker, at a random position of
 * that marker.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/scene/LevelLocationHolder.h"
#include "spells/FlareData.h"

namespace Qarn {
namespace {

// Lets a light flare up at each marker of a night level, or at one of them.
class ActionFlare final : public ActionKind<ActionFlare> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        // The setup reads its own columns from the same row, so it has to come before the switch
        // and the tags.
        flareSetup_ = FlareSetup::ParseAllParams(row);
        applyToAllTags_ = row.Int() != 0;
        tags_ = row.Tags();
    }

    void Execute(FightController& fight) override {
        const Engine::SceneObject& level = fight.LevelLocationHolder().Object();
        Engine::Random& random = Engine::Chance::Generator();
        for (const LevelItemMarker* marker :
             AllOrOne(fight.Level().GetMarkersWithTags(tags_), applyToAllTags_, random)) {
            // Marker positions are relative to the level's object, but the flare gets a point in
            // world coordinates. Without the conversion it would be misplaced wherever the two
            // differ.
            const Engine::Vec3 point(marker->GetRandomPosition(random), 0);
            fight.AddFlare(std::make_shared<FlareData>(flareSetup_, Engine::Vec2(level.ToWorld(point))));
        }
    }

private:
    FlareSetup flareSetup_;
    bool applyToAllTags_ = false;
    Engine::OrderedSet<std::int32_t> tags_;
};

const BattleActionPart<ActionFlare, Constants::BattleActionNames::FLARE_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
