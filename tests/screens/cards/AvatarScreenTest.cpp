/*
 * Plays the avatar screen through the lobby the way a player would: cards are won straight into
 * the save, a slot is tapped, and an entry of the list is chosen. The outcome is read back from
 * the save and not from the screen, so the test sees that a choice is stored without a further
 * step. Choose works on the list that belongs to the slot tapped before it, so the two calls go in
 * pairs.
 */
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/ui/controls/Button.h"
#include "screens/cards/AvatarCardSlotHolder.h"
#include "screens/cards/AvatarViewGameStateController.h"
#include "support/LobbyTest.h"
#include "ui/cards/CardView.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {
namespace {

class AvatarScreenTest : public LobbyTest {
protected:
    static void Win(CardBaseId id) {
        const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
        Save().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
            library.GetCardDescriptor({id, library.GetCardRarities(id).front()}));
    }
    static Engine::SceneObject& Screen() { return Shown<AvatarViewGameStateController>()->Object(); }
    // The enum value serves as the index, so the holders must stand in the screen in the order of
    // EquipmentSlot.
    static void TapSlot(EquipmentSlot slot) {
        Screen().GetAllInChildren<AvatarCardSlotHolder>().at(static_cast<std::size_t>(slot))->CardOrSlotClicked();
    }
    // The last one is the empty slot.
    static void Choose(std::size_t index) {
        auto& face = *Screen().Part("ChoiceList").GetAllInChildren<CardView>().at(index);
        face.Clicked(face);
    }
    static std::optional<CardBaseId> Helmet() {
        const Card* card = Save().GetAvatarSaveData().GetAvatarEquipment(EquipmentSlot::HELMET);
        return card ? std::optional(card->CardDescriptor().Ident().baseId) : std::nullopt;
    }
};

TEST_F(AvatarScreenTest, WhatIsPutOnIsSavedAtOnce) {
    Win(CardBaseId::HELMET_BASIC);
    Win(CardBaseId::HELMET_MINOKING);
    Manager().GoTo(GameStateId::AvatarView);
    Step(0.5f);
    ASSERT_EQ(Helmet(), CardBaseId::HELMET_BASIC);

    // From here on the flag tells whether choosing the worn helmet writes anything.
    Save().SetClean();
    TapSlot(EquipmentSlot::HELMET);
    Choose(0);
    EXPECT_EQ(Save().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty) << "he wears it already";
    TapSlot(EquipmentSlot::HELMET);
    Choose(1);
    EXPECT_EQ(Helmet(), CardBaseId::HELMET_MINOKING);
    EXPECT_NE(Save().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty);
    TapSlot(EquipmentSlot::HELMET);
    // Two helmets were won, so they are 0 and 1, and 2 is the empty slot.
    Choose(2);
    EXPECT_EQ(Helmet(), std::nullopt);

    TapSlot(EquipmentSlot::BOOTS);  // the player has none
    EXPECT_TRUE(Shown<UI::TextMessagePopup>());
}

}  // namespace
}  // namespace Qarn
