/*
 * Shows a card with the shards of its rarity, and lets the player forge it, buy shards for gems or
 * convert what is left. Draw refreshes everything when a material amount changes, while DrawOffer
 * also runs each second, because the offer depends on time. The offer is fetched from the shop
 * whenever it is needed and not stored, so drawing and buying both work with the current state.
 * Forging and converting are handed on to ForgeCard and ShardConversionPopup.
 */
#include "ui/shards/ShardPopup.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/CardEvents.h"
#include "cards/CardUtils.h"
#include "cards/ShardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/kit/EachSecond.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/shards/ShardConversionPopup.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label, Engine::Sprite;

ENGINE_COMPONENT(ShardPopup);

void ShardPopup::Init(const FuseEvolveCardIdent& card) {
    card_ = card;
    const auto* descriptor = CardLibrary().GetCardDescriptor(card);
    Part<Label>("Name").SetKey({descriptor->base.title});
    Part<Image>("Ribbon").SetSprite(Sprite::Find(CardUtils::GetRibbonSpriteName(card.rarity)));
    Part<Image>("Bar/Icon").SetSprite(Sprite::Find(ShardUtils::GetShardSpriteName(card.rarity)));
    Part<CardView>("Face").Clicked.Add(this, [](CardView& face) {
        const FuseEvolveCardIdent ident = face.GetCard().CardDescriptor().Ident();
        // Asked at the time of the tap, since the card may have been forged while the popup was
        // open. A card that isn't in the save has to be shown as given.
        const bool isOwn = SavedCards().ContainsCardIdent(ident);
        OpenCardDetailPopup(face.GetCard(), {.forceGivenCard = !isOwn});
    });
    // The offer is asked for when the button needs it, not when the popup opens, as it can change
    // in between.
    PayOnSecondTap(Part<Button>("Buy"), [this] { return ForSale(); });
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(MaterialAmountChangedEvent::Name, {this, &ShardPopup::Draw});
    UI::EachSecond(*this, [this] { DrawOffer(); });  // tells the time, and ends with the day or the assault
    Draw();
}

void ShardPopup::Draw() {
    DrawCard();
    DrawShardBar(Part("Bar"), card_.rarity);
    // Exactly the cost is enough to forge.
    Part("Forge").SetActive(ShardUtils::GetShardCount(card_.rarity) >= ShardShop::ForgeCost());
    DrawOffer();
}

// A card that the player doesn't have yet is a picture of shards.
void ShardPopup::DrawCard() {
    const auto* own = SavedCards().GetLumpByCardId(card_);
    const auto* descriptor = CardLibrary().GetCardDescriptor(card_);
    auto& face = Part<CardView>("Face");
    // An owned card is drawn from the save, any other from its plain descriptor.
    face.Init(own ? own->GetCard() : Card(*descriptor), CardView::ViewOption::Preview);
    face.SetShard(!own);
    Part<Label>("Forged").SetKey({"UI_SHARDS_CARDS_FORGED"}, {ShardShop::GetForgedCount(card_.rarity)});
}

void ShardPopup::DrawOffer() {
    const ShardShop::GemOffer offer = ShardShop::GetGemOffer(card_.rarity);
    // Expired shards take precedence: even if another assault is active, the title is about
    // forging and converting.
    const auto* assault = ShardUtils::HasExpiredShards() ? nullptr : Assaults().GetActiveAssault();
    Part<Label>("Title").SetKey({assault ? assault->titleKey : "UI_SHARDS_FORGE_CONVERT_TITLE"});
    Part("Convert").SetActive(ShardShop::CanConvert(card_.rarity));
    const bool hasInfo = DrawInfo(offer);
    Part("Info").SetActive(hasInfo);
    // A total of 0 means that nothing is for sale. The surrounding part stays visible if there is
    // still an info to read.
    Part("Sale").SetActive(offer.total > 0);
    Part("Offer").SetActive(hasInfo || offer.total > 0);
    // The parts below belong to the hidden sale, so they needn't be brought up to date.
    if (offer.total == 0) return;
    Part<ResourceItemView>("Goods").Init(
        {RewardItemType::MATERIAL, offer.shards, ShardUtils::GetShardMaterialId(card_.rarity)},
        {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    Part("Quota").SetActive(offer.isDaily);
    Part<Label>("Quota").SetKey({"UI_QUOTA_%d_%d"}, {offer.left, offer.total});
    const bool isSoldOut = offer.left == 0;
    Part<Button>("Buy").SetGrey(isSoldOut);
    Part("Buy/Content/Icon").SetActive(!isSoldOut);
    auto& price = Part<Label>("Buy/Content/Text");
    isSoldOut ? price.SetKey({"UI_MERCHANTLAYER_SOLD_OUT"}) : price.SetText(FormatUtils::FormatNumber(offer.gems));
}

// Writes the line of information and returns whether there is one; DrawOffer hides the label
// otherwise. The order of the cases matters: a required avatar level comes before the state of the
// offer, and converting is mentioned when nothing is for sale.
bool ShardPopup::DrawInfo(const ShardShop::GemOffer& offer) {
    AssaultManager& assaults = Assaults();
    const GameConfigs::LibAssault* assault = assaults.GetActiveAssault();
    // Without an active assault this is an empty time span.
    const Engine::TimeSpan untilTomorrow = assault ? assault->scheduler.GetTimeLeft(ServerTime()) : Engine::TimeSpan();
    auto& info = Part<Label>("Info");
    if (offer.requiredAvatarLevel > 0) {
        info.SetKey({"UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL"}, {offer.requiredAvatarLevel});
    } else if (offer.total > 0 && !offer.isDaily) {
        const Engine::TimeSpan left = assaults.GetTimeLeftFromClearance();
        // An offer that isn't daily shows its countdown in the last hour: 59 minutes are shown, a
        // full hour isn't. If it is sold out, the time no longer matters.
        if (offer.left == 0 || left >= Engine::TimeSpan::FromHours(1)) return false;
        info.SetKey({"UI_CLANLAYER_TIME_LEFT_%@"}, {FormatUtils::FormatTimeSpan(left)});
    } else if (offer.total > 0 && offer.left == 0) {
        // With 5 hours left of the assault and 8 until the refresh, there would be no new stock to
        // wait for.
        if (assaults.GetTimeLeftFromAssault() <= untilTomorrow) return false;  // the assault ends today
        info.SetKey({"UI_MERCHANTVIEW_STOCK_REFRESH_IN_%@"}, {FormatUtils::FormatTimeSpan(untilTomorrow)});
    } else if (offer.total > 0) {
        info.SetKey({"UI_SHARDS_GET_MORE"});
    } else if (ShardShop::CanConvert(card_.rarity)) {
        info.SetKey({"UI_SHARDS_CONVERT_EXPIRED_INFO_TEXT"});
    } else {
        return false;
    }
    return true;
}

// Returns what the button should charge for, or nothing if no purchase can be made.
std::optional<Purchase> ShardPopup::ForSale() {
    if (!IsOpen()) return {};
    const ShardShop::GemOffer offer = ShardShop::GetGemOffer(card_.rarity);
    // The offer may have changed since the last drawing, so the popup is brought in line with what
    // is decided here.
    DrawOffer();
    if (offer.left == 0) {
        // A daily offer has used up its quota, while another one is over for good.
        const char* text = offer.isDaily ? "APP_UI_UPGRADE_WITH_GEMS_QUOTA_USED_TEXT" : "SHOP_OFFER_OVER";
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_MERCHANTLAYER_SOLD_OUT"}, {text}});
        return {};
    }
    // The callback keeps a copy of the offer, so the player gets the shards that were priced here,
    // even if the offer changes before the payment succeeds.
    return Purchase{.price = {RewardItemType::GEMS, offer.gems, {}},
                    .logContext = "BuyShardsWithGems",
                    .onSucceeded = [offer] { ShardShop::GiveGemOffer(offer); }};
}

void ShardPopup::Forge() {
    if (!IsOpen()) return;
    Part("Guard").SetActive(true);  // a double tap forges one card
    ForgeCard(card_);
}

void ShardPopup::Convert() {
    if (!IsOpen()) return;
    // With expired shards this popup has nothing more to offer and gives way; otherwise it stays
    // open behind the conversion.
    if (ShardUtils::HasExpiredShards()) Close();
    OpenShardConversionPopup(card_);
}

void ShardPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f.Operation("Forge", &ShardPopup::Forge);
    f.Operation("Convert", &ShardPopup::Convert);
}

ShardPopup& OpenShardPopup(const FuseEvolveCardIdent& card) { return UI::OpenPopup<ShardPopup>(card); }

void ForgeCard(const FuseEvolveCardIdent& card) {
    // If the shop refuses, there is neither a sound nor a popup.
    if (!ShardShop::Forge(card)) return;
    Audio().PlaySfx(Card(*CardLibrary().GetCardDescriptor(card)).GetCardRaritySFXByIdent());
    OpenDuplicatedCardLootPopup();
}

void DrawShardBar(const Engine::SceneObject& bar, CardRarity rarity) {
    constexpr float SmallestAmount = 0.05f;  // so that it is seen
    const std::int32_t shards = ShardUtils::GetShardCount(rarity), cost = ShardShop::ForgeCost();
    const float amount = static_cast<float>(shards) / static_cast<float>(cost);
    // With a cost of 100, 2 shards fill 0.05 instead of 0.02, and 150 fill the bar to 1. Without
    // shards it is empty. The number beside it still tells the exact amount, also above the cost.
    bar.Part<Image>("Fill").SetFillAmount(shards > 0 ? std::clamp(amount, SmallestAmount, 1.0f) : 0);
    bar.Part<Label>("Number").SetKey({"UI_QUOTA_%d_%d"}, {shards, cost});
}

}  // namespace Qarn
