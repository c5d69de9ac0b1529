#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

struct LibAvatarImprovement final : JsonRecord {
    std::int32_t level = 0;
    std::string textKey;
    std::string picture;     // a sprite
    std::string campaignId;  // if set, it opens only when this campaign does, which may need earlier ones

private:
    void Fields(JsonFields& f) override;
};

// What avatars gain at certain levels.
class LibAvatarImprovementsData final : public JsonRecord {
public:
    const std::vector<LibAvatarImprovement>& AvatarImprovements() const { return improvements_; }
    std::vector<LibAvatarImprovement> GetAvatarImprovementsForLevel(std::int32_t level) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibAvatarImprovement> improvements_;
};

}  // namespace Qarn::GameConfigs
