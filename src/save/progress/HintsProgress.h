#pragma once

#include <string>

#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The hints that the player has seen in battles. Each is shown once.
class HintsProgress final : public JsonRecord {
public:
    const Engine::OrderedSet<std::string>& GetKnownHintsId() const { return knownHintIds_; }
    bool IsHintKnown(std::string_view id) const { return knownHintIds_.Contains(id); }
    // Doesn't make the save dirty: the result of the battle does.
    void AddKnownHint(std::string_view id) { knownHintIds_.Add(id); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedSet<std::string> knownHintIds_;
};

}  // namespace Qarn
