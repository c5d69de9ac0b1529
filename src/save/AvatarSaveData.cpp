#include "save/AvatarSaveData.h"

#include "data/json/JsonFields.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

void AvatarSaveData::Fields(JsonFields& f) {
    f("AvatarLevel", level_)("AvatarXp", experience_)("EquippedCards", equippedCards_);
}

void AvatarSaveData::SetAvatarLevel(std::int32_t level) {
    level_ = level;
    modified_();
}

void AvatarSaveData::SetAvatarExperience(std::int32_t experience) {
    experience_ = experience;
    modified_();
}

Card* AvatarSaveData::GetAvatarEquipment(EquipmentSlot slot) const {
    const FuseEvolveCardIdentSaveLump* equipped = equippedCards_.Find(slot);
    if (!equipped) return nullptr;
    FuseEvolveCardSaveLump* owned =
        GameManager::PlayerSave()->GetFuseEvolveCardSaveData().GetLumpByCardId(equipped->CardIdent());
    return owned ? &owned->GetCard() : nullptr;
}

void AvatarSaveData::SetAvatarEquipment(EquipmentSlot slot, const Card& card) {
    equippedCards_.Set(slot, FuseEvolveCardIdentSaveLump(card.CardDescriptor().Ident()));
}

}  // namespace Qarn
