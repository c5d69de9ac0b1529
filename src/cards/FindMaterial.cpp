/*
 * Looks up materials in the loaded configuration by id, key or reward.
 */
#include "cards/FindMaterial.h"

#include <variant>

#include "cards/rewards/RewardItem.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

const GameConfigs::LibMaterialDescriptorsData& Materials() {
    return Configuration().MaterialData().MaterialDescriptorData();
}

}  // namespace

const MaterialDescriptor* FindMaterial(MaterialId id) { return Materials().GetDescriptor(id); }

const MaterialDescriptor* FindMaterial(std::string_view key) { return Materials().GetDescriptor(key); }

const MaterialDescriptor* FindMaterial(const RewardItem& reward) {
    // The reward's id is a variant. If it holds something other than a MaterialId, get_if returns
    // null and the lookup is skipped.
    const auto* id = std::get_if<MaterialId>(&reward.id);
    return id ? FindMaterial(*id) : nullptr;
}

}  // namespace Qarn
