#pragma once

#include <string>

#include "combat/FactionType.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The enemies that the player has met, by the keys of their unit types.
class BestiaryProgress final : public JsonRecord {
public:
    const Engine::OrderedSet<std::string>& KnownEnemyIds() const { return knownEnemyIds_; }
    bool IsEnemyKnown(const std::string& id) const { return knownEnemyIds_.Contains(id); }
    bool IsFactionKnown(FactionType faction) const;
    // Doesn't make the save dirty: the result of the battle does.
    void AddKnownEnemy(const std::string& id) { knownEnemyIds_.Add(id); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedSet<std::string> knownEnemyIds_;
};

}  // namespace Qarn
