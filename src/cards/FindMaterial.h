#pragma once

#include <string_view>

#include "cards/MaterialId.h"

namespace Qarn {

struct MaterialDescriptor;
struct RewardItem;

// These return null if the configuration doesn't know the material, and the last one also if the reward is none.
const MaterialDescriptor* FindMaterial(MaterialId id);
const MaterialDescriptor* FindMaterial(std::string_view key);
const MaterialDescriptor* FindMaterial(const RewardItem& reward);

}  // namespace Qarn
