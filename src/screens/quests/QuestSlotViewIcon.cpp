/*
 * Chooses the pictures for a quest from the flags of its kind. DrawIcon hides the icon, the unit
 * and the card, then shows those that the flags ask for, so the same component can serve one quest
 * after another. The icon is a single image, in which a later flag replaces the sprite of an
 * earlier one, while unit and card have objects of their own and can appear together.
 */
#include "screens/quests/QuestSlotViewIcon.h"

#include "battle/units/views/UnitUiView.h"
#include "cards/CardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "quests/Quest.h"
#include "shell/Game.h"

namespace Qarn {

ENGINE_COMPONENT(QuestSlotViewIcon);

void QuestSlotViewIcon::DrawIcon(const Quest& quest) {
    const QuestKind& kind = quest.Kind();
    card_->SetActive(false);
    unit_->SetActive(false);
    icon_->Object().SetActive(false);
    // The kind's own icon comes first, so that the faction, the chest or the card group can
    // replace it.
    if (!kind.icon.empty()) SetIconSprite(std::string(kind.icon));
    if (kind.Has(QuestKind::FACTION)) {
        SetIconSprite("attributes/" + std::string(FactionTypeUtils::GetFactionTypeIconSpriteName(quest.faction)));
    }
    if (kind.Has(QuestKind::CHEST)) {
        const auto* chest = Configuration().ChestsData().GetChestData(quest.chestId);
        // A chest that the configuration doesn't have gets the sprite "ui/chest".
        SetIconSprite("ui/" + (chest ? chest->rewardSpriteName : "chest"));
    }
    if (kind.Has(QuestKind::CARD_GROUP)) {
        SetIconSprite("cards_large/" + std::string(CardUtils::GetCardGroupIconSpriteName(quest.cardGroup)));
    }
    if (kind.Has(QuestKind::UNIT_TYPE)) DrawUnit(quest.unitTypeKey);
    if (!kind.Has(QuestKind::CARD)) return;
    DrawCard(quest.cardBaseId);
    // Beside an enemy or a faction, the card is small.
    const bool isAlone = !kind.Has(QuestKind::FACTION) && !kind.Has(QuestKind::UNIT_TYPE);
    // Scale and position are set in both cases, or a card that stands alone would keep the 0.6 and
    // the offset of 48, -48 from an earlier quest.
    card_->SetLocalScale(Engine::Vec3(isAlone ? 1 : 0.6f));
    card_->GetRectTransform().SetAnchoredPosition(isAlone ? Engine::Vec2() : Engine::Vec2{48, -48});
}

void QuestSlotViewIcon::SetIconSprite(const std::string& sprite) {
    icon_->SetSprite(Engine::Sprite::Find(sprite));
    icon_->Object().SetActive(true);
}

void QuestSlotViewIcon::DrawCard(CardBaseId id) {
    const auto* base = CardLibrary().GetCardBaseDescriptor(id);
    // An unknown card stays hidden, as DrawIcon left it. DrawUnit does the same with an unknown
    // type.
    if (!base) return;
    card_->SetActive(true);
    cardPicture_->SetSprite(Engine::Sprite::Find("cards/" + base->cardSpriteFrameName));
}

void QuestSlotViewIcon::DrawUnit(const std::string& unitTypeKey) {
    const UnitType* type = UnitType::GetBestiaryUnitType(unitTypeKey);
    if (!type) return;
    unit_->SetActive(true);
    // Removes the unit of the previous quest, which would otherwise stand in the same place as the
    // new one.
    Brimwick::Extensions::DestroyChildrenImmediate(*unit_);
    auto& view = Instantiate(Engine::Template::Require("battle/UnitPicture"), unit_.Get()).Require<UnitUiView>();
    view.InitBestiary(*type, true);
    view.AddUnitTypeYOffset(*type);
    view.ShrinkTallUnit(*type);
}

void QuestSlotViewIcon::Fields(Engine::FieldReader& f) {
    f("icon", icon_)("card", card_)("cardPicture", cardPicture_)("unit", unit_);
}

}  // namespace Qarn
