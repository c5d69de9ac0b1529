/*
 * Fills the face of a card with sprites chosen from the card's descriptor. Fields binds the sprite
 * sheet, images and objects by name, and has to do so before Init or SetGlow, which use them
 * without a null check. Init may run again for another card, as it sets each state anew; the glow
 * is separate and keeps its state.
 */
#include "cards/CardView.h"

#include <fmt/format.h>

#include <cstddef>
#include <string>
#include <string_view>

#include "cards/Card.h"
#include "cards/affinity/AffinityDescriptor.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"

namespace Qarn {

ENGINE_COMPONENT(CardView);

namespace {

std::string_view GroupIconOf(CardGroup group) {
    switch (group) {
        case CardGroup::TOWER:
            return "card_group_mini_towers";
        case CardGroup::SPELL:
            return "card_group_mini_spells";
        case CardGroup::UNIT:
            return "card_group_mini_heroes";
        default:
            return "card_group_mini_items";
    }
}

// Returns the name as sprites have it.
std::string NameOf(CardRarity rarity) {
    // RARE becomes "rare", which gives the frame "card_frame_rare"; a card without rarity uses
    // "card_frame_unranked".
    return rarity == CardRarity::UNDEFINED ? "unranked" : Engine::ToLower(Engine::Enum::Name(rarity));
}

}  // namespace

void CardView::Init(const Card& card) {
    const FuseEvolveCardDescriptor& descriptor = card.CardDescriptor();
    const auto show = [this](Engine::Image& image, std::string_view sprite) {
        image.SetSprite(cardSpriteSheet_->GetSprite(sprite));
    };
    show(*cardImage_, descriptor.base.cardSpriteFrameName);
    show(*cardFrameImage_, fmt::format("card_frame_{}", NameOf(descriptor.rarity)));
    show(*cardGroupImage_, GroupIconOf(descriptor.base.group));

    const bool hasAffinity = descriptor.base.domain != AffinityDomain::Neutral;
    // Set in both directions, so that a view that showed a neutral card can show an affinity
    // again.
    affinityIconBaseImage_->Object().SetActive(hasAffinity);
    if (hasAffinity) {
        // UNIQUE cards have the same affinity base as unranked ones,
        // "card_affinity_base_unranked", though their frame is their own.
        const CardRarity rarity = descriptor.rarity == CardRarity::UNIQUE ? CardRarity::UNDEFINED : descriptor.rarity;
        show(*affinityIconBaseImage_, fmt::format("card_affinity_base_{}", NameOf(rarity)));
        show(*affinityIconImage_, GetAffinityDescriptor(descriptor.base.domain).miniIconName);
    }
    // The numeric rarity is the number of lit stars: RARE is 3, so stars 0 to 2 are on. UNIQUE is
    // 9 and lights the whole row if the view has nine stars or fewer.
    for (std::size_t i = 0; i < cardStars_.size(); ++i) {
        cardStars_[i]->SetActive(i < static_cast<std::size_t>(descriptor.rarity));
    }
}

void CardView::SetGlow(bool on) { cardGlow_->SetActive(on); }

void CardView::Fields(Engine::FieldReader& f) {
    f("cardSpriteSheet", cardSpriteSheet_)("cardImage", cardImage_)("cardFrameImage", cardFrameImage_);
    f("cardGroupImage", cardGroupImage_)("affinityIconImage", affinityIconImage_);
    f("affinityIconBaseImage", affinityIconBaseImage_)("cardStars", cardStars_)("cardGlow", cardGlow_);
}

}  // namespace Qarn
