/*
 * Shows one card with the shards for forging it, and the packs that sell more of them. Init sets
 * what depends on the card alone and adds the packs, then Draw fills in what changes with the
 * player's possessions. Draw ends in DrawPacks, which can also run alone when only the store's
 * answer is new. Draw, OpenPopup and Forge read card_ without a check, so Init has to come first.
 */
#include "screens/shop/ShardForgeView.h"

#include "cards/CardUtils.h"
#include "cards/ShardUtils.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "save/FuseEvolveCardSaveData.h"
#include "screens/shop/ShardExchangeItemView.h"
#include "shell/Game.h"
#include "shop/ShardShop.h"
#include "shop/purchases/GemPacks.h"
#include "ui/cards/CardView.h"
#include "ui/kit/RedBadge.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {

using Engine::Image, Engine::Label, Engine::Sprite;

ENGINE_COMPONENT(ShardForgeView);

void ShardForgeView::Init(const Card& card) {
    card_ = card;
    const CardRarity rarity = card.CardDescriptor().rarity;
    Part<Label>("Title").SetKey({card.CardDescriptor().base.title});
    // A rarity other than epic or rare gets the green box.
    const char* color = rarity == CardRarity::EPIC ? "purple" : rarity == CardRarity::RARE ? "blue" : "green";
    Part<Image>("Box").SetSprite(Sprite::Find(std::string("ui/menu_box_") + color));
    Part<Image>("Glow").SetColor(CardUtils::GetRarityColor(rarity));
    Part<Image>("Bar/Icon").SetSprite(Sprite::Find(ShardUtils::GetShardSpriteName(rarity)));
    Part<CardView>("Face").Clicked.Add(this, [this](CardView&) { OpenPopup(); });
    AddPacks();
    Draw();
}

void ShardForgeView::AddPacks() {
    // Without sales for money "Packs" gets no tiles, and DrawPacks then loops over nothing.
    if (!SellsForMoney()) return;
    for (const auto& item : Configuration().ShopItemsData().ShopItems()) {
        // A rare card gets packs of rare shards only, since shards of another rarity wouldn't
        // count towards its cost in Draw.
        const bool isForCard = item.content.type == AwardedContentType::ShopShardsItem &&
                               item.content.rarity == card_->CardDescriptor().rarity;
        if (!isForCard) continue;
        Instantiate(Engine::Template::Require("screens/Shop/ShardPack"), &Part("Packs"))
            .Require<ShardExchangeItemView>()
            .Init(item);
    }
}

void ShardForgeView::Draw() {
    const FuseEvolveCardIdent ident = card_->CardDescriptor().Ident();
    const auto* own = SavedCards().GetLumpByCardId(ident);
    auto& face = Part<CardView>("Face");
    // Shows the player's own card if they have one, otherwise the card from Init, marked as a
    // shard.
    face.Init(own ? own->GetCard() : *card_, CardView::ViewOption::Score);
    face.SetShard(!own);
    // Having exactly the cost is enough. If it were 100, then 99 shards would show the bar and 100
    // the forge button; the two are never active together.
    const bool canForge = ShardUtils::GetShardCount(ident.rarity) >= ShardShop::ForgeCost();
    DrawShardBar(Part("Bar"), ident.rarity);
    Part("Bar").SetActive(!canForge);
    Part("Forge").SetActive(canForge);
    Part<UI::RedBadge>("Badge").Draw(ShardShop::HasBadge(ident.rarity) ? 1 : 0);
    DrawPacks();
}

void ShardForgeView::DrawPacks() const {
    for (auto* pack : Part("Packs").GetAllInChildren<ShardExchangeItemView>()) pack->Draw();
}

void ShardForgeView::OpenPopup() { OpenShardPopup(card_->CardDescriptor().Ident()); }

void ShardForgeView::Forge() {
    Part("Guard").SetActive(true);  // a double tap forges one card
    ForgeCard(card_->CardDescriptor().Ident());
}

void ShardForgeView::Fields(Engine::FieldReader& f) {
    f.Operation("OpenPopup", &ShardForgeView::OpenPopup);
    f.Operation("Forge", &ShardForgeView::Forge);
}

}  // namespace Qarn
