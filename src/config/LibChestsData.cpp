/*
 * Reads and writes the kinds of chests with their rewards, and picks chests by category and
 * featured items at random. Loading a chest also checks that its content classes fit into the span
 * after which their order begins anew. The pickers return pointers into the configuration, which
 * has to outlive them.
 */
#include "config/LibChestsData.h"

#include <utility>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "data/json/JsonFields.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"

namespace Qarn {

void ChestReward::Fields(JsonFields& f) { f("Weight", weight)("FakeWeight", fakeWeight)("Rewards", rewards); }

namespace GameConfigs {

// Adds up the chests that each density claims within the total span. With a total of 10, a density
// of 1 in 5 claims 1 * (10 / 5) = 2 chests and one of 3 in 10 claims 3, so 5 are left for the
// default class. The division drops a span that is cut short: 1 in 4 claims 2 chests, not 2.5.
bool LibChest::HasRoomForContentClasses() const {
    if (contentClassesTotalSpan <= 0) return false;
    std::int64_t chests = 0;
    for (std::size_t i = 0; i < contentClasses.size(); ++i) {
        const LibChestContentDensity& density = contentClasses[i].density;
        if (std::cmp_equal(i, contentClassesDefault) || density.span <= 0 || density.count <= 0) continue;
        chests += std::int64_t{density.count} * (contentClassesTotalSpan / density.span);
        // Claiming exactly the total still fits. Leaving here also keeps the sum small enough that
        // adding the next 64-bit product can't overflow.
        if (chests > contentClassesTotalSpan) return false;
    }
    return true;
}

const RewardItem* LibChest::GetRandomFeaturedItem(const FuseEvolveCardLibrary& cards) const {
    std::vector<const RewardItem*> candidates;
    for (const RewardItem& reward : featured) {
        const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
        // Only ids that hold a card are looked up, so rewards of other kinds pass this test.
        const bool isUnknownCard = card && !cards.GetCardDescriptor(*card);
        if (!isUnknownCard && reward.type != RewardItemType::NEST_PRIZE) candidates.push_back(&reward);
    }
    // Without this, there would be no valid index to draw below.
    if (candidates.empty()) return nullptr;
    return candidates[Engine::Chance::Range(0, static_cast<std::int32_t>(candidates.size()))];
}

std::vector<const LibChest*> LibChestsData::GetChestDataByCategory(ChestCategory category) const {
    std::vector<const LibChest*> found;
    // The result follows the order of the map; callers that need the chests sorted by their
    // `order` field must do so themselves.
    for (const auto& [id, chest] : chests_) {
        if (chest.category == category) found.push_back(&chest);
    }
    return found;
}

void LibChestContentDensity::Fields(JsonFields& f) { f("Count", count)("Span", span); }

void LibChestContentClass::Fields(JsonFields& f) {
    f("Density", density)("FakeWeight", fakeWeight)("Rewards", rewards);
}

void LibChest::Fields(JsonFields& f) {
    f("Id", id)("Category", category)("Title", titleKey)("Text", textKey)("Key", infoKey)("TrackName", trackName);
    f("Color", color)("IconSpriteName", rewardSpriteName)("MiniIconSpriteName", dialogueSpriteName);
    f("GemsCost", gemCost)("Generator", generator)("AvailabilityType", availabilityType)("Order", order);
    f("DisableSpin", isDisableSpin)("Picks", picks)("FirstPick", firstPick)("Unique", unique);
    f("ContentClasses", contentClasses)("Featured", featured)("Firsts", firsts);
    f("ContentClassesTotalSpan", contentClassesTotalSpan)("ContentClassesDefault", contentClassesDefault);
    // Comes after all fields, as it needs both the classes and the total span. A single class has
    // nothing to share the span with. The chest is kept even if the check fails.
    if (f.IsLoading() && contentClasses.size() > 1 && !HasRoomForContentClasses()) {
        Brimwick::Logging::LogErrorFormat("Chest {0}: ContentClassesTotalSpan {1} is too short for all content classes",
                                          Engine::Enum::Describe(id), contentClassesTotalSpan);
    }
}

void LibChestRequirements::Fields(JsonFields& f) {
    f("TimedChestRequiredAvatarLevel", timedChestRequiredAvatarLevel);
    f("FourHourChestRequiredAvatarLevel", fourHourChestRequiredAvatarLevel);
    f("GoldChestRequiredAvatarLevel", goldChestRequiredAvatarLevel);
}

void LibChestsData::Fields(JsonFields& f) { f("Requirements", requirements_)("Chests", chests_).SortKeys(); }

}  // namespace GameConfigs
}  // namespace Qarn
