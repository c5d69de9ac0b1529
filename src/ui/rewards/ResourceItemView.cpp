/*
 * Draws an item as a picture with an optional frame, amount and badge, or as a card face, and
 * responds to taps. Both Init() overloads store look and options and call Draw(), which first
 * gives back an earlier card face, so that the view can be filled again. Taps work from the stored
 * values: the interaction type chooses what opens, and whether there is a card face decides which
 * details are shown.
 */
#include "ui/rewards/ResourceItemView.h"

#include <algorithm>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/library/MaterialNeedFinder.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/pooling/PoolingManager.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/cards/upgrade/CardsMissingUpgradeMaterialPopup.h"
#include "ui/kit/RedBadge.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ItemViewDetailPopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Vec2;
using Interaction = ResourceItemInteractionType;

ENGINE_COMPONENT(ResourceItemView);

void ResourceItemView::OnCreate() {
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { HandleTap(); });
}

void ResourceItemView::Init(const RewardItem& item, ResourceItemDrawOptions options) {
    item_ = item;
    look_ = LookOf(item);
    options_ = std::move(options);
    // Draw() must come first: it removes the old card and sets the size to which DrawCard() fits
    // the new face.
    Draw(item.count);
    if (item.type == RewardItemType::CARD) DrawCard();
}

void ResourceItemView::Init(RewardLook look, std::int32_t amount, ResourceItemDrawOptions options) {
    // Clears the item of an earlier use. Otherwise IsNeeded() might still find its material and
    // mark something unrelated.
    item_ = {};
    look_ = std::move(look);
    options_ = std::move(options);
    Draw(amount);
}

void ResourceItemView::Draw(std::int32_t amount) {
    RemoveCard();
    // Taken only at the first drawing, before the size is overwritten. A later Init() without
    // `targetSize` thus returns to the size of the template, not to that of the previous item.
    if (!ownSize_) ownSize_ = Object().GetRectTransform().Size();
    Object().GetRectTransform().SetSize(options_.targetSize.value_or(*ownSize_));
    const auto show = [](Engine::Image& image, const std::string& sprite) {
        image.SetSprite(Engine::Sprite::Find(sprite));
        // An image without a sprite is hidden, and shown again when a later look has one.
        image.Object().SetActive(bool(image.GetSprite()));
    };
    show(*picture_, look_.picture);
    if (frame_) show(*frame_, look_.frame);
    constexpr float SizeWithoutFrame = 1.3f;
    const bool isFramed = frame_ && frame_->GetSprite();
    // Set in both cases, because a reused view may still have the other scale.
    picture_->Object().SetLocalScale(Engine::Vec3(isFramed ? 1 : SizeWithoutFrame));
    // With a `smallestAmount` of 2 a single item shows no number, unless `forceAmount` lowers the
    // limit to 1. An amount of 0 stays hidden then too, and `isShowAmount` is needed in any case.
    const std::int32_t smallest = options_.forceAmount ? 1 : look_.smallestAmount;
    // The parent is switched instead of the label, so whatever else it holds disappears with the
    // number.
    amountText_->Object().Parent()->SetActive(options_.isShowAmount && amount >= smallest);
    amountText_->SetText(FormatUtils::FormatNumber(amount));
    if (redBadge_) {
        const bool isMarked = options_.enableRedBadge || options_.interactionType == Interaction::CARD_NEEDS_POPUP;
        redBadge_->Object().SetActive(isMarked && IsNeeded());
        redBadge_->SetBadgeText("!");
    }
    // Taps are taken only if there is something for them to do.
    Object().Require<Engine::TapGesture>().SetEnabled(options_.interactionType != Interaction::NONE ||
                                                      options_.customInteraction);
}

void ResourceItemView::DrawCard() {
    const auto* descriptor = CardLibrary().GetCardDescriptor(std::get<FuseEvolveCardIdent>(item_.id));
    // A card that the library doesn't know keeps the picture from Draw(). As `cardView_` stays
    // null, taps treat it like any other item.
    if (!descriptor) return;
    const Engine::TemplateOf<CardView> face(Engine::Template::Require("ui/LargeCard"));
    CardView& view = PoolingManager::GetPooledObject(face, &Object());
    view.Object().SetSiblingIndex(0);
    // The face comes from a card made of the descriptor alone, not from the player's own in the
    // save.
    view.Init(Card(*descriptor), CardView::ViewOption::Reward);
    // Touches are meant for the tap gesture of this item, not for the face on it.
    view.SetTakesTouches(false);
    const Vec2 factors = Object().GetRectTransform().Size() / view.Object().GetRectTransform().Size();
    // The smaller factor keeps the proportions and lets the whole face fit. A face of 540 by 600
    // in an area of 270 by 360 has the factors 0.5 and 0.6, and is scaled by 0.5 to 270 by 300.
    view.Object().SetLocalScale(Engine::Vec3(std::min(factors.x, factors.y)));
    cardView_ = &view;
}

void ResourceItemView::RemoveCard() {
    // The reference is cleared as the view goes back to the pool, so that a later Draw() or
    // OnDestroy() doesn't return it again.
    if (cardView_) PoolingManager::RecycleObject(std::exchange(cardView_, nullptr).Get());
}

bool ResourceItemView::IsNeeded() const {
    const auto* material = std::get_if<MaterialId>(&item_.id);
    // Only materials can be needed, and without a save nothing is.
    return material && GameManager::PlayerSave() && !MaterialNeedFinder::GetCardsNeedMaterial(*material).empty();
}

void ResourceItemView::HandleTap() {
    options_.customInteraction(*this);
    // Returns before the sound is played, unlike the popups below.
    if (options_.interactionType == Interaction::TOOL_TIP) return OpenTooltip();
    if (options_.interactionType == Interaction::NONE) return;
    Audio().PlaySfx(SFX::BUTTON2);
    // A material that no card needs, or an item that is none, opens its details instead.
    if (options_.interactionType == Interaction::CARD_NEEDS_POPUP && IsNeeded()) {
        const auto material = std::get<MaterialId>(item_.id);
        OpenCardsMissingUpgradeMaterialPopup(material, MaterialNeedFinder::GetCardsNeedMaterial(material));
    } else {
        OpenDetailedPopup();
    }
}

void ResourceItemView::OpenDetailedPopup() {
    if (cardView_) {
        OpenCardDetailPopup(cardView_->GetCard());
    } else {
        OpenItemViewDetailPopup(item_, look_);
    }
}

void ResourceItemView::OpenTooltip() {
    // Card faces have no tooltip.
    if (cardView_) return;
    const auto& texts = LocalizationManager::Instance();
    Engine::Markup text = texts.Translate(look_.textKey);
    // The extra message is escaped, so that its characters appear as they are, while the
    // translated text may contain markup.
    if (!options_.extraFieldRawMessage.empty()) text.text += '\n' + Engine::EscapeMarkup(options_.extraFieldRawMessage);
    UI::TooltipManager::Instance()->OpenTooltipLayout(UI::RawTextMessageConfig{texts.Translate(look_.titleKey), text},
                                                      Object().GetRectTransform());
}

void ResourceItemView::Fields(Engine::FieldReader& f) {
    f("picture", picture_)("frame", frame_)("amountText", amountText_)("redBadge", redBadge_);
}

// Makes a new view on each call and removes none, so a caller that refills a list has to empty it
// first.
ResourceItemView& AddItem(Engine::SceneObject& list, const RewardItem& item, ResourceItemDrawOptions options) {
    auto& view = Instantiate(Engine::Template::Require("ui/ResourceItem"), &list).Require<ResourceItemView>();
    view.Init(item, std::move(options));
    return view;
}

}  // namespace Qarn
