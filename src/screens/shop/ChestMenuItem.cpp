/*
 * Draws one kind of chest in the shop and turns taps into events for its owner. Init must come
 * first, as it stores the chest that the other methods read; it fills the fixed parts and ends
 * with Draw, which can be called again when the player's chests, gems' worth or waiting time
 * change. SetExpanded animates the width and builds the panel of quantities when it first unfolds.
 * Draw and HandleButton test ownership before price, so the button's look and its effect agree.
 */
#include "screens/shop/ChestMenuItem.h"

#include <fmt/format.h>

#include <string>

#include "audio/AudioManager.h"
#include "cards/chests/ChestsUtils.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "map/InvasionManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/kit/RedBadge.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ChestLook.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/rewards/RewardLook.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Image, Engine::Label, Engine::LayoutElement, Engine::Sprite;

ENGINE_COMPONENT(ChestMenuItem);

// Shows what the card can become, also to a player who has it.
static void ShowBestCard(const ResourceItemView& item) {
    // Items without a card view ignore the tap.
    if (!item.GetCardView()) return;
    Audio().PlaySfx(SFX::BUTTON2);
    OpenCardDetailPopup(item.GetCardView()->GetCard(), {.forceMaxCard = true});
}

void ChestMenuItem::Init(const GameConfigs::LibChest& chest) {
    // Just the address is kept, so the chest's configuration must outlive this component.
    chest_ = &chest;
    Object().SetName(std::string(Engine::Enum::Name(chest.id)));
    const ChestLook& look = LookOfChest(chest.id);
    Part<Image>("Face").SetSprite(Sprite::Find(fmt::format("ui/menu_box_{}", look.box)));
    Part<Image>("Glow").SetColor(look.halo);
    Part<Label>("Title").SetKey({chest.titleKey});
    ShowChest(Part<Engine::FigureGraphic>("Chest"), chest.id);
    auto& contents = Part<Label>("Contents");
    contents.Object().SetActive(!chest.featured.empty());
    // A chest with 0 picks uses the text for a single reward; with 2 picks, the other text is
    // filled with 2.
    contents.SetKey({chest.picks > 0 ? "UI_CHEST_HOLDS_PICKS" : "UI_CHEST_HOLDS_ONE"}, {chest.picks});
    for (const RewardItem& reward : chest.featured) {
        if (reward.type == RewardItemType::CARD) {
            AddItem(Part("Featured"), reward,
                    {.targetSize = Engine::Vec2(84, 112), .customInteraction = &ShowBestCard});
        } else {
            AddItem(Part("Featured"), reward,
                    {.targetSize = Engine::Vec2(112), .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
        }
    }
    Part<Engine::TapGesture>("Cover").Tapped.Add(this, [this](Engine::Gesture&) { ItemClicked(*this); });
    Part<Engine::Button>("Buy").Clicked.Add(this, &ChestMenuItem::HandleButton);
    Draw();
}

void ChestMenuItem::Draw() {
    ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    const std::int32_t count = chests.GetChestCount(chest_->id);
    Part<UI::RedBadge>("Badge").Draw(count);
    DrawTimeLeft();

    const Engine::SceneObject& button = Part("Buy");
    auto& text = Part<Label>("Buy/Content/Text");
    // A null icon hides the icon's part. The pointer is used during the call and not kept, so a
    // short-lived string will do.
    const auto show = [&](const char* color, const char* icon) {
        button.Require<Image>().SetSprite(Sprite::Find(fmt::format("ui/menu_button_{}", color)));
        Part("Buy/Content/Icon").SetActive(icon != nullptr);
        if (icon) Part<Image>("Buy/Content/Icon").SetSprite(Sprite::Find(icon));
    };
    // The first case that holds wins. A chest that costs 80 gems, and of which the player has 2,
    // offers to open and shows no price.
    if (count > 0) {
        show("green", nullptr);
        text.SetKey({"UI_CHEST_OPEN"});
    } else if (chest_->gemCost > 0) {
        show("green", "ui/resource_ingame_crystals");
        // A price comes before any cooldown or generator, so a chest that is sold never shows
        // those here.
        text.SetText(FormatUtils::FormatNumber(chest_->gemCost));
    } else if (chests.GetChestResetTime(chest_->id) && chests.IsCooldowning(chest_->id)) {
        // Needs both a reset time and a running cooldown. Once the cooldown ends, the cases below
        // decide.
        show("grey", "ui/clock");
        text.SetMarkup(FormatUtils::FormatTimeSpan(chests.GetCooldownLeft(chest_->id)).text);
    } else if (chest_->generator && chest_->generator->type == ChestGeneratorType::STARS) {
        show("grey", "ui/star");
        text.SetText(chest_->generator->ProgressTextString());
    } else if (chest_->generator && chest_->generator->type == ChestGeneratorType::MATERIAL) {
        show("grey", LookOf({RewardItemType::MATERIAL, 1, chest_->generator->materialId}).picture.c_str());
        // Progress is what the player has against what the generator needs, such as 3 / 10.
        text.SetText(FormatUtils::FormatNumber(PlayerSave().GetMaterial(chest_->generator->materialId)) + " / " +
                     FormatUtils::FormatNumber(chest_->generator->count));
    } else {
        show("grey", "ui/lock");
        text.SetText("");
    }
}

// The chest of an invasion can be bought as long as that lasts.
void ChestMenuItem::DrawTimeLeft() {
    const bool isOfInvasion = ChestsUtils::IsCurrentInvasionChest(chest_->availabilityType);
    Part("TimeLeft").SetActive(isOfInvasion);
    // Returns early, so that the invasion's time is asked for just when the chest belongs to the
    // current one.
    if (!isOfInvasion) return;
    const Engine::TimeSpan left = GameManager::Instance()->InvasionManager()->GetTimeLeftFromInvasion();
    Part<Label>("TimeLeft/Text").SetKey({"UI_RAID_TIME_LEFT"}, {FormatUtils::FormatTimeSpan(left)});
}

void ChestMenuItem::SetExpanded(bool isExpanded) {
    constexpr float DefaultWidth = 398, ExpandedWidth = 830, EXPAND_ANIMATION_DURATION = 0.25f;
    // Asking for the present state changes nothing and leaves a running animation alone.
    if (isExpanded == isExpanded_) return;
    isExpanded_ = isExpanded;
    // Filled once and then kept: later calls to Draw don't rebuild the rows or the message.
    if (Part("Goods").Children().empty()) FillStock();
    // Stays active during folding too, and is hidden at the end, so that it doesn't vanish before
    // the width has shrunk.
    Part("Stock").SetActive(true);
    // Ends a tween that still runs, so that two don't pull the width in different directions when
    // the player taps quickly.
    animationTween_.Kill();
    animationTween_ = Engine::Tween::AxisTo<0>(Object().Require<LayoutElement>(), &LayoutElement::Preferred,
                                               &LayoutElement::SetPreferred, isExpanded ? ExpandedWidth : DefaultWidth,
                                               EXPAND_ANIMATION_DURATION)
                          .SetEase(Engine::Ease::OutSine)
                          .OnComplete({this, [this] { Part("Stock").SetActive(isExpanded_); }});
}

// How the player gets a chest that isn't sold.
static std::string DescribeSource(const GameConfigs::LibChest& chest) {
    // Stars and material are the two generators with a text of their own; any other chest without
    // a price gets the last one.
    if (chest.generator && chest.generator->type == ChestGeneratorType::STARS) return "UI_CHEST_NEEDS_STARS";
    if (chest.generator && chest.generator->type == ChestGeneratorType::MATERIAL) {
        return LookOf({RewardItemType::MATERIAL, 1, chest.generator->materialId}).textKey;
    }
    return "UI_CHESTSLAYER_SMUGGLERSS_NEVER_IN_STOCK";
}

void ChestMenuItem::FillStock() {
    Engine::SceneObject& goods = Part("Goods");
    // There are no rows to buy if the chest has no price or isn't available now. The first says
    // how to get it, the second that it is out of stock.
    if (chest_->gemCost < 1 || !ChestsUtils::IsAvailable(chest_->availabilityType)) {
        const auto write = [&](const char* style, const std::string& key) {
            Instantiate(Engine::Template::Require(style), &goods).Require<Label>().SetKey({key});
        };
        const auto& generator = chest_->generator;
        // Only a chest made from a material gets a heading, with the material's title; its body
        // text comes from DescribeSource.
        if (chest_->gemCost < 1 && generator && generator->type == ChestGeneratorType::MATERIAL) {
            write("ui/ink/Header", LookOf({RewardItemType::MATERIAL, 1, generator->materialId}).titleKey);
        }
        write("ui/ink/Body", chest_->gemCost < 1 ? DescribeSource(*chest_) : "UI_CHESTSLAYER_SMUGGLERSS_OUT_OF_STOCK");
        return;
    }
    for (const std::int32_t quantity : quantities_) {
        const Engine::SceneObject& row = Instantiate(Engine::Template::Require("screens/Shop/Stock"), &goods);
        row.Part<Label>("Quantity").SetText(fmt::format("x{}", quantity));
        // The price is for the whole quantity: 10 chests at 80 gems each show x10 and 800. There
        // is no discount.
        row.Part<Label>("Price/Content/Text").SetText(FormatUtils::FormatNumber(quantity * chest_->gemCost));
        // The purchase is made by the function when it is called, from a copy of this row's
        // quantity.
        PayOnSecondTap(row.Part<Engine::Button>("Price"),
                       [this, quantity] { return ChestPurchase(*chest_, quantity); });
    }
}

void ChestMenuItem::HandleButton() {
    // Asks the save again at the tap instead of relying on what Draw showed last.
    if (PlayerSave().GetChestsSaveData().AnyChest(chest_->id)) {
        ItemUnlockButtonClicked(*this);
    } else if (chest_->gemCost > 0) {
        ItemBuyFromCoverButtonClicked(*this);
    } else {
        Audio().PlaySfx(SFX::BUZZ);
        ItemClicked(*this);  // says what is missing
    }
}

// The quantities come from the template, so rows are added or changed there and not in code.
void ChestMenuItem::Fields(Engine::FieldReader& f) { f("quantities", quantities_); }

}  // namespace Qarn
