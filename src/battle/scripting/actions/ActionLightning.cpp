#include "battle/effects/LightningController.h"
#include "battle/hub/FightController.h"
#include "battle/slugs/SlugsController.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/scene/LevelController.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// Lets lightning strike from one marker to another. Its projectile, if it has one, hurts who is there.
class ActionLightning final : public ActionKind<ActionLightning> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        shape_.width = row.Float();
        shape_.linger = row.Float();
        row.Int();  // whether there are particles, which no bolt has
        isTweaked_ = row.Int() != 0;
        for (std::int32_t* value : {&shape_.arcCount, &shape_.nodesPerArch, &shape_.forkBase, &shape_.forkRandom}) {
            *value = row.Int();
        }
        for (float* value : {&shape_.amplitudeFactor, &shape_.dimWidth, &shape_.enterTime, &shape_.exitTime}) {
            *value = row.Float();
        }
        if (const std::string slug = row.Text(); slug != "(null)") slugType_ = SlugType::Get(slug);
        slugAllegiance_ = static_cast<Allegiance>(row.Int() % 3);
        sourceTags_ = row.Tags();
        destinationTags_ = row.Tags();
    }

    void Execute(FightController& fight) override {
        const Vec2 start = FindPoint(fight, sourceTags_), end = FindPoint(fight, destinationTags_);
        LightningShape shape{.start = start, .end = end, .width = shape_.width, .linger = shape_.linger};
        if (isTweaked_) {
            shape = shape_;
            shape.start = start;
            shape.end = end;
        }
        fight.LightningController().GetLightningBolt().Init(shape);
        if (!slugType_) return;
        auto slug =
            std::make_unique<SlugModel>(fight, SlugSetup{.type = slugType_, .targetAllegiance = slugAllegiance_});
        slug->LaunchFrom(start, 0, end, 0);
        fight.SlugsController().AddSlugModel(std::move(slug));
    }

private:
    // Returns a point at one of the markers, or the middle of the battlefield if there is none.
    static Vec2 FindPoint(FightController& fight, const Engine::OrderedSet<std::int32_t>& tags) {
        const LevelItemMarker* marker = fight.Level().GetRandomMarkerWithTags(tags, fight.Random());
        return marker ? marker->GetRandomPosition(fight.Random()) : fight.LevelController().battlefield / 2.0f;
    }

    LightningShape shape_;
    bool isTweaked_ = false;  // only then more of the shape counts than width and time
    const SlugType* slugType_ = nullptr;
    Allegiance slugAllegiance_ = Allegiance::ENEMY;
    Engine::OrderedSet<std::int32_t> sourceTags_, destinationTags_;
};

const BattleActionPart<ActionLightning, Constants::BattleActionNames::LIGHTNING_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
