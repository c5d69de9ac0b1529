/*
 * Offers energy from potions, from a refill for gems and from a video. Init sets up the three
 * parts, and each of them ends in CloseWithEnergyPurchase, which sets the flag that the close
 * handler reads before it calls the caller back. The refills counted today in the save decide both
 * the price of the next one and whether it is locked. These are checked again at the tap, not just
 * when the popup is drawn.
 */
#include "ui/purchases/NotEnoughEnergyPopup.h"

#include <fmt/format.h>

#include <utility>

#include "audio/AudioManager.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "ui/PopupManager.h"
#include "ui/ads/EnergyVideoAd.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(NotEnoughEnergyPopup);

namespace {

std::int32_t RefillsToday() {
    return PlayerSave().GetQuotaSaveData().GetDailyCount(DailyQuotaType::ENERGY_FILL, Today());
}
// The VIP's refills are added to the basic ones: a VIP with 3 extra has 2 + 3 = 5 a day.
std::int32_t RefillLimit() { return NotEnoughEnergyPopup::ENERGY_REFILLS + VipManager::CurrentVip().dailyEnergyFills; }

// Returns the VIP level that allows one more refill today, or 0 if none does.
std::int32_t VipLevelForNextRefill() {
    // Asks for the extra refills that the next one needs. After 4 refills today the next is the
    // fifth, so the VIP level must bring 4 + 1 - 2 = 3.
    return VipManager::LevelWith(&GameConfigs::LibVIP::dailyEnergyFills,
                                 RefillsToday() + 1 - NotEnoughEnergyPopup::ENERGY_REFILLS);
}

void TellWhyLocked() {
    const char* title = "UI_NOTENOUGHENERGY_BUY_LOCK_TITLE";
    const std::int32_t vipLevel = VipLevelForNextRefill();
    UI::OpenTextMessagePopup(
        vipLevel > 0 ? UI::TextMessageConfig{{title}, {"UI_NOTENOUGHENERGY_BUY_VIP_LOCK_TEXT_%d", {vipLevel}}}
                     : UI::TextMessageConfig{{title}, {"UI_NOTENOUGHENERGY_BUY_LOCK_TEXT"}});
}

}  // namespace

// Counts the refill about to be bought: with none today it costs 50 * 1 = 50, then 100, then 150.
std::int32_t NotEnoughEnergyPopup::CurrentGemRefillCost() { return ENERGY_REFILL_COST * (RefillsToday() + 1); }

void NotEnoughEnergyPopup::Init(Callback onCloseWithEnergyPurchased) {
    SetCloseFinished([this, callback = std::move(onCloseWithEnergyPurchased)] {
        if (hasEnergyPurchased_) callback();
    });
    AddPotions();
    DrawRefill();
    auto& video = Part<EnergyVideoAd>("Video");
    video.OnVideoAdSuccess.Add(this, &NotEnoughEnergyPopup::CloseWithEnergyPurchase);
    video.Draw();
}

void NotEnoughEnergyPopup::AddPotions() {
    const auto& materials = Configuration().MaterialData().MaterialDescriptorData();
    for (const MaterialDescriptor* potion :
         materials.GetDescriptors(MaterialCategory::ITEM, MaterialBase::ITEM_ENERGY)) {
        const std::int32_t owned = PlayerSave().GetMaterial(potion->materialId);
        // Potions without an energy amount get no button. UsePotion depends on this, as it reads
        // the amount without a check.
        if (owned < 1 || !potion->energyAmount) continue;
        const Engine::SceneObject& object = Instantiate(Engine::Template::Require("ui/EnergyPotion"), &Part("Potions"));
        object.Part<ResourceItemView>("Item").Init({RewardItemType::MATERIAL, owned, potion->materialId},
                                                   {.isShowAmount = true});
        object.Part<Label>("Energy/Number").SetText(fmt::format("+{}", *potion->energyAmount));
        object.Require<Button>().Clicked.Add(this, [this, potion] { UsePotion(*potion); });
    }
    // Asks the scene and not the materials, since potions can be known but not owned, and then
    // nothing was added.
    const bool hasPotions = !Part("Potions").Children().empty();
    Part("Potions").SetActive(hasPotions);
    Part("NoPotions").SetActive(!hasPotions);
}

void NotEnoughEnergyPopup::UsePotion(const MaterialDescriptor& potion) {
    PlayerSaveData& save = PlayerSave();
    // The number owned was read when the popup was filled, so it is checked again before a potion
    // is taken.
    if (!AccountManager::CanChangePlayerSave() || !save.IsEnoughMaterial(potion.materialId, 1)) return;
    const GlobalNotifier::Hold hold;
    save.SubtractMaterial(potion.materialId, 1);
    save.AddCurrency(CurrencyType::Energy, *potion.energyAmount, "UseEnergyPotion");
    CloseWithEnergyPurchase();
}

void NotEnoughEnergyPopup::DrawRefill() {
    Part<Label>("RefillAmount/Number").SetText(fmt::format("+{}", ENERGY_REFILL_COUNT));
    // Added before the limit is looked at, so the locked button has the same handler. BuyRefill
    // chooses between the payment and the explanation.
    Part<Button>("Refill").Clicked.Add(this, &NotEnoughEnergyPopup::BuyRefill);
    auto& text = Part<Label>("Refill/Content/Text");
    if (RefillsToday() < RefillLimit()) return text.SetText(fmt::to_string(CurrentGemRefillCost()));
    Part<Button>("Refill").SetGrey(true);
    Part<Engine::Image>("Refill/Content/Icon").SetSprite(Engine::Sprite::Find("ui/lock"));
    const std::int32_t vipLevel = VipLevelForNextRefill();
    text.SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {vipLevel});
    // Level 0 means that no VIP level would help, so the text is hidden and the lock stands alone.
    text.Object().SetActive(vipLevel > 0);
}

void NotEnoughEnergyPopup::BuyRefill() {
    if (RefillsToday() >= RefillLimit()) return TellWhyLocked();
    const auto give = [this] {
        PlayerSaveData& save = PlayerSave();
        save.AddCurrency(CurrencyType::Energy, ENERGY_REFILL_COUNT, "BuyEnergyWithGems");
        save.GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::ENERGY_FILL, Today());
        CloseWithEnergyPurchase();
    };
    // The price is fixed before the function raises the day's count. The first refill therefore
    // costs 50, and the count it leaves makes the next one 100.
    Pay({.price = {RewardItemType::GEMS, CurrentGemRefillCost(), {}},
         .logContext = "BuyEnergyWithGems",
         .onSucceeded = give});
}

void NotEnoughEnergyPopup::CloseWithEnergyPurchase() {
    // The flag must be set before Close, because the close handler reads it to tell a gain of
    // energy from a plain closing.
    hasEnergyPurchased_ = true;
    Close();
}

NotEnoughEnergyPopup& OpenNotEnoughEnergyPopup(CustomClosablePopup::Callback onCloseWithEnergyPurchased) {
    return UI::OpenPopup<NotEnoughEnergyPopup>(std::move(onCloseWithEnergyPurchased));
}

}  // namespace Qarn
