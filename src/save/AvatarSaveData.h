#pragma once

#include <cstdint>
#include <utility>

#include "cards/EquipmentSlot.h"
#include "cards/FuseEvolveCardIdentSaveLump.h"
#include "cards/equipment/EquipmentSetup.h"
#include "data/json/JsonRecord.h"
#include "save/ModifiedHook.h"
#include "save/SavedMap.h"

namespace Qarn {

class Card;
struct UnitType;

// The player's level, and the equipment of the avatar, the hero who fights for the player.
class AvatarSaveData final : public JsonRecord {
public:
    explicit AvatarSaveData(ModifiedHook modified, std::int32_t level = 0, std::int32_t experience = 0)
        : modified_(std::move(modified)), level_(level), experience_(experience) {}

    std::int32_t GetAvatarLevel() const { return level_; }
    void SetAvatarLevel(std::int32_t level);
    // The experience that the player has gained since the last level.
    std::int32_t GetAvatarExperience() const { return experience_; }
    void SetAvatarExperience(std::int32_t experience);

    // Returns null for an empty slot, and if the player doesn't own the card any more.
    Card* GetAvatarEquipment(EquipmentSlot slot) const;
    EquipmentSetup GetAvatarSetup() const;
    // Returns the avatar as it fights.
    UnitType GetAvatarUnitType() const;
    // Returns the avatar of a friend, whose equipment counts as new.
    UnitType GetFriendAvatarUnitType() const;
    // Returns the card that is saved for the slot, whether or not the player owns it, or null.
    const FuseEvolveCardIdent* GetEquippedIdent(EquipmentSlot slot) const;
    // Changes of equipment don't make the save dirty: the avatar screen does so when it is closed.
    void SetAvatarEquipment(EquipmentSlot slot, const Card& card);
    void ResetAvatarEquipmentSlot(EquipmentSlot slot) { equippedCards_.Remove(slot); }
    void ResetAvatarEquipmentSlots() { equippedCards_.Clear(); }

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t level_;
    std::int32_t experience_;
    SavedMap<EquipmentSlot, FuseEvolveCardIdentSaveLump> equippedCards_;
};

}  // namespace Qarn
