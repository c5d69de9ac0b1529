/*
 * Announces an invasion or assault with its title, the cards to win, the cards allowed and the
 * time until it starts. Each Init gathers the reward cards from its own kind of config and passes
 * them to Announce, which fills the popup and stores the function for the countdown. Open then
 * calls that function every second, so Init has to come before Open for the time to appear.
 */
#include "screens/events/UpcomingEventPopup.h"

#include <cstddef>
#include <utility>
#include <variant>

#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/Grid.h"
#include "levels/locations/CardPools.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"
#include "ui/cards/PoolCardView.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/FitWindow.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(UpcomingInvasionPopup);
ENGINE_COMPONENT(UpcomingAssaultPopup);

// The pool may be null or empty. Then the allowed cards stay hidden and the window is fitted to
// the rewards instead.
void UpcomingEventPopup::Announce(const std::string& titleKey, std::function<Engine::TimeSpan()> timeLeft,
                                  const std::vector<FuseEvolveCardIdent>& rewards,
                                  const std::vector<CardBaseId>* cardPool) {
    Part<Label>("Title").SetKey({titleKey});
    for (const FuseEvolveCardIdent& card : rewards) {
        const auto* descriptor = CardLibrary().GetCardDescriptor(card);
        if (!descriptor) continue;
        Instantiate(Engine::TemplateOf<PoolCardView>(Engine::Template::Require("ui/PoolCard")), &Part("Rewards"))
            .Draw(Card(*descriptor), true);
    }
    // Goes by the views in the row, not by the rewards given, since cards without a descriptor
    // were skipped above.
    Part("Forged").SetActive(!Part("Rewards").Children().empty());
    const bool hasPool = cardPool && !cardPool->empty();
    Part("Allowed").SetActive(hasPool);
    Part("List").SetActive(hasPool || Part("Forged").IsActiveSelf());
    if (hasPool) {
        Part<CardPoolDisplay>("Cards").InitWithPool(*cardPool);
    } else {
        constexpr std::size_t CardsInRow = 3;
        // At three in a row, four rewards would split into three and one; two columns make it two
        // and two.
        if (rewards.size() == CardsInRow + 1) Part<Engine::Grid>("Rewards").SetColumns(2);  // none is left alone
        FitWindowToGrid(Object(), "Rewards", CardsInRow, 2);
    }
    timeLeft_ = std::move(timeLeft);
}

void UpcomingEventPopup::Open() {
    CustomClosablePopup::Open();
    if (!timeLeft_) return;  // where all popups are shown
    // Draws the time at once, without relying on when the first tick comes.
    Redraw();
    UI::EachSecond(*this, [this] { Redraw(); });
}

void UpcomingEventPopup::Redraw() {
    Part<Label>("Countdown/Number").SetKey({"UI_RAID_TIME_NEXT"}, {FormatUtils::FormatTimeSpan(timeLeft_())});
}

// Rewards whose id holds something other than a FuseEvolveCardIdent are passed over. A card that
// several milestones give is listed once for each of them.
void UpcomingInvasionPopup::Init(const GameConfigs::LibInvasion& invasion) {
    std::vector<FuseEvolveCardIdent> cards;
    for (const GameConfigs::LibInvasionGrade& grade : invasion.grades) {
        for (const auto& milestone : grade.milestones) {
            for (const RewardItem& reward : milestone.rewardItemList) {
                if (const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id)) cards.push_back(*card);
            }
        }
    }
    // The countdown keeps this reference after Init has returned, so the manager has to outlive
    // the popup's use of it.
    const InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    Announce(
        invasion.titleKey, [&invasions] { return invasions.GetTimeUntilInvasion(); }, cards,
        FindCardPool(invasion.cardPools, invasions.GetUpcomingGeneration()));
}

void UpcomingAssaultPopup::Init(const GameConfigs::LibAssault& assault) {
    std::vector<FuseEvolveCardIdent> cards;
    bool usesPool = false;  // where no grade uses the list, they ask only for rarities
    for (const auto& [id, grade] : assault.grades) {
        cards.push_back(grade.rewardCard);
        // One grade that uses the pool is enough for the popup to show it.
        usesPool |= grade.useCardPool;
    }
    const AssaultManager& assaults = Assaults();
    // A null pool hides the list of allowed cards, even where the config has pools.
    Announce(
        assault.titleKey, [&assaults] { return assaults.GetTimeUntilAssault(); }, cards,
        usesPool ? FindCardPool(assault.cardPools, assaults.GetUpcomingEventGeneration()) : nullptr);
}

void OpenUpcomingInvasionPopup(const GameConfigs::LibInvasion& invasion) {
    UI::OpenPopup<UpcomingInvasionPopup>(invasion);
}

void OpenUpcomingAssaultPopup(const GameConfigs::LibAssault& assault) { UI::OpenPopup<UpcomingAssaultPopup>(assault); }

}  // namespace Qarn
