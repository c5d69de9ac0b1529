#include "animation/Animatable.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/scripting/HasFigures.h"
#include "battle/units/UnitsController.h"
#include "combat/units/UnitType.h"
#include "framework/Logging.h"
#include "levels/ReadSeconds.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// Puts a unit on the field at each marker, or at one of them. The units get the markers' tags.
class ActionSpawn final : public ActionKind<ActionSpawn, ActionOnTags>, public HasFigures {
public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        unitType_ = UnitType::GetBestiaryUnitType(row.Text());
        ReadValue(row, allegiance_);
        doesFlip_ = row.Int() != 0;
        doesFlipByRandom_ = row.Int() != 0;
        row.Int();  // has no effect
        isScout_ = row.Int() != 0;
        optional_ = row.Int() != 0;
        time_ = ReadSeconds(row);
    }

    std::optional<Enemies> GetEnemies() const override {
        if (!unitType_ || allegiance_ != Allegiance::ENEMY) return std::nullopt;
        return Enemies{unitType_, 1, isScout_};
    }

    Engine::Promise<> LoadFigures() const override {
        if (!unitType_) return Engine::Promise<>::Resolved();
        return Animatable::Load(unitType_->scmlPath, unitType_->spriteAnimEntityName);
    }

    void Execute(FightController& fight) override {
        if (!unitType_) return;
        if (allegiance_ == Allegiance::END) {
            return Logging::LogErrorFormat("Unsupported allegiance type {0}", allegiance_);
        }
        const auto markers = AllOrOne(fight.Level().GetMarkersWithTags(Tags()), On(), fight.Random());
        if (markers.empty()) Logging::LogErrorFormat("ActionSpawn: No any existing marker with tags");
        for (const LevelItemMarker* marker : markers) {
            UnitModel& unit = fight.UnitsController().CreateUnitOf(
                allegiance_, *unitType_, marker->GetRandomPosition(fight.Random()), time_, marker->tag, optional_);
            unit.FlipX(doesFlipByRandom_ ? fight.Random().Float() > 0.5f : doesFlip_);
        }
    }

private:
    const Qarn::UnitType* unitType_ = nullptr;
    Allegiance allegiance_ = Allegiance::END;
    bool doesFlip_ = false, doesFlipByRandom_ = false;
    bool isScout_ = false;   // the report on the level lists the unit
    bool optional_ = false;  // the battle can be won without killing it
    float time_ = 0;         // seconds until the unit vanishes; 0 for never
};

const BattleActionPart<ActionSpawn, Constants::BattleActionNames::SPAWN_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
