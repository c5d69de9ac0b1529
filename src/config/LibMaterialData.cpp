/*
 * Searches materials by key or category and binds the material descriptors and the tables of
 * missing materials to JSON.
 */
#include "config/LibMaterialData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

const MaterialDescriptor* LibMaterialDescriptorsData::GetDescriptor(std::string_view materialKey) const {
    // The map is keyed by id, so a search by key walks through it and takes the first match.
    for (const auto& [id, descriptor] : descriptors_) {
        if (descriptor.materialKey == materialKey) return &descriptor;
    }
    return nullptr;
}

std::vector<const MaterialDescriptor*> LibMaterialDescriptorsData::GetDescriptors(
    MaterialCategory category, std::optional<MaterialBase> base) const {
    std::vector<const MaterialDescriptor*> found;
    // Going through the enum's values instead of the map gives the promised order, whatever order
    // the map has. Ids without a descriptor are skipped.
    for (const MaterialId id : Engine::Enum::Values<MaterialId>()) {
        const MaterialDescriptor* descriptor = GetDescriptor(id);
        if (!descriptor || descriptor->materialCategory != category) continue;
        if (!base || descriptor->materialBaseId == *base) found.push_back(descriptor);
    }
    return found;
}

void LibMaterialDescriptorsData::Fields(JsonFields& f) {
    f.IndexedBy("MaterialDescriptorsData", descriptors_, &MaterialDescriptor::materialId);
}

void LibMaterialMissingTable::Fields(JsonFields& f) {
    f("Id", id_)("FrameSpriteName", frameSpriteName_)("Items", items_);
}

void LibMaterialMissingData::Fields(JsonFields& f) {
    f.IndexedBy("MaterialMissingData", tables_, &LibMaterialMissingTable::Id);
}

void LibMaterialData::Fields(JsonFields& f) {
    // Both parts write their keys straight into this record's object, with no nested object for
    // either, so their key names must stay distinct.
    descriptors_.Fields(f);
    missing_.Fields(f);
    f.SortKeys();
}

}  // namespace Qarn::GameConfigs
