#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "framework/SceneSingleton.h"
#include "framework/events/Slot.h"
#include "ui/PopupEvents.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn::UI {

// Creates popups and keeps the list of open ones. New popups are in front of older ones. The function that opens a
// popup stands beside the popup's class.
class PopupManager final : public Brimwick::SceneSingleton<PopupManager> {
public:
    ENGINE_NESTED_ENUM(PopupType, std::int32_t, SettingsPopup, LanguageSelectPopup, TextMessagePopup, YesNoPopup,
                       ItemViewDetailPopup, PossibleLootPopup, GainedLootPopup, LevelPreparationPopup,
                       NotEnoughEnergyPopup, MilestoneRewardsPopup, CardUpgradePopup, CardUpgradeWithGemsPopup,
                       CardDetailPopup, DuplicatedCardLootPopup, BlockingTextMessagePopup, SwordsAnimationRewardPopup,
                       HintPanelPopup, ScoutReportPopup, QuickBestiaryPopup, SpecialOfferPopup,
                       ShopGemsAnnuityAwardedContentInfoPopup, ShopGemsAnnuityRenewalPopup, AvatarLevelUpPopup,
                       NetworkErrorPopup, AutoplayUnavailablePopup, UpgradeClientPopup, ClanEmblemConfigPopup,
                       ClanEmblemIconPopup, ClanMemberManagementPopup, ClanQuestsBoardPopup, ClanQuestsInfoPopup,
                       ClanQuestsTaskDetailsPopup, ClanQuestsWaitingPeriodPopup, ClanQuestsSeasonEndPopup,
                       ClanQuestsShopOfferingConfirmationPopup, PromotionPopup, RateAppPopup, AttendanceRewardsPopup,
                       PhoneVerificationPopup, MissionsPopup, MissionsClaimAllPopup, ScavengeDetailPopup,
                       LoginOverwritePopup, ResendEmailVerificationPopup, ExpiredSessionPopup, GdprPopup,
                       SocialMediaLinksPopup, VIPLevelUpPopup, ChestPurchaseConfirmationPopup,
                       CardsMissingUpgradeMaterialPopup, TeaserPopup, InvasionTeaserPopup, LevelUpPerksPopup,
                       ServerMaintenancePopup, CardsAllowedPopup, UpcomingInvasionPopup, UpcomingAssaultPopup,
                       LocalNotificationSettingsPopup, PerformanceSettingsPopup, IdfaPreConsentPopup,
                       DeleteAccountPopup, InboxPopup, LongMessagePopup, CardUpgradeGetGoldPopup, GuaranteedLootPopup,
                       ShardPopup, ShardForgeOrConvertPopup, ShardConversionPopup)

    // Where the templates of popups are.
    static constexpr const char* POPUP_PREFABS_RESOURCES_PATH = "Prefabs/UI/PopupsSystem/Popups/";

    int OpenedPopupsCount() const;
    // Whether the player sees one. Others may wait on screens to which the player can return.
    bool IsPopupVisible() const;

    // The parent object of new popups. The current menu can replace the persistent one; it is used again when the menu
    // is destroyed.
    void SetPopupsHolder(Engine::SceneObject& popupsHolder) { popupsHolder_ = &popupsHolder; }
    void ResetPopupsHolder() { popupsHolder_ = nullptr; }
    Engine::SceneObject& GetPopupsHolder() const { return popupsHolder_ ? *popupsHolder_ : *persistentPopupsHolder_; }

    // Whether the popup has a template. Buttons that open it ask this.
    static bool Exists(PopupType popupType);

    // Creates a popup from the template with this name, without opening it, so that it can be set up first. T is the
    // class of the popup.
    template <class T = CustomClosablePopup>
    T& CreatePopup(std::string_view name) {
        return CreateObject(name).template Require<T>();
    }
    template <class T = CustomClosablePopup>
    T& CreatePopup(PopupType popupType) {
        return CreatePopup<T>(Engine::Enum::Name(popupType));
    }
    template <class T = CustomClosablePopup>
    T& OpenPopup(PopupType popupType) {
        T& popup = CreatePopup<T>(popupType);
        popup.Open();
        return popup;
    }

    // Closes all popups without animations, the topmost first.
    void CloseAllPopupsInstantly();
    // The same for those that the player sees. Others wait on their screens.
    void CloseVisiblePopupsInstantly();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::SceneObject& CreateObject(std::string_view name);

    void OnRegister() override;
    void OnUnregister() override { evtSlot_.Dispose(); }

    void HandlePopupOpenStarted(const PopupOpenStartedEvent& event) { openedPopups_.push_back(&event.Popup()); }
    void HandlePopupCloseStarted(const PopupCloseStartedEvent& event) { std::erase(openedPopups_, &event.Popup()); }
    void HandlePopupCloseFinished(const PopupCloseFinishedEvent& event) { Destroy(event.Popup().Object()); }

    Engine::Ref<Engine::SceneObject> persistentPopupsHolder_;
    Brimwick::Events::Slot evtSlot_;
    Engine::Ref<Engine::SceneObject> popupsHolder_;
    // The topmost last. References are null if the popup was destroyed with its screen.
    std::vector<Engine::Ref<CustomClosablePopup>> openedPopups_;
};

using PopupType = PopupManager::PopupType;

}  // namespace Qarn::UI
