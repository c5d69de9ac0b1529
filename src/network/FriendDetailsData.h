#pragma once

#include <cstdint>

#include "data/json/JsonRecord.h"
#include "save/AvatarSaveData.h"
#include "save/FuseEvolveCardSaveData.h"

namespace Qarn {

// What the game server tells about another player.
struct FriendDetailsData final : JsonRecord {
    explicit FriendDetailsData(const Json& answer) { Load(answer); }

    AvatarSaveData avatarSaveData{[] {}};
    std::int32_t friendTotalStars = 0;
    FuseEvolveCardSaveData cards{[] {}};

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
