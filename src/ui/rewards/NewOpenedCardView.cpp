/*
 * Shows one opened reward with its title and glow, and for cards also the signs for duplicates and
 * upgrades. Init() sets everything from the loot, while DrawSigns() also runs after each card
 * upgrade, because the signs depend on the state of the save. The card is looked up there each
 * time instead of being kept. The reward must therefore be in the save before Init(), or a card
 * has no signs.
 */
#include "ui/rewards/NewOpenedCardView.h"

#include <fmt/format.h>

#include "audio/AudioManager.h"
#include "cards/CardEvents.h"
#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/cards/CardView.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/DuplicateBonusMessage.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/rewards/RewardEffect.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(NewOpenedCardView);

namespace {

constexpr const char* BONUS_IMPROVED = "UI_CARDCONVERSIONLAYER_DUP_BONUS_IMPROVED";
constexpr Engine::Color DefaultGlowColor{0.76f, 0.96f, 1, 1}, GoldGlowColor{1, 0.91f, 0.54f, 1};

// Tier 4 is the highest for which GetMaterialFrameSpriteName() has a frame.
bool IsGold(const RewardItem& reward) {
    const MaterialDescriptor* material = FindMaterial(reward);
    return material && material->materialTier == 4;
}

}  // namespace

void NewOpenedCardView::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(CardUpgradedEvent::Name, {this, &NewOpenedCardView::DrawSigns});
    // Both tap handlers dereference OwnCard(). They rely on DrawSigns(), which hides the two signs
    // when there is no such card.
    duplicateInfo_->Require<Engine::TapGesture>().Tapped.Add(
        this, [this](Engine::Gesture&) { OpenDuplicateBonusMessage(*OwnCard()); });
    upgradeInfo_->Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) {
        Audio().PlaySfx(SFX::CARD_SELECT);
        OpenCardUpgradePopup(*OwnCard());
    });
}

void NewOpenedCardView::Init(const GainedLootItemConfig& loot, bool isOneOfMany) {
    const RewardItem& reward = loot.reward;
    isOneOfMany_ = isOneOfMany;
    const bool isCard = reward.type == RewardItemType::CARD;
    const Engine::Vec2 cardSize = isOneOfMany ? Engine::Vec2(270, 360) : Engine::Vec2(302, 403);
    // Cards keep a shape of about 3 to 4 in both sizes, and show no amount.
    item_->Init(reward, {.targetSize = isCard ? cardSize : Engine::Vec2(isOneOfMany ? 240 : 260),
                         .isShowAmount = !isCard,
                         .interactionType = isCard ? ResourceItemInteractionType::DETAILED_POPUP
                                                   : ResourceItemInteractionType::CARD_NEEDS_POPUP});
    if (effect_) effect_->Init(reward);
    const Card* card = OwnCard();
    // DrawSigns() reads this flag, `isOneOfMany_` and the item, so all three must be set before it
    // is called at the end.
    isDuplicate_ = isCard && !loot.isNew;
    title_->SetActive(!isOneOfMany || loot.isNew);
    titleText_->SetKey({!isCard        ? "UI_BATTLEREWARDDISPLAYLAYER_TITLE"
                        : isDuplicate_ ? "UI_BATTLEREWARDDISPLAYLAYER_DUPLICATE"
                                       : "UI_BATTLEREWARDDISPLAYLAYER_NEW_CARD"});
    // A card glows if it is new, in gold from EPIC upwards. Other rewards glow when shown alone,
    // but among many only if they are gold. A card that isn't in the save is treated like these
    // others.
    if (card) {
        SetGlow(!isDuplicate_, card->CardDescriptor().rarity >= CardRarity::EPIC);
    } else {
        SetGlow(!isOneOfMany || IsGold(reward), IsGold(reward));
    }
    DrawSigns();
}

// Returns null if the item is no card, if there is no save, or if the save doesn't have the card.
// The card belongs to the save, so callers use the pointer at once and don't store it.
const Card* NewOpenedCardView::OwnCard() const {
    const auto* ident = std::get_if<FuseEvolveCardIdent>(&item_->Item().id);
    PlayerSaveData* save = GameManager::PlayerSave();
    const auto* lump = ident && save ? save->GetFuseEvolveCardSaveData().GetLumpByCardId(*ident) : nullptr;
    return lump ? &lump->GetCard() : nullptr;
}

void NewOpenedCardView::SetGlow(bool isVisible, bool isPrecious) {
    glow_->SetActive(isVisible);
    for (Engine::Image* image : glow_->GetAllInChildren<Engine::Image>()) {
        image->SetColor(isPrecious ? GoldGlowColor : DefaultGlowColor);
    }
}

void NewOpenedCardView::DrawSigns() {
    const Card* card = OwnCard();
    // COMMON cards get no sign for duplicates, even if they are some.
    const bool hasBonus = card && isDuplicate_ && card->CardDescriptor().rarity != CardRarity::COMMON;
    duplicateInfo_->SetActive(hasBonus);
    // Among many there is room for the bare number, such as "3"; a single view has a whole
    // sentence with it.
    if (hasBonus && isOneOfMany_) {
        duplicateInfoText_->SetText(fmt::to_string(card->Dups()));
    } else if (hasBonus) {
        duplicateInfoText_->SetKey({BONUS_IMPROVED}, {card->Dups()});
    }

    // Hidden first, so that no sign from an earlier drawing remains when there is no card now.
    upgradeInfo_->SetActive(false);
    if (!card) return;
    auto& cards = SavedCards();
    // Ranking up goes before levelling up: if both are possible, icon and text speak of the rank.
    const bool canRankUp = cards.CanRankUpLump(card->CardDescriptor().Ident());
    upgradeInfo_->SetActive(canRankUp || cards.CanUpgradeLump(card->CardDescriptor().Ident()));
    upgradeIcon_->SetSprite(Engine::Sprite::Find(canRankUp ? "ui/menu_rank_up" : "ui/menu_buff"));
    upgradeInfoText_->SetKey({canRankUp ? "UI_FUSEEVOLVECARDUPGRADELAYER_STATE_READY_RANK_UP"
                                        : "UI_FUSEEVOLVECARDUPGRADELAYER_STATE_READY_LEVEL_UP"});
    // Among many only the icon is left of this sign.
    upgradeInfoText_->Object().SetActive(!isOneOfMany_);
}

// The names must match those in the templates, since they connect the members to the parts.
void NewOpenedCardView::Fields(Engine::FieldReader& f) {
    f("title", title_)("titleText", titleText_)("item", item_)("effect", effect_)("glow", glow_);
    f("duplicateInfo", duplicateInfo_)("duplicateInfoText", duplicateInfoText_);
    f("upgradeInfo", upgradeInfo_)("upgradeInfoText", upgradeInfoText_)("upgradeIcon", upgradeIcon_);
}

}  // namespace Qarn
