/*
 * Reads and writes as JSON how stat sheets show attributes, found first by attribute type and then
 * by owner, and settles how many decimals a value gets.
 */
#include "config/LibAttributeDrawInfosData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

std::int32_t LibAttributeDrawInfosData::GetDecimalPlaces(const LibAttributeOwnerBasedInfo& info) const {
    // Tests whether a value is set, not what it is, so an entry's own 0 wins over a 2 for its
    // unit.
    if (info.decimalPlacesToDraw) return *info.decimalPlacesToDraw;
    const std::int32_t* ofUnit = generalData_.perTypeDecimalPlacesOverwrites.Find(info.fieldUnit);
    return ofUnit ? *ofUnit : generalData_.defaultDecimalPlaces;
}

void LibAttributeOwnerBasedInfo::Fields(JsonFields& f) {
    f("OwnerType", ownerType)("Title", titleKey)("Text", textKey)("FieldUnit", fieldUnit);
    f("ImprovedCondition", improvedCondition)("DoesDrawPlusSign", doesDrawPlusSign);
    f("DecimalPlacesToDraw", decimalPlacesToDraw);
}

void LibAttributeDrawInfo::Fields(JsonFields& f) {
    f("FieldType", fieldType_)("IconSprite", iconSprite_);
    // The map's key is the ownerType within each entry, which GetOwnerBasedInfo() then looks up.
    f.IndexedBy("OwnerBasedInfos", owners_, &LibAttributeOwnerBasedInfo::ownerType);
}

void LibDamageAttributeExtraKeys::Fields(JsonFields& f) {
    f("Damage Key", damageKey)("Interval Damage Key", intervalDamageKey);
}

void LibAttributeGeneralData::Fields(JsonFields& f) {
    f("DefaultDecimalPlaces", defaultDecimalPlaces)("PerTypeDecimalPlacesOverwrites", perTypeDecimalPlacesOverwrites);
}

void LibAttributeDrawInfosData::Fields(JsonFields& f) {
    f.IndexedBy("DrawInfos", drawInfos_, &LibAttributeDrawInfo::FieldType);
    f("DamageExtraKeys", damageExtraKeys_).Required("GeneralData", generalData_);
}

}  // namespace Qarn::GameConfigs
