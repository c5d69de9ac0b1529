/*
 * Draws the face of a card, either from a full card with stars, score and halo, or from a base
 * descriptor without them. Both Init methods go through DrawBase, which sets the sprites, stores
 * rarity_ and hides the affinity modifier. SetShard and SetAffinityFactors read what Init left
 * behind, so they have to be called after it. The stored rarity and the grey flag together choose
 * the material. ResetCard prepares a view for its next user.
 */
#include "ui/cards/CardView.h"

#include <fmt/format.h>

#include <cstddef>

#include "cards/CardUtils.h"
#include "cards/affinity/AffinityDescriptor.h"
#include "cards/affinity/AffinityFactors.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/draw/gpu/Material.h"
#include "engine/files/Assets.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"

namespace Qarn {

using Engine::Color, Engine::Image, Engine::Material;

ENGINE_COMPONENT(CardView);

namespace {

constexpr Engine::Vec2 HALO_SIZE{380, 380};
constexpr Color PositiveAffinityModifierColor{48 / 255.0f, 1, 48 / 255.0f, 1};
constexpr Color NegativeAffinityModifierColor{1, 80 / 255.0f, 48 / 255.0f, 1};

// Returns the name as sprites have it.
std::string NameOf(CardRarity rarity) {
    // UNDEFINED and numbers outside the enum both give "unranked", so the result is never empty or
    // a bare number. RARE gives "rare".
    const bool isKnown = rarity != CardRarity::UNDEFINED && Engine::Enum::Has(rarity);
    return isKnown ? Engine::ToLower(Engine::Enum::Name(rarity)) : "unranked";
}

}  // namespace

void CardView::OnCreate() {
    // The gesture handlers only pass on to the view's own events. So ResetCard can clear Clicked
    // and LongPressed for the next user, and the link to the gestures remains.
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { Clicked(*this); });
    Object().Require<Engine::LongPressGesture>().LongPressed.Add(this,
                                                                 [this](Engine::Gesture&) { LongPressed(*this); });
}

void CardView::Init(const Card& card, ViewOption viewOption) {
    card_ = card;
    const bool isEmpty = card.IsEmptyCard();
    // An empty card counts as UNDEFINED whatever its descriptor says, which also keeps the halo
    // away from it.
    const CardRarity rarity = isEmpty ? CardRarity::UNDEFINED : card.CardDescriptor().rarity;
    DrawBase(card.CardDescriptor().base, rarity);
    const int stars = viewOption == ViewOption::Battle ? 0 : static_cast<int>(rarity);
    // Star i is on while i is less than the rarity's number: with 3, stars 0, 1 and 2 are shown.
    // In battle the number is 0, and they are all off.
    for (std::size_t i = 0; i < cardStars_.size(); ++i) cardStars_[i]->Object().SetActive(static_cast<int>(i) < stars);
    const bool hasScore = viewOption == ViewOption::Score || viewOption == ViewOption::Preview;
    if (hasScore && !isEmpty) scoreBannerLabel_->SetText(FormatUtils::FormatNumber(card.Score()));
    scoreBanner_->Object().SetActive(hasScore && !isEmpty);
    ShowHalo(viewOption == ViewOption::Reward || viewOption == ViewOption::Preview ? rarity : CardRarity::UNDEFINED);
    // Init never turns touches back on. After a battle that takes ResetCard or
    // SetTakesTouches(true).
    if (viewOption == ViewOption::Battle) SetTakesTouches(false);
}

void CardView::Init(const FuseEvolveCardBaseDescriptor& base) {
    // From here on GetCard throws, and so does SetAffinityFactors, which calls it. A base
    // descriptor has no score to work with.
    card_.reset();
    DrawBase(base, CardRarity::UNDEFINED);
    for (const auto& star : cardStars_) star->Object().SetActive(false);
    scoreBanner_->Object().SetActive(false);
    ShowHalo(CardRarity::UNDEFINED);
}

void CardView::DrawBase(const FuseEvolveCardBaseDescriptor& base, CardRarity rarity) {
    const auto show = [this](Image& image, std::string_view sprite) {
        image.SetSprite(cardSpriteSheet_->GetSprite(sprite));
    };
    rarity_ = rarity;
    show(*cardImage_, base.cardSpriteFrameName);
    show(*cardFrameImage_, GetCardFrameSpriteName(rarity));
    show(*cardGroupImage_, CardUtils::GetCardGroupIconSpriteName(base.group));
    const bool isEmpty = base.baseId == CardBaseId::UNDEFINED;
    cardFrameImage_->Object().SetActive(!isEmpty);
    cardGroupImage_->Object().SetActive(!isEmpty);
    const bool hasAffinity = base.domain != AffinityDomain::Neutral && !isEmpty;
    affinityIconBaseImage_->Object().SetActive(hasAffinity);
    if (hasAffinity) {
        show(*affinityIconBaseImage_, GetCardAffinityIconBaseSpriteName(rarity));
        show(*affinityIconImage_, GetAffinityDescriptor(base.domain).miniIconName);
    }
    show(*scoreBanner_, GetAffinityDescriptor(base.domain).scoreBannerName);
    // The modifier was worked out for the card shown before, so it mustn't stay beside a new one.
    ShowModifier(0);
    // The new rarity may start or end the gleam. isGrey_ isn't touched by Init, so a view that was
    // grey stays grey until SetGrey or ResetCard.
    UpdateMaterials();
}

void CardView::SetAffinityFactors(const AffinityFactors& factors) {
    const auto score = static_cast<float>(GetCard().Score());
    // Only the difference that the factor makes is shown. A score of 200 gives +50 at a factor of
    // 1.25 and -50 at 0.75. At 1 the difference is 0, and the modifier is hidden.
    ShowModifier(Engine::ToInt(factors[GetCard().CardDescriptor().base.domain] * score - score));
}

void CardView::ShowModifier(std::int32_t value) {
    // The parent is switched rather than the text, so that whatever surrounds the number goes with
    // it.
    affinityValueText_->Object().Parent()->SetActive(value != 0);
    if (value == 0) return;
    // A negative number brings its own sign, so only the plus has to be added.
    affinityValueText_->SetText(fmt::format("{}{}", value > 0 ? "+" : "", value));
    affinityValueText_->SetColor(value > 0 ? PositiveAffinityModifierColor : NegativeAffinityModifierColor);
}

// The halo isn't part of the template, because its large pictures aren't loaded in battles.
void CardView::ShowHalo(CardRarity rarity) {
    // Below RARE a halo that exists is hidden, but none is created just to be hidden.
    if (rarity < CardRarity::RARE) {
        if (halo_) halo_->SetActive(false);
        return;
    }
    // The halo is created when it is first needed and then kept. Later calls only switch it and
    // change its colour.
    if (!halo_) {
        halo_ = &Instantiate(Engine::Template::Require("ui/Halo"), &Object());
        // As the first child it lies behind the other parts of the card.
        halo_->SetSiblingIndex(0);
        halo_->GetRectTransform().SetSize(HALO_SIZE);
    }
    halo_->SetActive(true);
    for (Image* image : halo_->GetAllInChildren<Image>()) {
        image->SetColor(CardUtils::GetRarityColor(rarity));
    }
}

void CardView::SetGlow(bool on) { cardGlow_->SetActive(on); }

void CardView::SetGrey(bool on) {
    isGrey_ = on;
    UpdateMaterials();
}

void CardView::SetShard(bool isShard) {
    shardGfx_->Object().SetActive(isShard);
    if (!isShard) return;
    // RARE and EPIC have crystals of their own. Any other rarity, UNIQUE and UNDEFINED included,
    // takes "card_shard_frame_uncommon".
    const bool isPrecious = rarity_ == CardRarity::RARE || rarity_ == CardRarity::EPIC;
    const std::string name = NameOf(isPrecious ? rarity_ : CardRarity::UNCOMMON);
    shardGfx_->SetSprite(cardSpriteSheet_->GetSprite("card_shard_frame_" + name));
}

// All images of a card have the same material, so that they are drawn together.
void CardView::UpdateMaterials() {
    const bool gleams = rarity_ >= CardRarity::RARE;
    // Grey wins over the gleam: a grey EPIC card gets "grey", a normal one "gleam". With neither,
    // the null pointer removes a material that an earlier card left on the images.
    const auto material = isGrey_ || gleams ? Engine::Assets::Find<Material>(isGrey_ ? "grey" : "gleam") : nullptr;
    for (Image* image : {cardImage_.Get(), cardFrameImage_.Get(), cardGroupImage_.Get(), affinityIconImage_.Get(),
                         affinityIconBaseImage_.Get(), scoreBanner_.Get()}) {
        image->SetMaterial(material);
    }
    for (const auto& star : cardStars_) star->SetMaterial(material);
}

void CardView::SetTakesTouches(bool takes) {
    Object().Require<Engine::TapGesture>().SetEnabled(takes);
    Object().Require<Engine::LongPressGesture>().SetEnabled(takes);
}

std::string CardView::GetCardFrameSpriteName(CardRarity rarity) { return fmt::format("card_frame_{}", NameOf(rarity)); }

std::string CardView::GetCardAffinityIconBaseSpriteName(CardRarity rarity) {
    // UNIQUE shares the base of cards without a rarity, "card_affinity_base_unranked", though its
    // frame keeps a name of its own.
    return fmt::format("card_affinity_base_{}", NameOf(rarity == CardRarity::UNIQUE ? CardRarity::UNDEFINED : rarity));
}

void CardView::ResetToPool() {
    PoolableObject::ResetToPool();
    ResetCard();
}

void CardView::ResetCard() {
    Clicked.Clear();
    LongPressed.Clear();
    card_.reset();
    // This clears only the flag. The images keep their material until the next Init comes to
    // UpdateMaterials through DrawBase.
    isGrey_ = false;
    SetGlow(false);
    SetShard(false);
    // This undoes what Init does for ViewOption::Battle. An owner that wants the touches for
    // itself has to turn them off again afterwards, as UpgradableCardView does.
    SetTakesTouches(true);
    ShowModifier(0);
    ShowHalo(CardRarity::UNDEFINED);
    Object().SetLocalRotation({1, 0, 0, 0});
}

void CardView::Fields(Engine::FieldReader& f) {
    f("cardSpriteSheet", cardSpriteSheet_)("cardImage", cardImage_)("cardFrameImage", cardFrameImage_);
    f("cardGroupImage", cardGroupImage_)("affinityIconImage", affinityIconImage_);
    f("affinityIconBaseImage", affinityIconBaseImage_)("cardStars", cardStars_)("cardGlow", cardGlow_);
    f("scoreBanner", scoreBanner_)("scoreBannerLabel", scoreBannerLabel_)("affinityValueText", affinityValueText_);
    f("shardGfx", shardGfx_);
}

}  // namespace Qarn
