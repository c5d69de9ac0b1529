/*
 * Stores the avatar's level, experience and equipment, and builds the fighting unit from them. A
 * slot holds only the identity of a card, which is resolved on demand: among the owned cards for
 * the player, or from the card library for a friend.
 */
#include "save/AvatarSaveData.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/units/UnitType.h"
#include "data/json/JsonFields.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"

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

const FuseEvolveCardIdent* AvatarSaveData::GetEquippedIdent(EquipmentSlot slot) const {
    const FuseEvolveCardIdentSaveLump* equipped = equippedCards_.Find(slot);
    return equipped ? &equipped->CardIdent() : nullptr;
}

Card* AvatarSaveData::GetAvatarEquipment(EquipmentSlot slot) const {
    const FuseEvolveCardIdent* ident = GetEquippedIdent(slot);
    if (!ident) return nullptr;
    // Looked up anew on each call, so a card that is no longer owned leaves its slot empty in
    // GetAvatarSetup.
    FuseEvolveCardSaveLump* owned = SavedCards().GetLumpByCardId(*ident);
    return owned ? &owned->GetCard() : nullptr;
}

EquipmentSetup AvatarSaveData::GetAvatarSetup() const {
    EquipmentSetup setup;
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        if (const Card* card = GetAvatarEquipment(slot)) setup.Add(slot, card);
    }
    return setup;
}

UnitType AvatarSaveData::GetAvatarUnitType() const { return UnitType::CreateAvatarUnit(level_, GetAvatarSetup()); }

UnitType AvatarSaveData::GetFriendAvatarUnitType() const {
    const FuseEvolveCardLibrary& library = CardLibrary();
    // Owns the new cards while the setup points to them. When the vector grows, only the
    // unique_ptrs move, so those pointers stay valid.
    std::vector<std::unique_ptr<const Card>> cards;
    EquipmentSetup setup;
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        const FuseEvolveCardIdent* ident = GetEquippedIdent(slot);
        auto card = ident ? Card::GetCard(library, *ident) : nullptr;
        if (card) setup.Add(slot, cards.emplace_back(std::move(card)).get());
    }
    return UnitType::CreateAvatarUnit(level_, setup);
}

void AvatarSaveData::SetAvatarEquipment(EquipmentSlot slot, const Card& card) {
    // Copies the identity, so the saved slot doesn't depend on the card's lifetime.
    equippedCards_.Set(slot, FuseEvolveCardIdentSaveLump(card.CardDescriptor().Ident()));
}

}  // namespace Qarn
