/*
 * Ties the two identity values to their JSON keys for loading and saving.
 */
#include "save/NonFirebaseAuthSaveData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void NonFirebaseAuthSaveData::Fields(JsonFields& f) { f("AuthId", authId_)("Email", email_); }

}  // namespace Qarn
