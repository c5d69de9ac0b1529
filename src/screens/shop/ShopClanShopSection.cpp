/*
 * Draws the clan shop as open, closed or waiting for a new season, and keeps its badge.
 * PopulateItems reads the situation of the clan quests anew and sets the parts from it, so Refresh
 * and the events can call it without passing anything on. RedrawTimer reads active flags that
 * PopulateItems has set, which is why it runs at its end, and it also runs each second. isNew_
 * holds the badge from MarkSeen until Refresh or HandleGoodsSeen clears it.
 */
#include "screens/shop/ShopClanShopSection.h"

#include "clans/ClanEvents.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsRewards.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "localization/FormatUtils.h"
#include "notifications/BadgeUtils.h"
#include "screens/clanquests/ClanQuestsSeasonEndPopup.h"
#include "screens/clanquests/LeagueLabel.h"
#include "screens/clanquests/shop/ClanShopGoods.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ClanShop.h"
#include "ui/kit/EachSecond.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ShopClanShopSection);

static ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }

void ShopClanShopSection::OnCreate() {
    MenuSection::OnCreate();
    Part<Button>("Closed/Do").Clicked.Add(this, [] { GameManager::Instance()->ChangeGameState(GameStateId::Clans); });
    Part<Button>("ClanBoard").Clicked.Add(this, [] {
        GameManager::Instance()->ChangeGameState(GameStateId::ClanQuests);
    });
    Part<Button>("Convert").Clicked.Add(this, &ShopClanShopSection::HandleConvertButtonClicked);
    UI::EachSecond(*this, [this] { RedrawTimer(); });
    // What follows needs the managers. The timer is already set up at this point, so RedrawTimer
    // has its own check for a player save.
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ClanQuestShopCountChangedEvent::Name, {this, &ShopClanShopSection::HandleGoodsSeen});
    Quests().ClanQuestsForceUpdateBoard.Add(this, &ShopClanShopSection::Redraw);
    Clans().ClanPlayerUpdated.Add(this, [this] { BadgeChanged(); });
}

bool ShopClanShopSection::IsAvailable() const { return ClanShop::IsAvailable(); }
// The flag gives a badge of 1 even when the count of unseen goods has already dropped to zero.
int ShopClanShopSection::CountBadge() const { return isNew_ ? 1 : BadgeUtils::GetClanQuestShopBadgeCount(); }

void ShopClanShopSection::MarkSeen() {
    // Read before ClanShop::MarkSeen, which can change the count.
    const bool isNew = CountBadge() > 0;
    ClanShop::MarkSeen();
    if (!isNew) return;
    // Set after ClanShop::MarkSeen: if that call raises the event for the count, HandleGoodsSeen
    // clears the flag, and setting it earlier would lose the badge.
    isNew_ = true;
    BadgeChanged();
}

void ShopClanShopSection::HandleGoodsSeen() {
    isNew_ = false;
    Redraw();
}

void ShopClanShopSection::Refresh() {
    // If the first answer was lost, members would read for minutes that they aren't in a clan.
    if (!Clans().ClanPlayer()) Clans().ForceUpdateOfClanInfo();
    // Runs before the page and the bars are drawn, so that they follow the exchange.
    ClanShop::ExchangeOldCredits();
    PopulateItems();
    ItemsScrollView().SetPosition({0, 0});
    // This page wants its own three currencies in the top panel. OnDisable calls ShowBars without
    // arguments when the page goes away.
    PanelsManager::Instance()->TopPanel().ShowBars(
        {CurrencyType::ClanQuestsCredits, CurrencyType::Gold, CurrencyType::Gems});
    ClanShop::MarkSeen();
    // The player is looking at the page now, so the badge kept by MarkSeen has done its work.
    isNew_ = false;
    BadgeChanged();
}

void ShopClanShopSection::OnDisable() {
    if (PanelsManager* panels = PanelsManager::Instance()) panels->TopPanel().ShowBars();
}

void ShopClanShopSection::RecycleItems() { Part<ClanShopGoods>("Items").Reset(); }

void ShopClanShopSection::Redraw() {
    BadgeChanged();
    // A hidden page only updates its badge. Refresh fills it in when it is needed.
    if (Object().IsActive()) PopulateItems();
}

void ShopClanShopSection::PopulateItems() {
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    const CQState state = now.ShopState();
    // Every state other than these two sells, so a new state would count as open unless it is
    // added here.
    const bool sells = state != CQState::NoClan && state != CQState::Inactive;
    Part("Row").SetActive(sells);
    Part("Closed").SetActive(!sells);
    Part("Closed/Do").SetActive(state == CQState::NoClan);
    Part("League").SetActive(sells);
    if (sells) {
        const ClanQuestsAddress address = now.ShopAddress();
        ShowLeague(Part<Label>("League"), address);
        Part<ClanShopGoods>("Items").Draw(address);
    }
    // Being in no clan comes first, then a new season that waits; the last text is for the
    // remaining cases. It is set even while "Closed" is hidden.
    Part<Label>("Closed/Text")
        .SetKey({state == CQState::NoClan ? "UI_CLANLAYER_NOT_IN_CLAN"
                 : now.HasNewSeason()     ? "UI_CLANLAYER_QUESTS_SEASON_OVER"
                                          : "UI_CLANLAYER_QUESTS_LABEL_INVALID"});
    // A new season waits: first for the rewards of the last one, then for its credits.
    Part("Convert").SetActive(state != CQState::NoClan && now.CanLeaveSeason());
    // HandleConvertButtonClicked makes the same test, so the label and the tap agree: with rewards
    // left the button leads to the board, otherwise it asks for the new season.
    Part<Label>("Convert/Content/Text")
        .SetKey({SomethingToClaim() ? "UI_CLANLAYER_QUESTS_CLAIM" : "UI_CARDCONVERSIONLAYER_CONVERT"});
    // Reads the flag that was set just above, so this has to stay below it. The board button gives
    // way to the convert button.
    Part("ClanBoard").SetActive(sells && !Part("Convert").IsActiveSelf());
    RedrawTimer();
}

void ShopClanShopSection::RedrawTimer() const {
    // The timer can tick without a player save. Then the quests manager isn't asked, and the
    // season is hidden.
    const ClanQuestsHeader* header = GameManager::PlayerSave() ? Quests().ActiveHeader() : nullptr;
    Part("Season").SetActive(header && Part("Row").IsActiveSelf());
    if (!header) return;
    const std::int64_t seconds = ClanQuestsManager::GetClanDateFromTime(header->seasonSchedule.end);
    auto& text = Part<Label>("Season/Number");
    // The season counts as over as soon as it can be left: with 3600 seconds on the clock but
    // "Convert" active, no time is shown.
    if (seconds <= 0 || Part("Convert").IsActiveSelf()) return text.SetKey({"UI_CLANLAYER_QUESTS_SEASON_OVER"});
    text.SetKey({"UI_CLANLAYER_QUESTS_SEASON_ENDS_IN_%@"}, {FormatUtils::FormatSeconds(seconds)});
}

bool ShopClanShopSection::SomethingToClaim() {
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    return now.quests && ClanQuestsRewards::HasRewardsToClaim(*now.quests);
}

void ShopClanShopSection::HandleConvertButtonClicked() {
    // Asked again at the tap, because rewards may have been claimed since the page was drawn.
    if (SomethingToClaim()) return GameManager::Instance()->ChangeGameState(GameStateId::ClanQuests);
    // Redraws whatever the answer is.
    AskForNewSeason({this, [this](bool) { Redraw(); }});
}

}  // namespace Qarn
