/*
 * Runs a deck slot with two locks, one for the avatar's level and one for a video ad. InitLock
 * works out both from the level and the save, draws them, and keeps the ad lock in a flag that
 * IsInsertable checks. A successful ad comes back through the ad manager's event, which clears the
 * flag, fades the lock and then runs InitLock again. InsertCard writes the inserted card to the
 * save.
 */
#include "ui/cards/deck/VideoAdCardSlot.h"

#include "cards/avatar/AvatarUtils.h"
#include "engine/draw/gpu/Material.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::CanvasGroup;

ENGINE_COMPONENT(VideoAdCardSlot);

void VideoAdCardSlot::OnCreate() {
    LockableCardSlot::OnCreate();
    VideoAdManager::Instance().onAdSuccess.Add(this, &VideoAdCardSlot::HandleAdSuccess);
}

void VideoAdCardSlot::InsertCard(const Card& card) {
    const FuseEvolveCardIdent ident = card.CardDescriptor().Ident();
    LockableCardSlot::InsertCard(card);
    SavedCards().SetVideoAdSlotCard(FuseEvolveCardIdentSaveLump(ident));
}

void VideoAdCardSlot::InitLock() {
    constexpr std::int32_t UnlockLevel = AvatarUtils::VIDEO_ADS_BATTLE_DECK_AVATAR_LEVEL_UNLOCK;
    const std::int32_t level = AvatarLevel();
    SetLockState(level < UnlockLevel);
    SlotLockText().SetKey({"UI_BATTLEDECKLAYER_SLOT_LOCKED"}, {UnlockLevel, level});
    // The two locks exclude each other. With an unlock level of 5, level 4 shows only the level
    // lock, and level 5 shows the ad lock unless the save has the slot open.
    isVideoAdLocked_ = level >= UnlockLevel && !SavedCards().VideoAdSlot();
    videoAdLock_->SetActive(isVideoAdLocked_);
    // The fade after an ad works on this object, so alpha and scale are reset for the next time it
    // is shown.
    videoAdLock_->Require<CanvasGroup>().SetAlpha(1);
    videoAdLock_->SetLocalScale(Engine::Vec3(1));
    const bool canWatch = VideoAdManager::Instance().IsQualified(VideoAdType::BATTLE_DECK);
    // Both cases set the material, so a redraw also takes away a grey from an earlier call.
    for (auto* image : videoAdLock_->GetAllInChildren<Engine::Image>()) {
        image->SetMaterial(canWatch ? nullptr : Engine::Assets::Find<Engine::Material>("grey"));
    }
}

void VideoAdCardSlot::WatchAds() {
    VideoAdManager& ads = VideoAdManager::Instance();
    if (ads.IsQualified(VideoAdType::BATTLE_DECK)) {
        ads.PlayAd(VideoAdType::BATTLE_DECK);
        return;
    }
    const char* text = ads.IsAdsReady(VideoAdType::BATTLE_DECK) ? "APP_UI_BATTLE_DECK_ADS_TEXT"
                                                                : "UI_CLANLAYER_QUESTS_ARENA_AD_REFRESH_NOT_READY_TEXT";
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_BATTLE_DECK_ADS_TITLE"}, {text}});
}

// The ad has already opened the slot in the save.
void VideoAdCardSlot::HandleAdSuccess(VideoAdType type) {
    if (type != VideoAdType::BATTLE_DECK) return;
    // Cleared before the fade, so a card can go in while the lock is still fading. InitLock then
    // sets the flag anew from the save.
    isVideoAdLocked_ = false;
    TweenHelper::ScaleFadeOut(videoAdLock_->Require<CanvasGroup>()).OnComplete({this, &VideoAdCardSlot::InitLock});
}

void VideoAdCardSlot::Fields(Engine::FieldReader& f) {
    LockableCardSlot::Fields(f);
    f("videoAdLock", videoAdLock_);
}

}  // namespace Qarn
