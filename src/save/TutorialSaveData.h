#pragma once

#include <utility>

#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"
#include "tutorial/TutorialSectionId.h"

namespace Qarn {

// The sections of the tutorial that the player has completed. They unlock parts of the game.
class TutorialSaveData final : public JsonRecord {
public:
    explicit TutorialSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    bool HasCompletedTutorialSection(TutorialSectionId id) const { return completedSections_.Contains(id); }
    void AddCompletedTutorialSection(TutorialSectionId id);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedSet<TutorialSectionId> completedSections_;
};

}  // namespace Qarn
