/*
 * Runs the screen on which the player pages through islands and picks a campaign. ShowMenu creates
 * the pages once and sets the dial, whose DifficultyChanged event stores the difficulty and
 * redraws the flags, the Play button and the badges. A page change updates the arrows, Play and
 * the badges. Both a tap on a flag and Play end in Open, but a locked flag leads to an explanation
 * instead. The index of a page, of its entry in `islands_` and of its island in the configuration
 * is the same number throughout.
 */
#include "screens/campaigns/CampaignsGameStateController.h"

#include <algorithm>

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PageView.h"
#include "localization/LocalizationManager.h"
#include "map/MapEvents.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/campaigns/CampaignButton.h"
#include "screens/campaigns/CampaignDifficultySwitch.h"
#include "screens/campaigns/CampaignIsland.h"
#include "screens/worldmap/CampaignUtils.h"
#include "screens/worldmap/StarProgressView.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using Engine::Color;
using GameConfigs::LibCampaign, GameConfigs::LibCampaignIsland;

ENGINE_COMPONENT(CampaignsGameStateController);

static const GameConfigs::LibCampaignsData& Campaigns() { return Configuration().CampaignsData(); }

static CampaignModeProgress& Progress() { return PlayerSave().GetCampaignModeProgress(); }

// Returns the campaign on this island that the player can enter at the chosen difficulty. Null if it is locked.
static const LibCampaign* FindOpenCampaign(int island) {
    // If several campaigns on the island are open at this difficulty, the first in the order of
    // the configuration is taken.
    for (const LibCampaign* campaign : Campaigns().GetCampaignsWithDifficulty(Progress().currentDifficulty)) {
        if (campaign->island == island && !Progress().IsCampaignLocked(*campaign)) return campaign;
    }
    return nullptr;
}

static void Open(const LibCampaign& campaign) {
    GlobalNotifier::Instance().TriggerAndReport(CampaignSelectedEvent(campaign.campaignId));
    CampaignUtils::OpenCampaign(campaign);
}

void CampaignsGameStateController::OnCreate() {
    // Also runs when DrawDifficultySwitch sets the dial from code, so each such call redraws the
    // campaigns as well.
    Part<CampaignDifficultySwitch>("Difficulty").DifficultyChanged.Add(this, [this](CampaignDifficulty difficulty) {
        Progress().currentDifficulty = difficulty;
        DrawCampaigns();
    });
    pages_->PageChanged.Add(this, &CampaignsGameStateController::HandlePageChanged);
    Part<Engine::Button>("Play").Clicked.Add(this, [this] {
        // Looks the campaign up at the tap, because page and difficulty may have changed since the
        // button was drawn.
        if (const LibCampaign* campaign = FindOpenCampaign(pages_->Page())) Open(*campaign);
    });
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &CampaignsGameStateController::HandleCampaignSelected);
    // A new level can open another difficulty. While the screen is hidden nothing is drawn, as
    // ShowMenu sets the dial anyway.
    evtSlot_.SubscribeOn(AvatarLevelUpEvent::Name, {this, [this](const auto&) {
                                                        if (Object().IsActive()) DrawDifficultySwitch();
                                                    }});
}

void CampaignsGameStateController::CreateIslands() {
    // The order matters: the `island` number of a campaign is used as an index into these pages.
    for (const LibCampaignIsland& island : Campaigns().CampaignIslands()) {
        CampaignIsland& page = Instantiate(islandPrefab_, &pages_->Content().Object());
        page.Init(island);
        islands_.emplace_back(&page);
    }
}

void CampaignsGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    // The pages are kept for later visits. They have to exist before the dial is set, because that
    // already draws the campaigns on them.
    if (islands_.empty()) CreateIslands();
    DrawDifficultySwitch();
    Part<StarProgressView>("StarChest").Show();
    pages_->ShowPage(CampaignUtils::GetLastPlayedCampaign().island);
    // Called directly, so that arrows, Play and badges are right even if the page is the same as
    // before.
    HandlePageChanged(pages_->Page());
    PanelsManager::Instance()->TopPanel().DrawBackButtonAttentionGrabber(
        GameManager::Instance()->CanEnterState(GameStateId::Raid) && BadgeUtils::CheckForTutorialRaidBadge());
}

void CampaignsGameStateController::DrawDifficultySwitch() {
    const std::int32_t level = AvatarLevel();
    const LibCampaign* required =
        Campaigns().GetCampaignWithCampaignId(Campaigns().DifficultySwitchRequiredCampaignId());
    auto& dial = Part<CampaignDifficultySwitch>("Difficulty");
    // The dial stays hidden until the campaign that it depends on is open, or if the configuration
    // has no such campaign.
    dial.Object().SetActive(required && !Progress().IsCampaignLocked(*required));
    // The higher limit is checked first. If VORREL needed level 20 and NIGHTMARE level 30, level
    // 25 would give VORREL. HARD needs no level of its own.
    dial.SetLastDifficulty(level >= Campaigns().NightmareCampaignRequiredAvatarLevel() ? CampaignDifficulty::NIGHTMARE
                           : level >= Campaigns().VorrelCampaignRequiredAvatarLevel()  ? CampaignDifficulty::VORREL
                                                                                       : CampaignDifficulty::HARD);
    // Has to follow SetLastDifficulty, as the angle of the pointer depends on both. The event that
    // this raises draws the campaigns, even while the dial is hidden.
    dial.SetDifficulty(Progress().currentDifficulty, false);
}

void CampaignsGameStateController::OnUpdate(float) {
    // Runs each frame, so that the colours follow the finger while a page is dragged. UpdateColors
    // needs at least one island.
    if (!islands_.empty()) UpdateColors();
}

void CampaignsGameStateController::DrawCampaigns() {
    std::vector<std::vector<const LibCampaign*>> campaigns(islands_.size());
    for (const LibCampaign* campaign : Campaigns().GetCampaignsWithDifficulty(Progress().currentDifficulty)) {
        // A negative number turns into a huge one here, so the check below drops it just like an
        // island that has no page.
        const auto island = static_cast<std::size_t>(campaign->island);
        if (island < campaigns.size()) campaigns[island].push_back(campaign);
    }
    // An island without campaigns gets an empty list, and then says that they are still to come.
    for (std::size_t i = 0; i < islands_.size(); ++i) islands_[i]->DrawCampaigns(campaigns[i]);
    DrawPlay();
    // Asks the buttons what is new, so it has to come after they have been drawn.
    DrawPagingAttentionGrabber();
}

// The pointer serves as a yes or no: without an open campaign on this page the button disappears.
void CampaignsGameStateController::DrawPlay() { Part("Play").SetActive(FindOpenCampaign(pages_->Page())); }

void CampaignsGameStateController::HandlePageChanged(int page) {
    Part("Previous").SetActive(page > 0);
    Part("Next").SetActive(page + 1 < pages_->PageCount());
    DrawPlay();
    DrawPagingAttentionGrabber();
    // Once the ids have been given out, they have to move with each change of page.
    if (isExplained_) AttachUIObjectIds();
    GlobalNotifier::Instance().TriggerAndReport(CampaignIslandSwitchedEvent(page));
}

void CampaignsGameStateController::DrawPagingAttentionGrabber() {
    const auto isUnseen = [](const Engine::Ref<CampaignIsland>& island) { return island->HasUnseenCampaign(); };
    // The current page counts for neither arrow. On page 1 of 4, Previous looks at page 0, and
    // Next at pages 2 and 3. The page has to exist, or `current + 1` would lie beyond the end.
    const auto current = islands_.begin() + pages_->Page();
    Part("Previous/Badge").SetActive(std::any_of(islands_.begin(), current, isUnseen));
    Part("Next/Badge").SetActive(std::any_of(current + 1, islands_.end(), isUnseen));
}

void CampaignsGameStateController::HandleCampaignSelected(const CampaignButtonOnClickEvent& event) {
    const LibCampaign& campaign = event.Campaign();
    // The flag reports taps whether or not it is locked, so the choice is made here, by the
    // progress at this moment.
    Progress().IsCampaignLocked(campaign) ? ExplainLock(campaign) : Open(campaign);
}

// Collects every reason at once, one to a line: first the campaigns that have to be completed,
// then the avatar's level.
void CampaignsGameStateController::ExplainLock(const LibCampaign& campaign) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    Engine::Markup reasons;
    const auto add = [&](std::string_view key, const Engine::TextArguments& arguments) {
        if (!reasons.text.empty()) reasons.text += "<br>";
        reasons.text += texts.Translate(key, arguments).text;
    };
    for (const std::string& id : Progress().GetUnfulfilledRequiredCampaignIds(campaign)) {
        const LibCampaign* required = Campaigns().GetCampaignWithCampaignId(id);
        // An id that the configuration doesn't know has no title to show and is left out.
        if (!required) continue;
        add("UI_CAMPAIGNSLAYER_CAMPAIGN_LOCKED_TEXT", {texts.Translate(required->campaignTitle)});
    }
    if (!CampaignModeProgress::CheckEnoughAvatarLevelForCampaign(campaign)) {
        add("UI_CAMPAIGNSLAYER_CAMPAIGN_LOCKED_AVATAR_LEVEL", {campaign.requiredAvatarLevel, AvatarLevel()});
    }
    UI::OpenTextMessagePopup(
        UI::RawTextMessageConfig{texts.Translate("UI_CAMPAIGNSLAYER_CAMPAIGN_LOCKED_TITLE"), reasons});
}

void CampaignsGameStateController::UpdateColors() {
    const auto& islands = Campaigns().CampaignIslands();
    // Turns the scroll position from 0 to 1 into a page with a fraction. With 4 islands, 0.5 gives
    // page 1.5: `first` is 1, `share` is 0.5, and the colours lie midway between islands 1 and 2.
    // The clamp holds the end colours when the list is pulled past its edge.
    const float page = std::clamp(pages_->Position().x, 0.0f, 1.0f) * static_cast<float>(islands.size() - 1);
    const auto first = static_cast<std::size_t>(page);
    // At the very end `first` is the last island already. The limit keeps `b` inside the list, and
    // with a share of 0 it makes no difference.
    const LibCampaignIsland &a = islands[first], &b = islands[std::min(first + 1, islands.size() - 1)];
    const float share = page - static_cast<float>(first);
    const auto blend = [share](const Color& from, const Color& to) {
        const auto channel = [share](float from, float to) { return from + (to - from) * share; };
        return Color{channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
    };
    sky_->SetColor(blend(a.backgroundColor, b.backgroundColor));
    surrounding_->SetColor(blend(a.surroundingColor, b.surroundingColor));
    const Color cloudColor = blend(a.cloudColor, b.cloudColor);
    for (Engine::Image* cloud : Part("Clouds").GetAllInChildren<Engine::Image>()) cloud->SetColor(cloudColor);
}

// Swiping and the arrows are switched together, so that neither way of turning the page stays open
// alone.
void CampaignsGameStateController::SetScrollingEnabled(bool isEnabled) {
    pages_->SetHorizontal(isEnabled);
    for (const char* button : {"Previous", "Next"}) Part<Engine::Button>(button).SetInteractable(isEnabled);
}

void CampaignsGameStateController::AttachUIObjectIds() {
    constexpr int Island = 1;
    // Set before the early return below, so that HandlePageChanged tries again if there is no flag
    // yet.
    isExplained_ = true;
    const auto* flag = islands_.at(Island)->Object().GetInChildren<CampaignButton>();
    if (!flag) return;
    const auto name = [](Engine::SceneObject& object, bool isTarget) {
        UIObjectIdUtils::AddHolderWithId(object, isTarget ? UIObjectIdUtils::CAMPAIGNS_MENU_MINO_1_BUTTON : "");
    };
    // One of the three objects gets the target id: the flag if its island is on view, or else the
    // arrow that leads there. With the target on page 1, that is Next on page 0 and Previous on
    // page 2 or later.
    name(flag->Object(), pages_->Page() == Island);
    name(Part("Previous"), pages_->Page() > Island);
    name(Part("Next"), pages_->Page() < Island);
}

void CampaignsGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("pages", pages_)("sky", sky_)("surrounding", surrounding_)("islandPrefab", islandPrefab_);
}

}  // namespace Qarn
