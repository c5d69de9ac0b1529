/*
 * Runs the home screen and keeps it up to date while the player looks at it. OnCreate starts
 * loading the news and subscribes to changes, ShowMenu draws the whole screen, and from then on
 * events and a call each second redraw only as much as has changed. Refresh is the widest of these
 * updates, UpdateFeatures covers the banners, and UpdateBoxes the offer, video and community
 * boxes. Events that arrive while the screen is inactive are ignored, because ShowMenu draws
 * everything again.
 */
#include "screens/dashboard/DashboardGameStateController.h"

#include <utility>
#include <vector>

#include "cards/ShardUtils.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "combat/units/UnitType.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/base/Text.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "network/AccountEvents.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardButton.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "screens/dashboard/DashboardWidget.h"
#include "screens/dashboard/OfferBox.h"
#include "screens/dashboard/VideoAdBox.h"
#include "screens/settings/ExternalLinks.h"
#include "screens/settings/SocialMediaLinksPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/assets/AssetServer.h"
#include "shop/ShopEvents.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/ads/VideoAdManager.h"
#include "shop/offers/ScheduleManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/cards/LargeFigure.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardGameStateController);

void DashboardGameStateController::OnCreate() {
    // Has to come before ListenToChanges, which subscribes through this slot.
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    // The news arrive some time later. If the screen is inactive then, UpdateFeatures does
    // nothing, but news_ is kept for the next ShowMenu.
    AssetServer::WhenProvider()
        .Then(this, [](const AssetServer::Provider& assets) { return assets->LoadJson("services/News"); })
        .Then(this, [this](const Json& news) {
            news_.emplace().Load(news);
            UpdateFeatures();
        });
    hasCommunities_ = ExternalLinks::Require().HasCommunities();
    Part<Engine::Button>("Community").Clicked.Add(this, [] { OpenSocialMediaLinksPopup(); });
    UI::EachSecond(*this, [this] { UpdateTimes(); });
    if (GameManager::Instance()) ListenToChanges();  // tests show the template alone
}

void DashboardGameStateController::ListenToChanges() {
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, &DashboardGameStateController::Refresh);
    // These two only make a banner disappear, so the modes and boxes can stay as they are.
    for (const std::string_view change : {StarterKitPurchaseSuccessEvent::Name, LoginIncentiveReceivedEvent::Name}) {
        evtSlot_.SubscribeOn(change, {this, [this](const auto&) { UpdateFeatures(); }});
    }
    // A change of schedule can open or close modes, banners and offers alike, so this needs the
    // full Refresh.
    for (const std::string_view change : {EventSchedulesChangedEvent::Name, ShopOffersBadgeCountChangedEvent::Name}) {
        evtSlot_.SubscribeOn(change, {this, [this](const auto&) { Refresh(); }});
    }
    GameManager::Instance()->ClanQuestsManager()->ActiveHeaderChanged.Add(this, [this] { Refresh(); });
    GameManager::Instance()->ClanManager()->ClanUpdated.Add(this, [this] { Refresh(); });  // its emblem comes later
    for (const std::string_view bought : {SpecialOfferPurchaseSuccessEvent::Name, TimedOfferPurchaseSuccessEvent::Name,
                                          SpecialGiftClaimedEvent::Name}) {
        evtSlot_.SubscribeOn(bought, {this, [this](const auto&) {
                                          if (Object().IsActive()) Part<OfferBox>("Offer").ForceUpdate(true);
                                      }});
    }
    // Copied into each listener below. UpdateBoxes doesn't check whether the screen is active, so
    // that is done here.
    const auto updateBoxes = [this] {
        if (Object().IsActive()) UpdateBoxes(true);
    };
    VideoAdManager& ads = VideoAdManager::Instance();
    ads.AdLoaded.Add(this, updateBoxes);
    ads.onAdSuccess.Add(this, [updateBoxes](VideoAdType) { updateBoxes(); });
    ads.PresentingChanged.Add(this, [updateBoxes](bool) { updateBoxes(); });
    evtSlot_.SubscribeOn(SpecialOffersSaveDataChangedEvent::Name,
                         {this, [updateBoxes](const auto&) { updateBoxes(); }});
    // A box that has gone makes room for another one, but not while the boxes are being updated.
    for (const char* box : {"Offer", "VideoAd"}) {
        // The delay of 0 takes the update out of the callback, which can come from within
        // UpdateBoxes while it is hiding that very box.
        Part<DashboardWidget>(box).HideCompleteCallBack.Add(
            this, [this, updateBoxes] { Engine::Tween::Call(0, this, updateBoxes); });
    }
}

void DashboardGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    ShowHeroes();
    ShowLandmark();
    UpdateFeatures();
    ShowModes();
    // Drawn without animation, since the screen is only just appearing.
    Part<OfferBox>("Offer").ForceUpdate(false);
    UpdateBoxes(false);
    SpecialOffersManager& offers = *GameManager::Instance()->SpecialOffersManager();
    // These come after the boxes have been drawn. If the save data of the offers changes and the
    // event for it is sent, the listener from ListenToChanges updates the boxes again.
    offers.TryGenerateChurningOffer();
    offers.TryGenerateMaterialOffer();
    OfferwallManager::Instance().GetCredits();
}

void DashboardGameStateController::HideMenu() {
    Part<VideoAdBox>("VideoAd").StopAnimation();
    MenuGameStateController::HideMenu();
}

void DashboardGameStateController::HandleEscKey() { UI::OpenAppExitPopup(); }

void DashboardGameStateController::OpenCampaigns() { GameManager::Instance()->ChangeGameState(GameStateId::Campaigns); }

void DashboardGameStateController::ShowHeroes() {
    // Returns false if there is no figure to show for the hero, so that the caller can try the
    // next one in the same place.
    const auto show = [this](const char* place, const UnitType& hero) {
        auto& figure = *Part(place).GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
        if (!ShowLargeFigure(figure, hero)) return false;
        figure.Play("idle", true);
        return true;
    };
    PlayerSaveData& save = PlayerSave();
    show("Avatar", save.GetAvatarSaveData().GetAvatarUnitType());
    std::vector<const UnitType*> heroes;
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetBattleDeckCards(BattleDeckIndex::Neutral)) {
        // Cards that have no unit type can't sit at the fire and are passed over.
        if (const UnitType* hero = card->GetUnitType()) heroes.push_back(hero);
    }
    // One iterator serves the three places, so no entry of the deck is used twice. If the deck has
    // A, B and C and B has no figure, A takes the first place, B is skipped, C takes the second,
    // and the third is hidden.
    auto hero = heroes.begin();
    for (const char* place : {"FirstHero", "SecondHero", "ThirdHero"}) {
        while (hero != heroes.end() && !show(place, **hero)) ++hero;
        Part(place).SetActive(hero != heroes.end());
        // Moves past the hero who has just sat down; the loop above stops on that hero, not
        // behind.
        if (hero != heroes.end()) ++hero;
    }
}

void DashboardGameStateController::ShowLandmark() {
    const auto& campaigns = Configuration().CampaignsData();
    // Each passed milestone overwrites the one before, so the result is the last in the order of
    // the lists, not the latest in time. It stays empty until a first boss has been beaten.
    std::string landmark;
    for (const auto* campaign : campaigns.GetCampaignsWithDifficulty(CampaignDifficulty::NORMAL)) {
        // Null for a campaign without progress; its milestones then count as not passed.
        const auto* played = PlayerSave().GetCampaignModeProgress().GetCampaignProgress(campaign->campaignId);
        for (const auto& milestone : campaign->milestones) {
            // The map only marks the boss as passed when the player comes back to it.
            const auto* boss = played ? played->worldProgress.GetMapNodeProgress(milestone.mapNode) : nullptr;
            if (boss && boss->StarsEarned() > 0) landmark = milestone.title;
        }
    }
    Part("Landmark").SetActive(!landmark.empty());
    if (landmark.empty()) return;
    auto& picture = Part<Engine::Image>("Landmark/Picture");
    // The title of the milestone in lower case is also the name of its picture.
    picture.SetSprite(Engine::Sprite::Find("landmarks/" + Engine::ToLower(landmark)));
    // At night it is as dark as the sails of the mill beside it.
    picture.SetColor(Part<Engine::Image>(Part("Night").IsActive() ? "Night/Sails" : "Day/Sails").GetColor());
}

void DashboardGameStateController::ShowModes() {
    // UpdateTimes compares this with the current date to notice a new day.
    day_ = Today();
    // The first assault needs no sign that there is a new one.
    if (!PlayerSave().GetAssaultsProgress().latestSeenAssault) ShardUtils::MarkShardShopSeen();
    // The vector holds plain pointers to the buttons, so it has to be emptied together with them,
    // before UpdateTimes runs again.
    for (DashboardButton* button : modeButtons_) DestroyNow(button->Object());
    modeButtons_.clear();
    // GetAssaultMode reads whether the shard shop has been seen, so the list may only be made
    // after the mark above has been set.
    for (DashboardMode& mode : ListDashboardModes()) {
        DashboardButton& button = Instantiate(modeButtonPrefab_, &Part("Modes"));
        button.Init(std::move(mode));
        modeButtons_.push_back(&button);
    }
}

void DashboardGameStateController::Refresh() {
    if (!Object().IsActive()) return;
    ShowModes();
    UpdateFeatures();
    UpdateBoxes(true);
}

void DashboardGameStateController::UpdateTimes() {
    const Engine::DateTime now = Now();
    bool hasChanged = day_ != now.Date();
    // The operator |= doesn't stop at the first true, so each button draws its time even if an
    // earlier one has already reported a change.
    for (DashboardButton* button : modeButtons_) hasChanged |= button->DrawTime();
    // Refresh destroys the buttons, so it has to wait until the loop over them has ended.
    if (hasChanged) return Refresh();
    auto& offer = Part<OfferBox>("Offer");
    auto& video = Part<VideoAdBox>("VideoAd");
    // The time may not be set, and then it must not count as reached.
    const bool hasOtherOffers = nextOfferChange_.IsSet() && now >= nextOfferChange_;
    // If one of these is due, the boxes are worked out anew instead of only drawing their times.
    if (hasOtherOffers || offer.IsOver() || video.IsWaitOver()) return UpdateBoxes(true);
    offer.DrawTimeLeft();
    video.DrawTimer();
}

// An offer and a video come first. The community has the place of the one that isn't there.
void DashboardGameStateController::UpdateBoxes(bool animate) {
    auto& offer = Part<OfferBox>("Offer");
    auto& video = Part<VideoAdBox>("VideoAd");
    auto& community = Part<DashboardWidget>("Community");
    // Both boxes have to decide first whether they are present, because the community's place
    // depends on the answer. With an offer and a video the community hides; if one or both are
    // missing it shows, provided that there are communities.
    offer.Update(animate);
    video.Update(animate);
    if (hasCommunities_ && !(offer.IsPresent() && video.IsPresent())) {
        community.Show(animate);
    } else {
        community.Hide(animate);
    }
    // Has to be renewed with each update. Otherwise UpdateTimes would find the old time reached
    // and update the boxes again each second.
    nextOfferChange_ = GameManager::Instance()->ScheduleManager()->NextChange();
}

void DashboardGameStateController::UpdateFeatures() {
    if (Object().IsActive())
        Part<DashboardFeatures>("Features").Rebuild(ListDashboardFeatures(news_ ? &*news_ : nullptr));
}

void DashboardGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    // Besides the prefab, the template gets OpenCampaigns under its name, so that it can refer to
    // the method.
    f("modeButtonPrefab", modeButtonPrefab_);
    f.Operation("OpenCampaigns", &DashboardGameStateController::OpenCampaigns);
}

}  // namespace Qarn
