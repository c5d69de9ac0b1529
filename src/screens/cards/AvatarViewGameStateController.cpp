/*
 * Shows the avatar with his level, experience and equipment, and lets the player change what he
 * wears. OnCreate builds a holder for each slot, and ShowMenu fills them from the save. A tap on a
 * holder leads to OpenPanner, which lists the fitting cards; a tap on one of those leads to Equip,
 * which writes to the save and draws the slots, the sheet and the figure again. The save is the
 * one source of what is worn, so the drawing methods read it afresh and keep no copy.
 */
#include "screens/cards/AvatarViewGameStateController.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "battle/units/views/UnitUiView.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/CardsGenerator.h"
#include "combat/units/UnitType.h"
#include "engine/base/Enum.h"
#include "engine/base/EnumRows.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/extensions/EngineExtensions.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/cards/AvatarCardSlotHolder.h"
#include "screens/cards/AvatarViewGameStateData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/attributes/AttributeViewsHolder.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailTooltip.h"
#include "ui/kit/RedBadge.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Brimwick::Extensions::DestroyChildrenImmediate;
using Engine::Label;

ENGINE_COMPONENT(AvatarViewGameStateController);

namespace {

constexpr const char* CheerAnimation = "cheer";

// What an empty slot shows.
struct SlotLook {
    EquipmentSlot slot;
    const char* picture;
    const char* nameKey;
};
// OnCreate and DrawSlots use the slot's number as an index into this table, so the rows must stand
// in the order of EquipmentSlot.
constexpr SlotLook SlotLooks[] = {
    {EquipmentSlot::HELMET, "cards/card_cap", "UI_AVATARVIEW_HELMET"},
    {EquipmentSlot::ARMOR, "cards/card_coat", "UI_AVATARVIEW_ARMOR"},
    {EquipmentSlot::WEAPON, "cards/card_sword", "UI_AVATARVIEW_WEAPON"},
    {EquipmentSlot::SHIELD, "cards/card_round_shield", "UI_AVATARVIEW_SHIELD"},
    {EquipmentSlot::BOOTS, "cards/card_boots", "UI_AVATARVIEW_BOOTS"},
    {EquipmentSlot::ACCESSORY, "cards/card_amulet", "UI_AVATARVIEW_ACCESSORY"},
};
static_assert(Engine::Enum::HasRowForEach(SlotLooks, &SlotLook::slot));

AvatarSaveData& Avatar() { return PlayerSave().GetAvatarSaveData(); }

std::vector<const Card*> CardsFor(EquipmentSlot slot) {
    std::vector<const Card*> cards;
    for (const Card* card : SavedCards().GetAllCardsForGroups(Engine::OrderedSet<CardGroup>{CardGroup::EQUIPMENT})) {
        // The equipment type is used without a null check, which relies on the cards being from
        // the EQUIPMENT group alone.
        if (card->GetEquipmentType()->slot == slot) cards.push_back(card);
    }
    return cards;
}

}  // namespace

void AvatarViewGameStateController::OnCreate() {
    MenuGameStateController::OnCreate();
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        // Compares the order of the enum: the slots before SHIELD go to the left, SHIELD and those
        // after it to the right. A new slot changes sides with its place in the enum.
        const bool isLeft = slot < EquipmentSlot::SHIELD;
        slots_.push_back(&Instantiate(slotPrefab_, &Part(isLeft ? "LeftSlots" : "RightSlots")));
        slots_.back()->CardOrSlotClicked.Add(this, [this, slot] { OpenPanner(slot); });
        slots_.back()->Part<Engine::Image>("Kind").SetSprite(
            Engine::Sprite::Find(SlotLooks[static_cast<std::size_t>(slot)].picture));
    }
    // The cheer is not looped, so its end is the moment to set up the ordinary figure again. Other
    // animations that finish are ignored.
    avatar_->AnimationFinished.Add(this, [this](const std::string& name) {
        if (name == CheerAnimation) DrawAvatar(false);
    });
}

void AvatarViewGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    // Data of another type, or null, leaves the button as it was on the last visit.
    if (const auto view = std::dynamic_pointer_cast<AvatarViewGameStateData>(data)) {
        showCardsButton_ = view->showCardsButton;
    }
}

void AvatarViewGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    Audio().FadePlayMusic("map");
    const ExperienceManager& experience = *GameManager::Instance()->ExperienceManager();
    Part<Label>("Level").SetKey({"UI_AVATARVIEW_LEVEL"}, {experience.AvatarLevel()});
    const std::int32_t xp = experience.AvatarExperience(), nextLevel = experience.AvatarLevelUpThreshold();
    Part<Label>("Xp/Number").SetKey({"UI_AVATARVIEW_XP"}, {xp, nextLevel});
    // The lower bound of 1 prevents a division by zero when the threshold is 0. With 30 of 120
    // points the bar is filled to 0.25.
    Part<Engine::Image>("Xp/Fill").SetFillAmount(static_cast<float>(xp) / static_cast<float>(std::max(nextLevel, 1)));
    Part("Cards").SetActive(showCardsButton_);
    Part<UI::RedBadge>("CardsBadge").Draw(BadgeUtils::GetCardsBadgeCount());
    DrawSlots();
    DrawAvatar(false);
}

void AvatarViewGameStateController::HideMenu() {
    // Calls HideChoices and not ClosePanner, so leaving the screen does not play the sound of the
    // button.
    HideChoices();
    MenuGameStateController::HideMenu();
}

// The two screens are the same step from where the player came.
void AvatarViewGameStateController::GoToCards() {
    GameManager& game = *GameManager::Instance();
    game.ChangeGameState(GameStateId::Cards);
    // Looked up after the change, when this screen has become the previous one. Taking it out of
    // the history lets the way back from the cards skip it.
    if (game.GameStateManager()->GetPreviousGamestateId() == GameStateId::AvatarView) {
        game.GameStateManager()->PopStateFromHistory();
    }
}

void AvatarViewGameStateController::DrawSlots() {
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        const std::size_t index = static_cast<std::size_t>(slot), count = CardsFor(slot).size();
        slots_[index]->Init(Avatar().GetAvatarEquipment(slot), static_cast<int>(count), SlotLooks[index].nameKey);
    }
    Part("Wish").SetActive(CardsFor(EquipmentSlot::HELMET).empty());
}

// Sets up the figure from the save, either at rest or cheering. While cheering it leaves the sheet
// alone, so a caller that changed the equipment must draw the sheet itself, as Equip does.
void AvatarViewGameStateController::DrawAvatar(bool isCheering) {
    // A copy, so the other path set below does not reach the save or the sheet.
    UnitType avatar = Avatar().GetAvatarUnitType();
    if (!isCheering) Part<AttributeViewsHolder>("Sheet").DrawAvatarAttributes(avatar);
    avatar.scmlPath = "stage/avatar.scml";  // the same figure, drawn for this size
    avatar_->InitAvatar(avatar, false, false);
    if (isCheering) avatar_->PlayCharacterAnimation(CheerAnimation, false);
}

void AvatarViewGameStateController::OpenPanner(EquipmentSlot slot) {
    const std::vector<const Card*> cards = CardsFor(slot);
    if (cards.empty()) {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_AVATARVIEW_NO_EQUIPMENT_TITLE"}, {"UI_AVATARVIEW_NO_EQUIPMENT_TEXT"}});
        return;
    }
    Engine::SceneObject& list = Part("ChoiceList");
    // Choices from the last opening stay in the list while it is hidden, and must be gone before
    // new ones are added.
    DestroyChildrenImmediate(list);
    const auto add = [&](const Card& card) {
        auto& face = Instantiate(choicePrefab_, &list).Part<CardView>("Card");
        face.Init(card, CardView::ViewOption::Score);
        // The slot is captured by value because the handler outlives this call. The card is taken
        // from the face when it is tapped.
        face.Clicked.Add(this, [this, slot](CardView& clicked) { Equip(slot, clicked.GetCard()); });
        face.LongPressed.Add(this, [](CardView& held) {
            if (!held.GetCard().IsEmptyCard()) {
                OpenCardDetailTooltip(held.GetCard(), held.Object().GetRectTransform());
            }
        });
        const Card* worn = Avatar().GetAvatarEquipment(slot);
        // Compared by ident, since the worn card and the listed one may be different objects. With
        // nothing worn, no choice glows, not even the empty card.
        face.SetGlow(worn && worn->CardDescriptor().Ident() == card.CardDescriptor().Ident());
    };
    for (const Card* card : cards) add(*card);
    // Stands last in the list and lets the player take off what he wears; Equip recognises it by
    // IsEmptyCard.
    add(CardsGenerator::GetEmptyCard());
    Part<Engine::ScrollView>("ChoiceView").SetPosition({0, 0});
    Part("Choices").SetActive(true);
    slots_[static_cast<std::size_t>(slot)]->SetGlow(true);
}

void AvatarViewGameStateController::Equip(EquipmentSlot slot, const Card& card) {
    PlayerSaveData& save = PlayerSave();
    const Card* worn = Avatar().GetAvatarEquipment(slot);
    // Must be worked out before the save is written. The empty card is a change only if something
    // is worn, and another card only if its ident differs from the worn one. Choosing the worn
    // card again just closes the list, without a save or a cheer.
    const bool isChange =
        card.IsEmptyCard() ? worn != nullptr : !worn || worn->CardDescriptor().Ident() != card.CardDescriptor().Ident();
    // Hides the list but does not destroy it, so a card that belongs to one of its faces can still
    // be used below.
    ClosePanner();
    if (!isChange) return;
    if (card.IsEmptyCard()) {
        Avatar().ResetAvatarEquipmentSlot(slot);
    } else {
        Avatar().SetAvatarEquipment(slot, card);
    }
    save.SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);  // phones can end the app
    DrawSlots();
    // Needed for the cheering case, in which DrawAvatar skips the sheet.
    Part<AttributeViewsHolder>("Sheet").DrawAvatarAttributes(Avatar().GetAvatarUnitType());
    DrawAvatar(!card.IsEmptyCard());
}

void AvatarViewGameStateController::ClosePanner() {
    HideChoices();
    Audio().PlaySfx(SFX::BUTTON2);
}

void AvatarViewGameStateController::HideChoices() {
    Part("Choices").SetActive(false);
    // Which slot was open is not recorded, so the glow is cleared on every holder.
    for (const auto& slot : slots_) slot->SetGlow(false);
}

void AvatarViewGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("slotPrefab", slotPrefab_)("choicePrefab", choicePrefab_)("avatar", avatar_);
    // The template calls these two by name, so the strings must match the ones it uses.
    f.Operation("ClosePanner", &AvatarViewGameStateController::ClosePanner);
    f.Operation("GoToCards", &AvatarViewGameStateController::GoToCards);
}

}  // namespace Qarn
