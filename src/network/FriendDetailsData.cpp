/*
 * Ties the JSON keys of another player's details to their fields.
 */
#include "network/FriendDetailsData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void FriendDetailsData::Fields(JsonFields& f) {
    f("Avatar", avatarSaveData)("TotalStars", friendTotalStars)("Cards", cards);
}

}  // namespace Qarn
