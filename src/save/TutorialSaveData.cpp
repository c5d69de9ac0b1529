/*
 * Records completed tutorial sections in a set, reports one that is completed a second time, and
 * calls the modified hook once the section has been added.
 */
#include "save/TutorialSaveData.h"

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn {

void TutorialSaveData::Fields(JsonFields& f) { f("CompletedTutorialSections", completedSections_); }

void TutorialSaveData::AddCompletedTutorialSection(TutorialSectionId id) {
    Brimwick::Logging::AssertFormat(completedSections_.Add(id),
                                    "Completing Tutorial Section {0}, but it is already completed!",
                                    Engine::Enum::Describe(id));
    modified_();
}

}  // namespace Qarn
