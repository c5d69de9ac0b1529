/*
 * Decides which cards fit a mission, names a mission by its chance of success and finds the level
 * that unlocks missions. Loading also prepares the data: it sorts the titles, which the title
 * search depends on, and reports an empty list of slots.
 */
#include "config/LibMissionsData.h"

#include <algorithm>
#include <functional>

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

bool LibMissionCardSlot::Accepts(CardGroup group, std::optional<EquipmentSlot> slot) const {
    if (group != cardGroup) return false;
    // The equipment slot matters only for equipment. If this slot demands one, a card passed
    // without an equipment slot is refused, because an empty optional never equals a set one.
    return group != CardGroup::EQUIPMENT || !equipmentSlot || slot == equipmentSlot;
}

const std::string& LibMissionDifficultyTitles::GetTitle(float winChance) const {
    // Relies on the titles running from the highest chance down. With titles at 0.8 and 0.5, a
    // chance of 0.6 skips the first and takes the second, and 0.4 reaches neither and gets the
    // default.
    const auto found = std::ranges::find_if(titles_, [&](const auto& title) { return title.winChance <= winChance; });
    return found == titles_.end() ? defaultTitle_ : found->titleKey;
}

std::int32_t LibMissionsData::AvatarLevelToUnlockMissions() const {
    std::int32_t lowest = -1;
    for (const auto& [key, slot] : slots_) {
        // A negative value means that no slot has been looked at yet, so the first slot always
        // sets it.
        if (lowest < 0 || slot.requiredAvatarLevel < lowest) lowest = slot.requiredAvatarLevel;
    }
    return lowest;
}

void LibMissionCardSlot::Fields(JsonFields& f) { f("CardGroup", cardGroup)("EquipmentSlot", equipmentSlot); }

void LibMission::Fields(JsonFields& f) {
    f("Score", score)("Duration", duration)("Expiration", expiration)("CardSlots", cardSlots)("Rewards", rewards);
}

void LibMissionSlot::Fields(JsonFields& f) {
    f("RequiredAvatarLevel", requiredAvatarLevel)("RequiredVipSlots", requiredVipSlots)("Missions", missions);
}

void LibMissionDifficultyTitle::Fields(JsonFields& f) { f("WinChance", winChance)("TitleKey", titleKey); }

void LibMissionDifficultyTitles::Fields(JsonFields& f) {
    f("MissionDifficultyTitles", titles_)("MissionDifficultyDefaultTitle", defaultTitle_);
    // GetTitle needs this order. Being stable, the sort leaves titles with equal chances in file
    // order, so the earlier one wins.
    if (f.IsLoading()) std::ranges::stable_sort(titles_, std::greater(), &LibMissionDifficultyTitle::winChance);
}

void LibMissionsData::Fields(JsonFields& f) {
    f("MissionSlots", slots_).Required("MissionSlotsDifficultyTitles", titles_).SortKeys();
    if (f.IsLoading() && slots_.IsEmpty()) {
        Brimwick::Logging::LogError(
            "There is no any missions in library data to get required avatar level for unlocking missions");
    }
}

}  // namespace Qarn::GameConfigs
