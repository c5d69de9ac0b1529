/*
 * Loads and saves the ids of the known hints.
 */
#include "save/progress/HintsProgress.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void HintsProgress::Fields(JsonFields& f) { f("KnownHintIds", knownHintIds_); }

}  // namespace Qarn
