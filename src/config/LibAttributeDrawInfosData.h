#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "cards/AttributeTypes.h"
#include "combat/DamageType.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn::GameConfigs {

// How the stat sheets of one kind of owner show an attribute.
struct LibAttributeOwnerBasedInfo final : JsonRecord {
    AttributeOwnerType ownerType = AttributeOwnerType::NA;
    std::string titleKey, textKey;  // of the tooltip
    AttributeFieldUnit fieldUnit = AttributeFieldUnit::INT;
    AttributeImprovedCondition improvedCondition = AttributeImprovedCondition::INCREASED;
    bool doesDrawPlusSign = false;
    std::optional<std::int32_t> decimalPlacesToDraw;

private:
    void Fields(JsonFields& f) override;
};

// How an attribute is shown.
class LibAttributeDrawInfo final : public JsonRecord {
public:
    AttributeFieldType FieldType() const { return fieldType_; }
    const std::string& IconSprite() const { return iconSprite_; }
    // Returns null if stat sheets of this owner don't show the attribute.
    const LibAttributeOwnerBasedInfo* GetOwnerBasedInfo(AttributeOwnerType owner) const { return owners_.Find(owner); }

private:
    void Fields(JsonFields& f) override;

    AttributeFieldType fieldType_ = AttributeFieldType::NA;
    std::string iconSprite_;
    Engine::OrderedMap<AttributeOwnerType, LibAttributeOwnerBasedInfo> owners_;
};

// Text keys for the parts of a damage value: "10 magic", "10 to 15 magic".
struct LibDamageAttributeExtraKeys final : JsonRecord {
    std::string damageKey, intervalDamageKey;

private:
    void Fields(JsonFields& f) override;
};

// The decimal places of attributes that don't have their own.
struct LibAttributeGeneralData final : JsonRecord {
    std::int32_t defaultDecimalPlaces = 0;
    Engine::OrderedMap<AttributeFieldUnit, std::int32_t> perTypeDecimalPlacesOverwrites;

private:
    void Fields(JsonFields& f) override;
};

// How stat sheets show attributes.
class LibAttributeDrawInfosData final : public JsonRecord {
public:
    // Returns null if stat sheets don't show the attribute.
    const LibAttributeDrawInfo* GetDrawInfo(AttributeFieldType type) const { return drawInfos_.Find(type); }
    // These throw if there is no such entry.
    const std::string& GetDamageExtraKey(DamageType type) const { return damageExtraKeys_.At(type).damageKey; }
    const std::string& GetIntervalDamageExtraKey(DamageType type) const {
        return damageExtraKeys_.At(type).intervalDamageKey;
    }
    // What the owner's entry says, or else the unit, or else the default.
    std::int32_t GetDecimalPlaces(const LibAttributeOwnerBasedInfo& info) const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<AttributeFieldType, LibAttributeDrawInfo> drawInfos_;
    Engine::OrderedMap<DamageType, LibDamageAttributeExtraKeys> damageExtraKeys_;
    LibAttributeGeneralData generalData_;
};

}  // namespace Qarn::GameConfigs
