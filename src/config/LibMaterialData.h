#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/MaterialDescriptor.h"
#include "cards/rewards/RewardIds.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn::GameConfigs {

// All materials.
class LibMaterialDescriptorsData final : public JsonRecord {
public:
    // These return null if there is no such material.
    const MaterialDescriptor* GetDescriptor(MaterialId id) const { return descriptors_.Find(id); }
    const MaterialDescriptor* GetDescriptor(std::string_view materialKey) const;
    // The materials of a category, or those of one base in it, in the order of MaterialId.
    std::vector<const MaterialDescriptor*> GetDescriptors(MaterialCategory category,
                                                          std::optional<MaterialBase> base = {}) const;

    void Fields(JsonFields& f) override;

private:
    Engine::OrderedMap<MaterialId, MaterialDescriptor> descriptors_;
};

// A list of materials. The reward is one of them, more likely one that the player lacks.
class LibMaterialMissingTable final : public JsonRecord {
public:
    MaterialMissingTableId Id() const { return id_; }
    // The frame around the question mark that stands for the reward.
    const std::string& FrameSpriteName() const { return frameSpriteName_; }
    const std::vector<MaterialId>& Items() const { return items_; }

private:
    void Fields(JsonFields& f) override;

    MaterialMissingTableId id_ = MaterialMissingTableId::level_up_tier_1;
    std::string frameSpriteName_;
    std::vector<MaterialId> items_;
};

class LibMaterialMissingData final : public JsonRecord {
public:
    // Returns null if there is no such table.
    const LibMaterialMissingTable* GetMaterialMissingTable(MaterialMissingTableId id) const { return tables_.Find(id); }

    void Fields(JsonFields& f) override;

private:
    Engine::OrderedMap<MaterialMissingTableId, LibMaterialMissingTable> tables_;
};

class LibMaterialData final : public JsonRecord {
public:
    const LibMaterialDescriptorsData& MaterialDescriptorData() const { return descriptors_; }
    const LibMaterialMissingData& MaterialMissingData() const { return missing_; }

private:
    void Fields(JsonFields& f) override;

    LibMaterialDescriptorsData descriptors_;
    LibMaterialMissingData missing_;
};

}  // namespace Qarn::GameConfigs
