/*
 * Names the JSON fields of a news record; Titles must be there.
 */
#include "inbox/InboxMessageData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void InboxMessageData::Fields(JsonFields& f) {
    f("SequenceNumber", seqNumber).Required("Titles", titles)("Texts", texts);
}

}  // namespace Qarn
