#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "combat/BattleNumbers.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/OrderedMap.h"
#include "framework/FactoryPart.h"
#include "shell/utils/FightCloneUtils.h"

namespace Qarn {

class FightController;
struct UnitType;

// A step of a level's script, such as a unit that appears, a sound or a hint. Each kind is a class in a file of its own
// in battle/scripting/actions. A battle has its own copies of its level's actions.
class BattleAction : public IFightClonable<BattleAction> {
public:
    // Units that an action sends into the battle.
    struct Enemies {
        const UnitType* type = nullptr;
        std::int32_t count = 0;
        bool isScoutable = false;  // the report on the level lists them
    };

    // Creates the action of a row "action KIND ...". None for an unknown kind, which is logged.
    static std::unique_ptr<BattleAction> Create(RowParams row);

    // Reads what all kinds have in common. Kinds that have more override this, and call it first.
    virtual void Parse(RowReader& row);
    // Called by BattleActionsController, which then runs the actions with the spawn tag.
    virtual void Execute(FightController& fight) = 0;
    // None if the action doesn't send any.
    virtual std::optional<Enemies> GetEnemies() const { return std::nullopt; }
    // Whether it ends a scene that the player watches.
    virtual bool EndsCutScene() const { return false; }

    // Index of the wave at which the action runs, or a special value from Constants::WaveIndex.
    std::int32_t when = Constants::WaveIndex::WAVE_NEVER;
    bool isOnCall = false;             // it runs when the wave starts, not when its countdown does
    std::int32_t tag = 0;              // triggers and other actions run the actions with their tag
    std::int32_t spawnTag = 0;         // of the actions that run after this one; 0 for none
    float delay = 0, delayRandom = 0;  // seconds until the action runs, and how many more chance adds
};

// Base of an action that acts on things of the level with certain tags.
class ActionOnTags : public BattleAction {
public:
    void Parse(RowReader& row) override;

    bool On() const { return on_; }  // what this means depends on the kind
    const Engine::OrderedSet<std::int32_t>& Tags() const { return tags_; }

private:
    bool on_ = false;
    Engine::OrderedSet<std::int32_t> tags_;
};

// Base of a kind of action, which it makes copyable.
template <class Kind, class Base = BattleAction>
class ActionKind : public Base {
public:
    std::unique_ptr<BattleAction> FightClone() const final {
        return std::make_unique<Kind>(static_cast<const Kind&>(*this));
    }
};

// Lets level files use a kind of action by its keyword. It is a global constant in the kind's source file.
template <class Kind, const std::string_view& Keyword>
class BattleActionPart : public Brimwick::FactoryPart<std::string, BattleAction> {
public:
    BattleActionPart() : FactoryPart([](FactoryType& actions) { actions.template RegisterType<Kind>(Keyword); }) {}
};

}  // namespace Qarn
