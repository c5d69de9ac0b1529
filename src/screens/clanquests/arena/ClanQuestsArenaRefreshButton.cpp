/*
 * Lets the player replace the arenas for free, for gems or after a video, and raises OnRefresh
 * when that has happened. It stores no state of its own: what is possible is asked from
 * ClanQuestsArenas and the ad manager at each drawing and again at each tap. UpdateRefreshButton
 * runs every second, because a free refresh comes with time alone. Buttons that can't be used are
 * grey but still answer a tap by telling why.
 */
#include "screens/clanquests/arena/ClanQuestsArenaRefreshButton.h"

#include <algorithm>

#include "clans/ClanQuestsArenas.h"
#include "clans/ClanQuestsManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ClanQuestsArenaRefreshButton);

static constexpr auto Video = VideoAdType::CLAN_QUEST_ARENA_REFRESH;

void ClanQuestsArenaRefreshButton::OnCreate() {
    // Refresh returns a purchase only if something has to be paid; when it returns nothing, the
    // tap is already dealt with.
    PayOnSecondTap(Part<Button>("Refresh"), [this] { return Refresh(); });
    Part<Button>("Video").Clicked.Add(this, &ClanQuestsArenaRefreshButton::WatchVideo);
    VideoAdManager::Instance().onAdSuccess.Add(this, [this](VideoAdType type) {
        // The ad manager reports videos of all types, so the others must be filtered out.
        if (type == Video) OnRefresh();
    });
    UI::EachSecond(*this, [this] { UpdateRefreshButton(); });
}

void ClanQuestsArenaRefreshButton::OnEnable() {
    // Refresh may have turned the button off shortly before the panel was closed.
    Part<Button>("Refresh").SetInteractable(true);
    UpdateRefreshButton();
}

ClanQuestsArenaRefreshButton::RefreshButtonState ClanQuestsArenaRefreshButton::State() {
    // The order matters: a free refresh hides the paid ways. One of gems and videos is enough for
    // the second state, and a VIP level is only named when neither is left.
    if (ClanQuestsArenas::IsRefreshFree()) return RefreshButtonState::FreeRefresh;
    if (ClanQuestsArenas::CanRefreshForGems() || VideoAdManager::Instance().GetRemainingAds(Video) > 0) {
        return RefreshButtonState::MonetizedRefresh;
    }
    return ClanQuestsArenas::VipLevelForRefresh() > 0 ? RefreshButtonState::VIPLocked : RefreshButtonState::Locked;
}

void ClanQuestsArenaRefreshButton::UpdateRefreshButton() const {
    if (!GameManager::Instance() || !GameManager::PlayerSave()) return;  // where all templates are shown
    const RefreshButtonState state = State();
    const bool isFree = state == RefreshButtonState::FreeRefresh,
               isForGems = !isFree && ClanQuestsArenas::CanRefreshForGems();
    Part<Button>("Refresh").SetGrey(!isFree && !isForGems);
    // 0 stands for no level to show, either because the button works or because no level would
    // help.
    const std::int32_t vip = isFree || isForGems ? 0 : ClanQuestsArenas::VipLevelForRefresh();
    Part("Vip").SetActive(vip > 0);
    Part<Label>("Vip/Number").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {vip});
    Part("Gems").SetActive(isForGems);
    Part<Label>("Gems/Number").SetText(FormatUtils::FormatNumber(ClanQuestsArenas::RefreshCost()));
    // Also shown when only gems are left to pay with. It is grey then, and WatchVideo says that
    // the videos are used up.
    Part("Video").SetActive(state == RefreshButtonState::MonetizedRefresh);
    Part<Button>("Video").SetGrey(!VideoAdManager::Instance().IsQualified(Video));
    Part("Timer").SetActive(!isFree);
    if (isFree) return;
    constexpr std::int64_t Second = 1'000'000'000;
    const ClanQuestsManager& quests = *GameManager::Instance()->ClanQuestsManager();
    const std::int64_t left = quests.ShiftRemainingTime(quests.CurrentShift() + 1, Second) / Second;
    Part<Label>("Timer").SetKey({"UI_CLANLAYER_QUESTS_ARENA_FREE_IN_%@"}, {FormatUtils::FormatSeconds(left, false)});
}

std::optional<Purchase> ClanQuestsArenaRefreshButton::Refresh() {
    // Asked again at the tap, because the drawn state can be up to a second old.
    if (ClanQuestsArenas::IsRefreshFree()) {
        ClanQuestsArenas::Refresh();
        OnRefresh();
        // The next ones cost gems: impatient fingers shouldn't buy them.
        auto& button = Part<Button>("Refresh");
        button.SetInteractable(false);
        Engine::Tween::Call(1, &button, [&button] { button.SetInteractable(true); });
        return std::nullopt;
    }
    if (!ClanQuestsArenas::CanRefreshForGems()) {
        TellWhyLocked();
        return std::nullopt;
    }
    return Purchase{.price = {RewardItemType::GEMS, ClanQuestsArenas::RefreshCost(), {}},
                    .logContext = "Clan arena refresh",
                    .onSucceeded = [this] {
                        // Runs once the gems are paid. The refresh is counted before OnRefresh,
                        // because listeners draw this button again and should find it counted.
                        ClanQuestsArenas::CountPaidRefresh();
                        ClanQuestsArenas::Refresh();
                        OnRefresh();
                    }};
}

void ClanQuestsArenaRefreshButton::TellWhyLocked() {
    const std::int32_t vip = ClanQuestsArenas::VipLevelForRefresh();
    UI::TextMessageConfig message{{"UI_CLANLAYER_QUESTS_ARENA_REFRESH_LOCK_TITLE"},
                                  {"UI_CLANLAYER_QUESTS_ARENA_REFRESH_LOCK_TEXT"}};
    // The general text is replaced only if a higher VIP level would unlock the refresh.
    if (vip > 0) message.messageConfig = {"UI_CLANLAYER_QUESTS_ARENA_REFRESH_LOCK_INFO_TEXT", {vip}};
    UI::OpenTextMessagePopup(message);
}

void ClanQuestsArenaRefreshButton::WatchVideo() {
    VideoAdManager& ads = VideoAdManager::Instance();
    if (ads.IsQualified(Video)) {
        ads.PlayAd(Video);
        return;
    }
    // A video can't be played for one of two reasons: some are left today but none is ready, or
    // the quota is used up.
    const char* text = ads.GetRemainingAds(Video) > 0 ? "UI_CLANLAYER_QUESTS_ARENA_AD_REFRESH_NOT_READY_TEXT"
                                                      : "UI_CLANLAYER_QUESTS_ARENA_AD_QUOTA_REACHED_TEXT";
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_CLANLAYER_QUESTS_ARENA_REFRESH_LOCK_TITLE"}, {text}});
}

}  // namespace Qarn
