#include "screens/events/UpcomingEventPopup.h"

#include <algorithm>
#include <utility>

#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "levels/locations/CardPools.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"
#include "ui/cards/PoolCardView.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(UpcomingInvasionPopup);
ENGINE_COMPONENT(UpcomingAssaultPopup);

void UpcomingEventPopup::Announce(const std::string& titleKey, std::function<Engine::TimeSpan()> timeLeft,
                                  const std::vector<CardBaseId>* cardPool) {
    Part<Label>("Title").SetKey({titleKey});
    const bool hasPool = cardPool && !cardPool->empty();
    Part("Allowed").SetActive(hasPool);
    Part("List").SetActive(hasPool || Part("Forged").IsActiveSelf());
    if (hasPool) Part<CardPoolDisplay>("Cards").InitWithPool(*cardPool);
    timeLeft_ = std::move(timeLeft);
}

void UpcomingEventPopup::Open() {
    CustomClosablePopup::Open();
    if (!timeLeft_) return;  // where all popups are shown
    Redraw();
    UI::EachSecond(*this, [this] { Redraw(); });
}

void UpcomingEventPopup::Redraw() {
    Part<Label>("Countdown").SetKey({"UI_RAID_TIME_NEXT"}, {FormatUtils::FormatTimeSpan(timeLeft_())});
}

void UpcomingInvasionPopup::Init(const GameConfigs::LibInvasion& invasion) {
    const InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    const std::int32_t generation = invasions.GetUpcomingGeneration();
    Announce(
        invasion.titleKey, [&invasions] { return invasions.GetTimeUntilInvasion(); },
        FindCardPool(invasion.cardPools, generation));
}

void UpcomingAssaultPopup::Init(const GameConfigs::LibAssault& assault) {
    const FuseEvolveCardLibrary& cards = *GameManager::Instance()->FuseEvolveCardLibrary();
    for (const auto& [id, grade] : assault.grades) {
        const FuseEvolveCardDescriptor* reward = cards.GetCardDescriptor(grade.rewardCard);
        if (!reward) continue;
        Instantiate(Engine::TemplateOf<PoolCardView>(Engine::Template::Require("ui/PoolCard")), &Part("Rewards"))
            .Draw(Card(*reward), true);
    }
    Part("Forged").SetActive(!Part("Rewards").Children().empty());

    // Where no grade uses the list, they ask only for rarities.
    const AssaultManager& assaults = *GameManager::Instance()->AssaultManager();
    const bool usesPool =
        std::ranges::any_of(assault.grades, [](const auto& entry) { return entry.second.useCardPool; });
    Announce(
        assault.titleKey, [&assaults] { return assaults.GetTimeUntilAssault(); },
        usesPool ? FindCardPool(assault.cardPools, assaults.GetUpcomingEventGeneration()) : nullptr);
}

void OpenUpcomingInvasionPopup(const GameConfigs::LibInvasion& invasion) {
    UI::OpenPopup<UpcomingInvasionPopup>(invasion);
}

void OpenUpcomingAssaultPopup(const GameConfigs::LibAssault& assault) { UI::OpenPopup<UpcomingAssaultPopup>(assault); }

}  // namespace Qarn
