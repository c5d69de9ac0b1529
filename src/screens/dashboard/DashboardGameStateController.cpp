#include "screens/dashboard/DashboardGameStateController.h"

#include <array>
#include <vector>

#include "combat/units/UnitType.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/base/Text.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardButton.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "screens/dashboard/DashboardWidget.h"
#include "screens/dashboard/OfferBox.h"
#include "screens/dashboard/VideoAdBox.h"
#include "screens/settings/ExternalLinks.h"
#include "screens/settings/SocialMediaLinksPopup.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/assets/AssetServer.h"
#include "shop/ShopEvents.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/cards/LargeFigure.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardGameStateController);

void DashboardGameStateController::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    AssetServer::WhenProvider()
        .Then(this, [](const AssetServer::Provider& assets) { return assets->LoadJson("services/News"); })
        .Then(this, [this](const Json& news) {
            news_.emplace().Load(news);
            UpdateFeatures();
        });
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, [this] { UpdateFeatures(); });
    hasCommunities_ = ExternalLinks::Require().HasCommunities();
    Part<Engine::Button>("Community").Clicked.Add(this, [] { OpenSocialMediaLinksPopup(); });
    for (const std::string_view bought : {SpecialOfferPurchaseSuccessEvent::Name, TimedOfferPurchaseSuccessEvent::Name,
                                          SpecialGiftClaimedEvent::Name}) {
        evtSlot_.SubscribeOn(bought, {this, [this](const auto&) {
                                          if (Object().IsActive()) Part<OfferBox>("Offer").ForceUpdate(true);
                                      }});
    }
    UI::EachSecond(*this, [this] {
        UpdateModeTimes();
        UpdateBoxes(true);
    });
    evtSlot_.SubscribeOn(StarterKitPurchaseSuccessEvent::Name, {this, [this](const auto&) { UpdateFeatures(); }});
}

void DashboardGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    ShowHeroes();
    ShowLandmark();
    UpdateFeatures();
    ShowModes();
    Part<OfferBox>("Offer").ForceUpdate(false);
    UpdateBoxes(false);
    SpecialOffersManager& offers = *GameManager::Instance()->SpecialOffersManager();
    offers.TryGenerateChurningOffer();
    offers.TryGenerateMaterialOffer();
}

void DashboardGameStateController::HandleEscKey() { UI::OpenAppExitPopup(); }

void DashboardGameStateController::OpenCampaigns() { GameManager::Instance()->ChangeGameState(GameStateId::Campaigns); }

void DashboardGameStateController::ShowHeroes() {
    const auto show = [this](const char* place, const UnitType& hero) {
        auto& figure = *Part(place).GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
        if (!ShowLargeFigure(figure, hero)) return false;
        figure.Play("idle", true);
        return true;
    };
    PlayerSaveData& save = *GameManager::PlayerSave();
    show("Avatar", save.GetAvatarSaveData().GetAvatarUnitType());
    std::vector<const UnitType*> heroes;
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetBattleDeckCards(BattleDeckIndex::Neutral)) {
        if (const UnitType* hero = card->GetUnitType()) heroes.push_back(hero);
    }
    auto hero = heroes.begin();
    for (const char* place : {"FirstHero", "SecondHero", "ThirdHero"}) {
        while (hero != heroes.end() && !show(place, **hero)) ++hero;
        Part(place).SetActive(hero != heroes.end());
        if (hero != heroes.end()) ++hero;
    }
}

void DashboardGameStateController::ShowLandmark() {
    const CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
    const auto& campaigns = GameManager::Instance()->LibraryManager()->CampaignsData();
    std::string landmark;
    for (const auto* campaign : campaigns.GetCampaignsWithDifficulty(CampaignDifficulty::NORMAL)) {
        for (const auto& milestone : campaign->milestones) {
            if (progress.IsMapNodePassed(campaign->campaignId, milestone.mapNode)) landmark = milestone.title;
        }
    }
    Part("Landmark").SetActive(!landmark.empty());
    if (landmark.empty()) return;
    Part<Engine::Image>("Landmark").SetSprite(Engine::Sprite::Find("landmarks/" + Engine::ToLower(landmark)));
}

void DashboardGameStateController::ShowModes() {
    day_ = NetworkTimeManager::Instance().CurrentTime().Date();
    knowsEvents_ = GameManager::Instance()->AssaultManager()->AreSchedulesKnown();
    for (DashboardButton* button : modeButtons_) DestroyNow(button->Object());
    modeButtons_.clear();
    for (DashboardMode& mode : ListDashboardModes()) {
        DashboardButton& button = Instantiate(modeButtonPrefab_, &Part("Modes"));
        button.Init(std::move(mode));
        modeButtons_.push_back(&button);
    }
}

void DashboardGameStateController::UpdateModeTimes() {
    bool hasChanged = day_ != NetworkTimeManager::Instance().CurrentTime().Date() ||
                      knowsEvents_ != GameManager::Instance()->AssaultManager()->AreSchedulesKnown();
    for (DashboardButton* button : modeButtons_) hasChanged |= button->DrawTime();
    if (!hasChanged) return;
    ShowModes();
    UpdateFeatures();
}

// The community has a place only while there is room.
void DashboardGameStateController::UpdateBoxes(bool animate) {
    auto& offer = Part<OfferBox>("Offer");
    auto& video = Part<VideoAdBox>("VideoAd");
    auto& community = Part<DashboardWidget>("Community");
    offer.Update(animate);
    video.Update(animate);
    const bool hasRoom = !offer.IsPresent() || !video.IsPresent();
    if (hasRoom && hasCommunities_) {
        community.Show(animate);
    } else {
        community.Hide(animate);
    }
}

void DashboardGameStateController::UpdateFeatures() {
    if (Object().IsActive())
        Part<DashboardFeatures>("Features").Rebuild(ListDashboardFeatures(news_ ? &*news_ : nullptr));
}

void DashboardGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("modeButtonPrefab", modeButtonPrefab_);
    f.Operation("OpenCampaigns", &DashboardGameStateController::OpenCampaigns);
}

}  // namespace Qarn
