#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/ChestId.h"
#include "cards/chests/ChestGenerator.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/Color.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

class FuseEvolveCardLibrary;

// Rewards that a chest can give. They are given together.
struct ChestReward final : JsonRecord {
    std::int32_t weight = 0;
    std::int32_t fakeWeight = 0;  // for the rewards that the wheel only shows
    RewardItemList rewards;

private:
    void Fields(JsonFields& f) override;
};

namespace GameConfigs {

// How often a class of rewards comes: `count` times in `span` chests. A span of 0 means never.
struct LibChestContentDensity final : JsonRecord {
    std::int32_t count = 0;
    std::int32_t span = 0;

private:
    void Fields(JsonFields& f) override;
};

// A class of rewards, such as the rare ones.
struct LibChestContentClass final : JsonRecord {
    LibChestContentDensity density;
    std::int32_t fakeWeight = 0;
    std::vector<ChestReward> rewards;

private:
    void Fields(JsonFields& f) override;
};

// A kind of chest.
struct LibChest final : JsonRecord {
    ChestId id = ChestId::UNDEFINED;
    ChestCategory category = ChestCategory::REWARD;
    std::int32_t order = 0;  // position among the chests of its category
    std::string titleKey, textKey, infoKey;
    std::string trackName;  // if set, opening the chest is reported to analytics under this name
    Engine::Color color{0, 0, 0, 0};
    std::string rewardSpriteName;
    std::string dialogueSpriteName;  // unused: chests are shown as figures
    std::int32_t gemCost = 0;
    std::optional<ChestGenerator> generator;
    ChestAvailabilityType availabilityType = ChestAvailabilityType::ALWAYS;
    bool isDisableSpin = false;  // unused: `picks` decides whether there is a wheel
    // How many of its rewards the player may choose. 0 for a chest that gives one at random.
    std::int32_t picks = 0;
    bool firstPick = false;  // `firsts` are also for chests from which the player chooses
    bool unique = false;     // all rewards of a chest are different

    std::vector<LibChestContentClass> contentClasses;
    std::int32_t contentClassesTotalSpan = 0;  // after so many chests, the order of the classes begins anew
    std::int32_t contentClassesDefault = 0;    // index of the class of all chests that no density claims
    RewardItemList featured;                   // what the shop shows
    std::vector<ChestReward> firsts;           // the rewards of the first chest that a player opens

    std::string TitlePluralKey() const { return titleKey + "_PLURAL"; }
    // Whether the classes with a density fit into the total span.
    bool HasRoomForContentClasses() const;
    // Returns null if there is none.
    const RewardItem* GetFirstFeaturedItem() const { return featured.empty() ? nullptr : &featured.front(); }
    // Leaves out nest prizes and cards that don't exist. Returns null if nothing remains.
    const RewardItem* GetRandomFeaturedItem(const FuseEvolveCardLibrary& cards) const;

private:
    void Fields(JsonFields& f) override;
};

// The avatar levels at which players begin to get these chests.
struct LibChestRequirements final : JsonRecord {
    std::int32_t timedChestRequiredAvatarLevel = 0;
    std::int32_t fourHourChestRequiredAvatarLevel = 0;
    std::int32_t goldChestRequiredAvatarLevel = 0;

private:
    void Fields(JsonFields& f) override;
};

class LibChestsData final : public JsonRecord {
public:
    const LibChestRequirements& ChestRequirements() const { return requirements_; }
    const Engine::OrderedMap<ChestId, LibChest>& GetChestsMap() const { return chests_; }
    // Returns null if there is no such chest.
    const LibChest* GetChestData(ChestId id) const { return chests_.Find(id); }
    std::vector<const LibChest*> GetChestDataByCategory(ChestCategory category) const;

private:
    void Fields(JsonFields& f) override;

    LibChestRequirements requirements_;
    Engine::OrderedMap<ChestId, LibChest> chests_;
};

}  // namespace GameConfigs
}  // namespace Qarn
