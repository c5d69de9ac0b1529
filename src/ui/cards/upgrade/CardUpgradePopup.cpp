/*
 * Shows the next upgrade of one owned card and carries it out. The popup keeps only the card's
 * ident and looks the card up in the save for each draw and action, so it follows changes made
 * elsewhere. Draw fills all sections when the popup is enabled and after an upgrade, while
 * material and gold events redraw only the cost. Upgrade either changes the save, plays the
 * triumph and reports the new card, or hands over to TellWhatIsMissing.
 */
#include "ui/cards/upgrade/CardUpgradePopup.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "cards/CardEvents.h"
#include "cards/CardUtils.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "ui/PopupManager.h"
#include "ui/attributes/AttributeViewsHolder.h"
#include "ui/cards/CardFigure.h"
#include "ui/cards/CardView.h"
#include "ui/cards/upgrade/CardUpgradeGetGoldPopup.h"
#include "ui/cards/upgrade/CardUpgradeWithGemsPopup.h"
#include "ui/cards/upgrade/MaterialFinder.h"
#include "ui/cards/upgrade/UpgradeTriumph.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Brimwick::Extensions::DestroyChildrenImmediate;
using Engine::Image, Engine::Label, Engine::Sprite;

ENGINE_COMPONENT(CardUpgradePopup);

namespace {

RewardItem ItemOf(const MaterialAmount& material) { return {RewardItemType::MATERIAL, material.count, material.id}; }

// What the next upgrade makes of the card, or the same card if there is none.
Card NextOf(const Card& card) {
    if (card.IsMaxed()) return card;
    // While a fuse is possible, only the level goes up: rank 3, level 4 becomes rank 3, level 5.
    // Otherwise the rank goes up by one and the level starts again at the minimum. The duplicates
    // are carried over unchanged.
    const bool isNewRank = !card.IsFusePossible();
    return Card(card.CardDescriptor(), isNewRank ? card.Rank() + 1 : card.Rank(),
                isNewRank ? Card::MINIMUM_LEVEL : card.Level() + 1, card.Dups());
}

}  // namespace

void CardUpgradePopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    // Both events redraw the cost alone, since the amounts that the player owns change neither the
    // card nor what its next step brings.
    evtSlot_.SubscribeOn(MaterialAmountChangedEvent::Name, {this, &CardUpgradePopup::DrawCost});
    evtSlot_.SubscribeOn(GoldUpdatedEvent::Name, {this, &CardUpgradePopup::DrawCost});
    Part<UpgradeTriumph>("Triumph").Finished.Add(this, [this] { Part("Guard").SetActive(true); });
}

// Draws nothing itself. That is left to OnEnable, which finds the card through this ident.
void CardUpgradePopup::Init(const Card& card) { ident_ = card.CardDescriptor().Ident(); }

// Who comes back from looking for a material may have improved the card meanwhile.
void CardUpgradePopup::OnEnable() {
    CustomClosablePopup::OnEnable();
    Draw();
}

const Card* CardUpgradePopup::OwnCard() const {
    // Before Init there is no ident. Draw and DrawCost then return without touching the view.
    if (!ident_) return nullptr;
    // The result points into the save, so the card behind it changes with an upgrade. Look it up
    // anew for each action instead of keeping the pointer.
    const auto* lump = SavedCards().GetLumpByCardId(*ident_);
    return lump ? &lump->GetCard() : nullptr;
}

// --- What the player sees

void CardUpgradePopup::Draw() {
    const Card* card = OwnCard();
    if (!card) return;
    DrawStage(*card);
    DrawSteps(*card, NextOf(*card));
    DrawNextRankMaterials(*card);
    DrawCost();
}

void CardUpgradePopup::DrawStage(const Card& card) {
    constexpr const char* CARD_RATING_KEY = "UI_FUSEEVOLVECARDUPGRADELAYER_SMALL_TITLE";
    const FuseEvolveCardDescriptor& descriptor = card.CardDescriptor();
    Part<Label>("Bar/Title").SetKey({descriptor.base.title});
    Part<Image>("Ribbon").SetSprite(Sprite::Find(CardUtils::GetRibbonSpriteName(descriptor.rarity)));
    Part<Label>("Rating").SetKey({CARD_RATING_KEY}, {CardUtils::GetTranslatedRarity(descriptor.rarity), card.Rank(),
                                                     card.GetMaxRank(), card.Level(), card.GetMaxLevel()});
    const bool hasFigure = Part<CardFigure>("Stage/Figure").Show(card);
    Part("Stage/Beside").SetActive(hasFigure);
    Part("Stage/Alone").SetActive(!hasFigure);
    // Both layouts have a part named Face, so the path names the parent that has just been made
    // active.
    Part<CardView>(hasFigure ? "Beside/Face" : "Alone/Face").Init(card, CardView::ViewOption::Score);
}

void CardUpgradePopup::DrawSteps(const Card& card, const Card& next) {
    // For a maxed card, next is the same card, so this is false and the gain comes out as +0. The
    // arrow, the next step and the gain are hidden below for that case. Otherwise, scores of 1200
    // and 1350 read as +150.
    const bool isNewRank = next.Rank() > card.Rank();
    const char* key = isNewRank ? "UI_GENERIC_RANK" : "UI_GENERIC_LEVEL";
    Part<Label>("Steps/Now").SetKey({key}, {isNewRank ? card.Rank() : card.Level()});
    Part<Label>("Steps/Next").SetKey({key}, {isNewRank ? next.Rank() : next.Level()});
    Part<Label>("Steps/Gain/Number").SetText("+" + FormatUtils::FormatNumber(next.Score() - card.Score()));
    for (const char* part : {"Steps/Arrow", "Steps/Next", "Steps/Gain"}) Part(part).SetActive(!card.IsMaxed());
    Part("Steps/Max").SetActive(card.IsMaxed());
    Part<Label>("Info").SetKey({card.CardDescriptor().base.info});
    auto& sheet = Part<AttributeViewsHolder>("Sheet");
    card.IsMaxed() ? sheet.DrawCardAttributes(card, true) : sheet.DrawCardAttributes(card, next);
    Part<Label>("Upgrade/Content/Text")
        .SetKey({isNewRank ? "UI_FUSEEVOLVECARDUPGRADELAYER_EVOLVE" : "UI_FUSEEVOLVECARDUPGRADELAYER_LEVEL_UP"});
    Part<Image>("Upgrade/Content/Icon").SetSprite(Sprite::Find(isNewRank ? "ui/menu_rank_up" : "ui/menu_buff"));
}

// Before a new rank, the player sees which materials its levels will take.
void CardUpgradePopup::DrawNextRankMaterials(const Card& card) {
    Engine::SceneObject& list = Part("Later/Materials");
    // Cleared before the early return, so that a card which has just reached its new rank keeps no
    // items from the step before.
    DestroyChildrenImmediate(list);
    Part("Later").SetActive(card.IsEvolvePossible());
    if (!card.IsEvolvePossible()) return;
    Part<Label>("Later/Rank").SetKey({"UI_GENERIC_RANK"}, {card.Rank() + 1});
    // When the next step is a new rank, NextOf gives that rank at its minimum level, so these are
    // the materials of the first upgrade within it.
    for (const MaterialAmount& material : NextOf(card).GetUpgradeCost().materials) {
        AddItem(list, ItemOf(material),
                {.targetSize = Engine::Vec2(110), .interactionType = ResourceItemInteractionType::TOOL_TIP});
    }
}

void CardUpgradePopup::DrawCost() {
    const Card* card = OwnCard();
    if (!card) return;
    Part("Cost").SetActive(!card->IsMaxed());
    // The old rows stay in the list, but are hidden together with their parent.
    if (card->IsMaxed()) return;
    const PlayerSaveData& save = PlayerSave();
    const FuseEvolveUpgradeCost cost = card->GetUpgradeCost();
    Engine::SceneObject& list = Part("Cost/Materials");
    // This method runs again with each change of gold or materials, so the old rows have to go
    // first. The click handlers below sit on the new rows and don't pile up.
    DestroyChildrenImmediate(list);
    const bool isInShop = GameManager::Instance()->IsIn(GameStateId::Shop);  // who is there stays
    for (const MaterialAmount& material : cost.materials) {
        const RewardLook look = LookOf(ItemOf(material));
        const std::int32_t owned = save.GetMaterial(material.id);
        Engine::SceneObject& row = Instantiate(Engine::Template::Require("ui/MaterialCost"), &list);
        row.Part<Image>("Frame").SetSprite(Sprite::Find(look.frame));
        row.Part<Image>("Picture").SetSprite(Sprite::Find(look.picture));
        // Having exactly enough counts: 8 of 8 is green, while 7 of 8 is red and, outside the
        // shop, gets a Find button.
        row.Part<Image>("Badge").SetSprite(Sprite::Find(owned >= material.count ? "ui/badge_green" : "ui/badge_red"));
        row.Part<Label>("Badge/Number")
            .SetText(FormatUtils::FormatNumber(owned) + " / " + FormatUtils::FormatNumber(material.count));
        // The look is copied because it ends with this pass of the loop. The row can be a
        // reference, as the button that uses it is part of that row.
        row.Part<Engine::Button>("Material").Clicked.Add(this, [look, &row] {
            UI::TooltipManager::Instance()->OpenTooltipLayout(UI::TextMessageConfig{{look.titleKey}, {look.textKey}},
                                                              row.GetRectTransform());
        });
        const bool canBeFound = owned < material.count && !isInShop;
        row.Part("Find").SetActive(canBeFound);
        if (!canBeFound) continue;
        // Only the colour depends on the reach. The grey button gets the same click handler as the
        // blue one.
        const char* color = MaterialFinder::IsWithinReach(material.id) ? "ui/badge_blue" : "ui/badge_grey";
        row.Part<Image>("Find").SetSprite(Sprite::Find(color));
        row.Part<Engine::Button>("Find").Clicked.Add(this, [this, id = material.id] {
            // Listeners hear of the tap before the search starts, as the search may already lead
            // to another screen.
            FindMaterialClicked();
            MaterialFinder::Find(id);
        });
    }
    Part<Label>("Price/Number").SetText(FormatUtils::FormatNumber(cost.gold));
    Part<Label>("Price/Number")
        .SetColor(save.HasUpgradeGold(cost) ? Engine::Color{1, 1, 1, 1} : Engine::Color{1, 0.56f, 0.47f, 1});
    // Grey stands for missing materials only. If just gold is missing, the price changes its
    // colour, the button keeps its look, and a tap leads to the gold popup.
    Part<Engine::Button>("Upgrade").SetGrey(!save.HasUpgradeMaterials(cost));
    // The guide's hands find the button only while the player can pay the upgrade.
    Part<UIObjectIdHolder>("Upgrade").SetEnabled(save.HasUpgradeResource(cost));
    // The gem offer shows only if the shortfall has a price. At 0 gems there is nothing to sell.
    Part("WithGems").SetActive(ShortfallOf(*card).gems > 0);
}

// --- Upgrades

void CardUpgradePopup::Upgrade() {
    const Card* card = OwnCard();
    // A tap does nothing without a card, when the popup isn't open, while the triumph is active,
    // or when the save must not be changed. Without the triumph check, quick taps could pay for
    // several upgrades in a row.
    if (!card || !IsOpen() || Part("Triumph").IsActive() || !AccountManager::CanChangePlayerSave()) return;
    FuseEvolveCardSaveData& cards = SavedCards();
    // The ident can be read without a check from here on, because OwnCard returns a card only if
    // there is one.
    if (!cards.CanUpgradeLump(*ident_)) return TellWhatIsMissing(*card);
    // A copy, because the pointer leads into the save, where UpgradeLump changes the card. The
    // triumph needs the state before and after.
    const Card before = *card;
    {
        // The braces limit the hold to the upgrade and its event, so it has ended before the
        // triumph plays and the popup is redrawn.
        const GlobalNotifier::Hold hold;
        cards.UpgradeLump(*ident_);
        GlobalNotifier::Instance().TriggerAndReport(CardUpgradedEvent());
    }
    PlayerSave().SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
    Part<UpgradeTriumph>("Triumph").Play(before, *card);
    // Draws the step after the one just paid. CardUpgraded follows last, so its listeners meet a
    // popup that is up to date.
    Draw();
    CardUpgraded(*card);
}

void CardUpgradePopup::TellWhatIsMissing(const Card& card) {
    Audio().PlaySfx(SFX::BUZZ);
    const PlayerSaveData& save = PlayerSave();
    const FuseEvolveUpgradeCost cost = card.GetUpgradeCost();
    // Materials are dealt with first. If both materials and gold are missing, the player hears
    // only of the materials, and the gold popup comes once those are complete.
    if (save.HasUpgradeMaterials(cost)) {
        OpenCardUpgradeGetGoldPopup(card);
        return;
    }
    auto& message =
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_FUSEEVOLVECARDUPGRADELAYER_MISSING_COMPONENTS_TITLE"},
                                                       {"UI_FUSEEVOLVECARDUPGRADELAYER_MISSING_COMPONENTS_TEXT"}});
    // Finds the first material that falls short, and the message shows just that one with the
    // missing amount: 30 needed and 12 owned gives 18.
    const auto missing = std::ranges::find_if(
        cost.materials, [&](const MaterialAmount& material) { return save.GetMaterial(material.id) < material.count; });
    if (missing != cost.materials.end()) {
        message.ShowItem({RewardItemType::MATERIAL, missing->count - save.GetMaterial(missing->id), missing->id});
    }
}

void CardUpgradePopup::UpgradeWithGems() {
    // Looks the card up at the time of the tap, so the offer is for its current level. Without a
    // card, nothing opens.
    if (const Card* card = OwnCard()) OpenCardUpgradeWithGemsPopup(*card);
}

// --- The popup

void CardUpgradePopup::HandlePopupOpened() {
    CustomClosablePopup::HandlePopupOpened();
    const Card* card = OwnCard();
    // A maxed card is ruled out before its upgrade cost is asked for. The event goes out only if
    // gold and materials both suffice at the moment of opening.
    if (card && !card->IsMaxed() && PlayerSave().HasUpgradeResource(card->GetUpgradeCost())) {
        GlobalNotifier::Instance().TriggerAndReport(UpgradableCardUpgradePopupShownEvent());
    }
}

void CardUpgradePopup::HandlePopupClosed() {
    // Sent before the base class handles the closing, so listeners run ahead of that work.
    GlobalNotifier::Instance().TriggerAndReport(CardUpgradePopupClosedEvent());
    CustomClosablePopup::HandlePopupClosed();
}

void CardUpgradePopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f.Operation("Upgrade", &CardUpgradePopup::Upgrade);
    f.Operation("UpgradeWithGems", &CardUpgradePopup::UpgradeWithGems);
}

CardUpgradePopup& OpenCardUpgradePopup(const Card& card) { return UI::OpenPopup<CardUpgradePopup>(card); }

}  // namespace Qarn
